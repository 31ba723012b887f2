#pragma once

#include "Classes/social/EUserProfilePopupType.h"
#include "engine/nodes/Node.h"

#include <cstdint>
#include <memory>

class ClientInfo;
class User;

// Fills the upper half of a profile: add it to the panel's node.
class SocialUserInfoTopPanelController : public engine::Node {
public:
    // The user and the client may be null.
    static engine::RefPtr<SocialUserInfoTopPanelController> create(EUserProfilePopupType type, int64_t userId,
                                                                   const std::shared_ptr<User>& user,
                                                                   const std::shared_ptr<ClientInfo>& client);
};
