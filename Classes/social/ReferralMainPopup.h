#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// The player's own code, and how many friends came by it.
class ReferralMainPopup : public SlideInPopup {
public:
    // With the number of rewards that were just collected.
    static engine::RefPtr<ReferralMainPopup> show(int newlyClaimedCount);
    // Lets the player send his code with an app of the phone.
    static void showShareTextIntent();
};
