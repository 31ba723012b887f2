#pragma once

#include "app_core/events/Signal.h"
#include "app_core/http/GrowingPause.h"

// Fetches what the server keeps of the player: his collection with the trophies, what he wears, and his way on the
// world tour. It comes with his id, at whatever moment that arrives. Main thread only.
class AccountData {
public:
    static AccountData& getInstance();

    void refresh();
    // Asks again for what never came, after pauses that grow: who is told of each failure shows his lists anew. Not
    // while other calls wait.
    void refreshMissing();

private:
    AccountData();

    ScopedConnection registrations;
    ScopedConnection connectivity;
    ScopedConnection returns;
    GrowingPause pause;
};
