#pragma once

#include "app_core/events/Signal.h"
#include "engine/core/RefPtr.h"

#include <cstdint>

namespace zvui {
class GenericTwoButtonPopupV2;
}

// Popups that invite guests to log in with a social account, and reward them for it. Main thread only.
class FacebookLoginPromotionHelper {
public:
    static FacebookLoginPromotionHelper& getInstance();

    // Opens the invitation at certain XP balances of a new player.
    void checkAndShowLoginPopup();
    void checkAndShowRewardPopup();
    bool isLoginRewardReadyToCollect() const;

    int64_t getFacebookConnectPrizeAmount() const { return prizeAmount; }
    void setFacebookConnectPrizeAmount(int64_t chips) { prizeAmount = chips; }

private:
    FacebookLoginPromotionHelper();
    void doShowLoginPopup();

    int64_t prizeAmount;
    // The open invitation.
    engine::RefPtr<zvui::GenericTwoButtonPopupV2> invitation;
    ScopedConnection login;
};
