#pragma once

#include <string>

// Opens the piggy bank, and breaks it once it was paid for. Main thread only.
class PiggyBankUIHelper {
public:
    static PiggyBankUIHelper& getInstance();

    void showPiggyBankPopup();
    // Reminds of a bank that is nearly full; else empty.
    std::string getPiggyBankRelatedLocalNotification() const;
};
