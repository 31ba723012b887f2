#pragma once

// The popups that a referral earns a player.
class ReferralPopupHelper {
public:
    // For a new player whose code was accepted.
    static void checkAndShowRewardPopupOnCodeEnter();
};
