#include "Classes/social/RankingsPopup.h"

#include "Classes/ui/popups/ComingSoon.h"

// The popup is missing: it never opens.

engine::RefPtr<RankingsPopup> RankingsPopup::show() {
    sayComingSoon();
    return nullptr;
}
