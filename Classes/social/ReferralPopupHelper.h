#pragma once

// The popups that a referral earns a player.
class ReferralPopupHelper {
public:
    // For a player whose friends came by his code. True when it opened.
    static bool checkAndShowRewardsPopupForInviter();
    // For a new player whose code was accepted.
    static void checkAndShowRewardPopupOnCodeEnter();
};
