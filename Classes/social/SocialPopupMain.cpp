#include "Classes/social/SocialPopupMain.h"

// The popup is missing: it never opens.

engine::RefPtr<SocialPopupMain> SocialPopupMain::show(const std::vector<int64_t>&) {
    return nullptr;
}
