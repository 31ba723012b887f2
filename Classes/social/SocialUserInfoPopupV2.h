#pragma once

#include "Classes/social/EUserProfilePopupType.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>
#include <memory>

class ClientInfo;
class User;

// A player's profile.
class SocialUserInfoPopupV2 : public SlideInPopup {
public:
    // The user and the client may be null.
    static engine::RefPtr<SocialUserInfoPopupV2> show(EUserProfilePopupType type, int64_t userId,
                                                      const std::shared_ptr<User>& user,
                                                      const std::shared_ptr<ClientInfo>& client);
};
