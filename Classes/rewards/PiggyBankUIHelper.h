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
    // When the product is the current level's pack, its chips become the player's: by the popup's button, else as soon
    // as he enters the lobby.
    void showPiggyBankCollectPopup(const std::string& productId);
    // Reminds of a bank that is nearly full; else empty.
    std::string getPiggyBankRelatedLocalNotification() const;

private:
    PiggyBankUIHelper();

    ScopedConnection purchased;
};
