#pragma once

#include "app_core/events/Signal.h"
#include "app_core/http/GrowingPause.h"

#include <functional>
#include <vector>

// What the session needs from the server. The player's own data is fetched as soon as the player's id is known:
// collectables and trophies, profile decorations, and progress on the world tour. Everything that has a row in
// AccountData.cpp is fetched again until it has arrived. Main thread only.
class AccountData {
public:
    static AccountData& getInstance();

    // Fetches the player's own data.
    void refresh();
    // Fetches again what is missing. Does nothing while other requests are waiting.
    void refreshMissing();

private:
    struct Need {
        // Returns true if nothing needs to be fetched or sent again. Old data also counts as fetched.
        std::function<bool()> isThere;
        std::function<void()> fetch;
        // Each row has its own pause, so that one that keeps failing doesn't delay the others. Pauses grow, because
        // each failure makes screens rebuild their lists.
        GrowingPause pause = {};
    };

    AccountData();
    bool hasCome() const;
    void endPauses();

    std::vector<Need> needs;
    ScopedConnection registrations;
    ScopedConnection connectivity;
    ScopedConnection returns;
    ScopedConnection outages;
};
