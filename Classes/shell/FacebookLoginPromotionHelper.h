#pragma once

// Invites guests to sign in, and pays them once they have. Main thread only.
class FacebookLoginPromotionHelper {
public:
    static FacebookLoginPromotionHelper& getInstance();

    void checkAndShowLoginPopup();
    void checkAndShowRewardPopup();
};
