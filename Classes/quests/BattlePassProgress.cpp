#include "Classes/quests/BattlePassProgress.h"

#include "app_core/settings/GameUserPreferences.h"

namespace {

constexpr const char* collectedKey = "BATTLE_PASS_COLLECTED_EVENTS";

} // namespace

int64_t BattlePassProgress::Number::get() const {
    return GameUserPreferences::Inst().getInt64ForKey(key, 0);
}

void BattlePassProgress::Number::set(int64_t value) const {
    if (get() != value)
        GameUserPreferences::Inst().setInt64ForKey(key, value);
}

std::vector<int64_t> BattlePassProgress::getCollected() {
    return GameUserPreferences::Inst().getint64VectorForKey(collectedKey, {});
}

bool BattlePassProgress::isCollected(int64_t futureEventId) {
    const auto collected = getCollected();
    return std::ranges::find(collected, futureEventId) != collected.end();
}

void BattlePassProgress::noteCollected(int64_t futureEventId) {
    auto collected = getCollected();
    collected.push_back(futureEventId);
    keepCollected(collected);
}

void BattlePassProgress::keepCollected(const std::vector<int64_t>& futureEventIds) {
    if (getCollected() != futureEventIds)
        GameUserPreferences::Inst().setint64VectorForKey(collectedKey, futureEventIds);
}
