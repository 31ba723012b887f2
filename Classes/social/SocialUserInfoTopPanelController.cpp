#include "Classes/social/SocialUserInfoTopPanelController.h"

// The panel is missing: it stays as its scene file has it.

engine::RefPtr<SocialUserInfoTopPanelController>
SocialUserInfoTopPanelController::create(EUserProfilePopupType, int64_t, const std::shared_ptr<User>&,
                                         const std::shared_ptr<ClientInfo>&) {
    return engine::make<SocialUserInfoTopPanelController>();
}
