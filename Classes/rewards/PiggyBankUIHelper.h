#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <string>

// Opens the piggy bank, and breaks it once it was paid for. Main thread only.
class PiggyBankUIHelper {
public:
    // From its first use on it hears of purchases.
    static PiggyBankUIHelper& getInstance();

    void showPiggyBankPopup();
    void showPiggyBankInfoPopup();
    // The bank's chips become the player's, or for another level's pack those that it names: by the popup's button,
    // else as soon as he enters the lobby.
    void showPiggyBankCollectPopup(const std::string& productId);
    // Reminds of a bank that is nearly full; else empty.
    std::string getPiggyBankRelatedLocalNotification() const;

private:
    PiggyBankUIHelper();

    ScopedConnection purchased;
};
