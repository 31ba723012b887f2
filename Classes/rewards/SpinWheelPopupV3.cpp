#include "Classes/rewards/SpinWheelPopupV3.h"

// The popup is missing: it never opens.

engine::RefPtr<SpinWheelPopupV3> SpinWheelPopupV3::show() {
    return nullptr;
}
