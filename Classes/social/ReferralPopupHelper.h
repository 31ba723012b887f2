#pragma once

#include <cstddef>
#include <cstdint>

// Popups for invited friends and the rewards for them.
class ReferralPopupHelper {
public:
    // Shows the rewards that are ready to collect. If there are none, opens the referral popup, or an error if its data
    // is missing.
    static void show();
    // Shows a reward that is ready to collect, if there is one.
    static void checkAndShowReferralRewardPopup();
    // Shows the rewards for friends who joined with the player's code. Returns whether the popup opened.
    static bool checkAndShowRewardsPopupForInviter();
    // Shows new players their reward for entering a friend's code, once the server has accepted it.
    static void checkAndShowRewardPopupOnCodeEnter();
    static void doShowRewardPopupOnCodeEnter(int64_t chips);
    // Shows the reward for a milestone. The player already has the chips.
    static void showMilestoneRewardAnimation(size_t milestone, int64_t chips);
};
