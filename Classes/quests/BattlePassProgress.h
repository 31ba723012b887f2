#pragma once

#include <cstdint>
#include <utility>
#include <vector>

// What the pass remembers over restarts, so that whatever was earned or bought is given once, wherever the app is
// killed. It lies in the preferences and goes with their OneWrite. Main thread only.
namespace BattlePassProgress {

struct Number {
    const char* key;

    int64_t get() const;
    void set(int64_t value) const;
};

// The tiers up to these points have given their rewards, or never will.
inline constexpr Number unlockedPoints{"BATTLE_PASS_UNLOCKED_POINTS"};
// The level that was paid for, and the one whose rewards were given.
inline constexpr Number boughtLevel{"BATTLE_PASS_BOUGHT_LEVEL"};
inline constexpr Number grantedLevel{"BATTLE_PASS_GRANTED_LEVEL"};
// 1 while the player's levels of a past season are still to be taken away.
inline constexpr Number levelReset{"BATTLE_PASS_LEVEL_RESET_PENDING"};

// Waiting rewards that were collected, by the ids of their future events. An event may outlive its reward.
bool isCollected(int64_t futureEventId);
void noteCollected(int64_t futureEventId);
// Keeps only these notes.
void keepCollected(const std::vector<int64_t>& futureEventIds);
std::vector<int64_t> getCollected();

// What the player had in the season that he left last. A clock that was ahead ends one too early, and then it comes
// back.
struct SeasonLeft {
    // -1 when there is none.
    int64_t start = -1;
    int64_t points = 0;
    int64_t unlockedPoints = 0;
    int64_t level = 0;
    // Tier and level of each reward that waited.
    std::vector<std::pair<int, int>> rewards;
};
SeasonLeft getSeasonLeft();
void setSeasonLeft(const SeasonLeft& season);

} // namespace BattlePassProgress
