#pragma once

#include "Classes/platform/PopupTurn.h"
#include "app_core/events/Signal.h"

#include <array>

// Offers a player who has logged in on a new device to go on with his earlier account: once, whatever he answers. Main
// thread only.
class UserRestoreUIHelper {
public:
    static UserRestoreUIHelper& getInstance();

    // When the server knows an earlier account, and its profile is there.
    void checkAndShowUserRestoreSelectionPopup();
    // The server gives the earlier account's collection. Asks again for what it has not answered yet.
    void checkAndRepeatRestoreRequest();

private:
    UserRestoreUIHelper();
    bool isDue() const;
    void showWhenDue();

    bool shownInThisRun = false;
    bool isRequestOut = false;
    PopupTurn turn;
    std::array<ScopedConnection, 2> connections;
};
