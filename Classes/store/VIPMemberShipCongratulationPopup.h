#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Welcomes a new VIP member.
class VIPMemberShipCongratulationPopup : public SlideInPopup {
public:
    static engine::RefPtr<VIPMemberShipCongratulationPopup> show();
};
