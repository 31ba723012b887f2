#include "Classes/social/SocialUserInfoPopupV2.h"

#include "Classes/ui/popups/ComingSoon.h"

// The popup is missing: it never opens.

engine::RefPtr<SocialUserInfoPopupV2> SocialUserInfoPopupV2::show(EUserProfilePopupType, int64_t,
                                                                  const std::shared_ptr<User>&,
                                                                  const std::shared_ptr<ClientInfo>&) {
    sayComingSoon();
    return nullptr;
}
