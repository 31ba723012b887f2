#pragma once

#include <cstdint>
#include <utility>
#include <vector>

// The parts of the battle pass progress that are stored in the preferences. They ensure that everything earned or
// bought is granted exactly once, even if the app is killed. To change several values atomically, use
// GameUserPreferences::OneWrite. Main thread only.
namespace BattlePassProgress {

struct Number {
    const char* key;

    int64_t get() const;
    void set(int64_t value) const;
};

// The rewards of all tiers up to this number of points were unlocked already, and aren't unlocked again.
inline constexpr Number unlockedPoints{"BATTLE_PASS_UNLOCKED_POINTS"};
// The highest level that was paid for, and the highest whose rewards were granted.
inline constexpr Number boughtLevel{"BATTLE_PASS_BOUGHT_LEVEL"};
inline constexpr Number grantedLevel{"BATTLE_PASS_GRANTED_LEVEL"};
// 1 until the levels of the last season are removed from the player's collectables.
inline constexpr Number levelReset{"BATTLE_PASS_LEVEL_RESET_PENDING"};

// The player's progress in the season that they left last. It's restored if that season becomes the current one again,
// because it seemed to be over only while a clock was ahead.
struct SeasonLeft {
    // Start of the season, or -1 if there is none.
    int64_t start = -1;
    int64_t points = 0;
    int64_t unlockedPoints = 0;
    int64_t level = 0;
    // Tier and level of each reward that wasn't collected yet.
    std::vector<std::pair<int, int>> rewards;
};
SeasonLeft getSeasonLeft();
void setSeasonLeft(const SeasonLeft& season);

} // namespace BattlePassProgress
