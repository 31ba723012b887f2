#include "Classes/platform/UserRestoreUIHelper.h"

// The offer is missing: none is made.

UserRestoreUIHelper& UserRestoreUIHelper::getInstance() {
    static UserRestoreUIHelper instance;
    return instance;
}

void UserRestoreUIHelper::checkAndShowUserRestoreSelectionPopup() {}
