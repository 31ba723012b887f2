#pragma once

// Popups that pay the player, need an answer or report a loss. Each function opens its popup only if it's needed. Main
// thread only.
class LobbyNotices {
public:
    static void checkAndShowGDPRPopupForIOS();
    static void checkAndAskForNotificationPermissionOnEnter();
    static void checkAndShowFullDevicePopup();
    static void checkAndShowUserRestorePopup();
    static void checkAndShowReferralRewardPopup();
    static void checkAndShowXPLevelUpRewardPopup();

    static void showSitngoStreakEventProgressResetPopup();
    // Shows the player's result in a leaderboard. Call refreshClientRankingInfoForSitngoEvent() some time before.
    static void checkAndShowSitngoEventLeaderboardReward();
    static void refreshClientRankingInfoForSitngoEvent();
};
