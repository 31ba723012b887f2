#include "Classes/social/TelegramHelper.h"

// The channel is missing: there is no invitation.

TelegramHelper& TelegramHelper::getInstance() {
    static TelegramHelper instance;
    return instance;
}

bool TelegramHelper::shouldShowDashboardIcon() const {
    return false;
}

void TelegramHelper::showPopup() {}
