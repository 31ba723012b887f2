#pragma once

#include "Classes/platform/PopupTurn.h"
#include "app_core/events/Signal.h"

#include <array>
#include <functional>

// Offers a player who has logged in on a new device to go on with his earlier account: once, whatever he answers. Main
// thread only.
class UserRestoreUIHelper {
public:
    static UserRestoreUIHelper& getInstance();

    // When the server knows an earlier account, and its profile is there.
    void checkAndShowUserRestoreSelectionPopup();

private:
    UserRestoreUIHelper();
    bool isDue() const;
    void showWhenDue();

    bool shownInThisRun = false;
    // For the request to give the earlier account's collection.
    std::function<void(bool heard)> requestAnswer;
    PopupTurn turn;
    std::array<ScopedConnection, 2> connections;
};
