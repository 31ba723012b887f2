#pragma once

// The rings and trophies that tournaments earn. Main thread only.
class SitNGoAndChaadarCollectableDataManager {
public:
    static SitNGoAndChaadarCollectableDataManager& getInstance();

    // True when a game that was left cost the player his streak.
    bool checkAndResetSitngoStreakEventProgress();
};
