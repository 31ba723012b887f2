#include "Classes/social/RankingsPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<RankingsPopup> RankingsPopup::show() {
    return nullptr;
}
