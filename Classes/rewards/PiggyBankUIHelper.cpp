#include "Classes/rewards/PiggyBankUIHelper.h"

// The piggy bank is missing: it never opens.

PiggyBankUIHelper& PiggyBankUIHelper::getInstance() {
    static PiggyBankUIHelper instance;
    return instance;
}

void PiggyBankUIHelper::showPiggyBankPopup() {}
