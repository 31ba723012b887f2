#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <string>

// Opens the popups of the piggy bank, and pays its chips after a purchase. Main thread only.
class PiggyBankUIHelper {
public:
    // The first call connects the listener for purchases.
    static PiggyBankUIHelper& getInstance();

    void showPiggyBankPopup();
    // Reminds players of a full bank, every few hours.
    static void checkAndShowPiggyBankFullPopup();
    void showPiggyBankInfoPopup();
    // Gives the player the bank's chips. If they bought the pack for another level than the bank's, they get that
    // pack's amount instead. The chips are paid when the player taps the popup's button, otherwise when they next enter
    // the lobby.
    void showPiggyBankCollectPopup(const std::string& productId);
    // Returns a reminder if the bank is full or nearly full, otherwise an empty text.
    std::string getPiggyBankRelatedLocalNotification() const;

private:
    PiggyBankUIHelper();

    ScopedConnection purchased;
};
