#pragma once

#include "app_core/events/Signal.h"
#include "engine/core/RefPtr.h"

#include <cstdint>

namespace zvui {
class GenericTwoButtonPopupV2;
}

// Invites guests to sign in with a social account, and pays them once they have. Main thread only.
class FacebookLoginPromotionHelper {
public:
    static FacebookLoginPromotionHelper& getInstance();

    // At some steps of a new player's progress.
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
