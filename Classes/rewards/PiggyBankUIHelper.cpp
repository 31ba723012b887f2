#include "Classes/rewards/PiggyBankUIHelper.h"

#include "Classes/ui/popups/ComingSoon.h"

// The piggy bank is missing: it never opens.

PiggyBankUIHelper& PiggyBankUIHelper::getInstance() {
    static PiggyBankUIHelper instance;
    return instance;
}

void PiggyBankUIHelper::showPiggyBankPopup() {
    sayComingSoon();
}

std::string PiggyBankUIHelper::getPiggyBankRelatedLocalNotification() const {
    return "";
}
