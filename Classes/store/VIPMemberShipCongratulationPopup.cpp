#include "Classes/store/VIPMemberShipCongratulationPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<VIPMemberShipCongratulationPopup> VIPMemberShipCongratulationPopup::show() {
    return nullptr;
}
