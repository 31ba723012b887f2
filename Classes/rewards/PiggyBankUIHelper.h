#pragma once

// Opens the piggy bank, and breaks it once it was paid for. Main thread only.
class PiggyBankUIHelper {
public:
    static PiggyBankUIHelper& getInstance();

    void showPiggyBankPopup();
};
