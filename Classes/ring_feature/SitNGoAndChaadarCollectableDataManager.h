#pragma once

#include <cstdint>

enum class EGameId : int32_t;

// The rings and trophies that tournaments earn. Main thread only.
class SitNGoAndChaadarCollectableDataManager {
public:
    static SitNGoAndChaadarCollectableDataManager& getInstance();

    // 0 too for a player whose profile is not known yet.
    int64_t getNumOfTrophiesWon(int64_t userId, int ringId) const;
    // What a finished tournament brings on top of its chips: experience, points and crowns.
    void grantGameOverRewards(EGameId game, int64_t buyIn, int rank, int64_t chipsWon);
    // True when a game that was left cost the player his streak.
    bool checkAndResetSitngoStreakEventProgress();
};
