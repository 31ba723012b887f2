#include "Classes/platform/RateAppPromptPopup.h"

// Ratings are missing: it never opens.

engine::RefPtr<RateAppPromptPopup> RateAppPromptPopup::show() {
    return nullptr;
}
