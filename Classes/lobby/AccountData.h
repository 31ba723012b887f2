#pragma once

#include "app_core/events/Signal.h"
#include "app_core/http/GrowingPause.h"

// The player's data on the server: collectables and trophies, profile decorations, and progress on the world tour. It's
// fetched as soon as the player's id is known. Main thread only.
class AccountData {
public:
    static AccountData& getInstance();

    void refresh();
    // Fetches missing data again. The pauses between attempts grow, because each failure makes screens rebuild their
    // lists. Does nothing while other requests are waiting.
    void refreshMissing();

private:
    AccountData();

    ScopedConnection registrations;
    ScopedConnection connectivity;
    ScopedConnection returns;
    ScopedConnection outages;
    GrowingPause pause;
};
