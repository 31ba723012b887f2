#include "Classes/platform/RateAppPopup.h"

// Ratings are missing: it never opens.

engine::RefPtr<RateAppPopup> RateAppPopup::show() {
    return nullptr;
}
