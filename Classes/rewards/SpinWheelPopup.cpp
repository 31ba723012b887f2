#include "Classes/rewards/SpinWheelPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<SpinWheelPopup> SpinWheelPopup::show() {
    return nullptr;
}
