#include "Classes/rewards/SpinWheelPopupV3.h"

#include "Classes/ui/popups/ComingSoon.h"

// The popup is missing: it never opens.

engine::RefPtr<SpinWheelPopupV3> SpinWheelPopupV3::show() {
    sayComingSoon();
    return nullptr;
}
