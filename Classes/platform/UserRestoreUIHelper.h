#pragma once

#include "Classes/platform/PopupTurn.h"
#include "app_core/events/Signal.h"

#include <array>
#include <functional>

// The offer to restore an earlier account, for players who have logged in on a new device. They are asked only once.
// Main thread only.
class UserRestoreUIHelper {
public:
    static UserRestoreUIHelper& getInstance();

    // Fetches the earlier accounts of a player who is logged in and hasn't decided yet, and opens the popup once they
    // are known.
    static void checkAndShowUserRestorePopup();
    // Opens the popup if the server knows an earlier account, and its profile has been fetched.
    void checkAndShowUserRestoreSelectionPopup();

private:
    UserRestoreUIHelper();
    bool isDue() const;
    void showWhenDue();

    bool shownInThisRun = false;
    // Reports to ServerReports whether the server has received the request to restore the account. Empty if there is no
    // request.
    std::function<void(bool heard)> requestAnswer;
    PopupTurn turn;
    std::array<ScopedConnection, 2> connections;
};
