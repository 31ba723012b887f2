#pragma once

#include "Classes/lobby/Interval.h"

// Keeps the data of the lobby up to date: fetches friend requests and pictures, starts sales, and credits the gems that
// players get automatically over time. SessionData fetches what other screens need, too.
class LobbyData {
public:
    // Credits pending chips and gems, and fetches outdated data. Call it when the player enters the lobby, before the
    // lobby listens to the wallet. Otherwise it would announce the pending changes.
    void refreshFeaturesOnEntry();
    // Checks regularly for sales, new gems and friend requests. Call it in each frame. Returns true if the lobby should
    // show what has changed.
    bool refreshData(float dt);
    void refreshFriendRequests() { friendRequestTick.left = 0; }

private:
    Interval saleTrigger{5, 10};
    Interval newsDownload{0, 3};
    Interval gemTick{0, 1};
    Interval dataTick{0, 10};
    Interval layerTick{2, 3};
    Interval friendRequestTick{0, 300};
};
