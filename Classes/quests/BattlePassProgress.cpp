/*
 * Reads and writes progress numbers in the preferences, and packs the season that was left into
 * one list of integers. The list's order is start, points, unlocked points and level, then a tier
 * and a level for each reward.
 */
#include "Classes/quests/BattlePassProgress.h"

#include "app_core/settings/GameUserPreferences.h"

namespace {

constexpr const char* seasonLeftKey = "BATTLE_PASS_SEASON_LEFT";
constexpr size_t numbersBeforeRewards = 4;

} // namespace

int64_t BattlePassProgress::Number::get() const {
    return GameUserPreferences::Inst().getInt64ForKey(key, 0);
}

void BattlePassProgress::Number::set(int64_t value) const {
    // A missing key reads as 0, so setting it to 0 writes nothing.
    if (get() != value)
        GameUserPreferences::Inst().setInt64ForKey(key, value);
}

BattlePassProgress::SeasonLeft BattlePassProgress::getSeasonLeft() {
    const std::vector<int64_t> stored = GameUserPreferences::Inst().getint64VectorForKey(seasonLeftKey, {});
    if (stored.size() < numbersBeforeRewards)
        return {};
    SeasonLeft season{stored[0], stored[1], stored[2], stored[3], {}};
    // An incomplete pair at the end is ignored: of 7 numbers, only those at 4 and 5 form a reward.
    for (size_t i = numbersBeforeRewards; i + 1 < stored.size(); i += 2)
        season.rewards.emplace_back(static_cast<int>(stored[i]), static_cast<int>(stored[i + 1]));
    return season;
}

void BattlePassProgress::setSeasonLeft(const SeasonLeft& season) {
    std::vector<int64_t> numbers{season.start, season.points, season.unlockedPoints, season.level};
    for (const auto& [tier, level] : season.rewards)
        numbers.insert(numbers.end(), {tier, level});
    GameUserPreferences::Inst().setint64VectorForKey(seasonLeftKey, numbers);
}
