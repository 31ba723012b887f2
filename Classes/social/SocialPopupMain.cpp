#include "Classes/social/SocialPopupMain.h"

#include "Classes/ui/popups/ComingSoon.h"

// The popup is missing: it never opens.

engine::RefPtr<SocialPopupMain> SocialPopupMain::show(const std::vector<int64_t>&) {
    sayComingSoon();
    return nullptr;
}
