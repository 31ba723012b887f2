#pragma once

#include "app_core/events/Signal.h"
#include "app_core/http/GrowingPause.h"

#include <functional>
#include <vector>

// What the session needs from the server. Everything that has a row in SessionData.cpp is fetched again until it has
// arrived, and some of it also when it's old. The lobby needs all of it. At a table, this rests as soon as the server's
// time is known, without which hands don't count for quests and events. Main thread only.
class SessionData {
public:
    // The first call starts the checks.
    static SessionData& getInstance();

    // Fetches the player's own data, if the player's id is known: collectables and trophies, profile decorations, and
    // progress on the world tour.
    void refreshAccount();

private:
    struct Need {
        // Returns true if nothing needs to be fetched or sent again.
        std::function<bool()> isThere;
        std::function<void()> fetch;
        // Each row has its own pause, so that one that keeps failing doesn't delay the others. Pauses grow, because
        // each failure makes screens rebuild their lists.
        GrowingPause pause = {};
    };

    SessionData();
    void update(float dt);
    bool hasAccountCome() const;
    void endPauses();

    std::vector<Need> needs;
    float untilCheck = 0;
    ScopedConnection registrations;
    ScopedConnection connectivity;
    ScopedConnection returns;
    ScopedConnection outages;
    ScopedConnection configUpdates;
};
