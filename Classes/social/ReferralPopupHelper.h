#pragma once

#include <cstddef>
#include <cstdint>

// The way to the invitations, and the popups that they earn a player.
class ReferralPopupHelper {
public:
    // What his friends have brought him, else his invitations, or that nothing is known of them yet.
    static void show();
    // For a player whose friends came by his code. True when it opened.
    static bool checkAndShowRewardsPopupForInviter();
    // For a new player whose code was accepted.
    static void checkAndShowRewardPopupOnCodeEnter();
    static void doShowRewardPopupOnCodeEnter(int64_t chips);
    // For so many friends; the chips are his already.
    static void showMilestoneRewardAnimation(size_t milestone, int64_t chips);
};
