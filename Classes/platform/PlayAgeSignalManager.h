#pragma once

// What the phone's store says about the player's age. Main thread only.
class PlayAgeSignalManager {
public:
    static PlayAgeSignalManager& getInstance();

    void checkAndFetchUserStatus();
    // Reports a refusal to the server.
    bool isPurchaseBanned();
};
