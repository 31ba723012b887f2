#include "Classes/rewards/DailyBonusData.h"

#include "app_core/events/GameClock.h"
#include "app_core/settings/GameUserPreferences.h"

using namespace GameUserPreferencesKeys;

namespace {

// Chips of the first days. All later days bring as much as the last.
constexpr int64_t amounts[] = {10'000, 20'000, 30'000, 50'000};

// Seconds from a collection until the next bonus can be collected.
constexpr int64_t nextBonusAfter = 12 * 3600;
// Seconds from a collection until the streak is lost.
constexpr int64_t streakEndsAfter = 48 * 3600;

} // namespace

DailyBonusData& DailyBonusData::getIns() {
    static DailyBonusData instance;
    return instance;
}

int64_t DailyBonusData::getAmountForBonusIndex(int index) const {
    if (index == -1)
        return 0;
    return index >= 0 && index < static_cast<int>(std::size(amounts)) ? amounts[index] : std::end(amounts)[-1];
}

int64_t DailyBonusData::getLastBonusTime() const {
    return GameClock::getMoment(KEY_LAST_DAILY_BONUS_TIME, 0);
}

void DailyBonusData::setLastBonusTime(int64_t seconds) {
    GameUserPreferences::Inst().setInt64ForKey(KEY_LAST_DAILY_BONUS_TIME, seconds);
}

std::pair<int, int64_t> DailyBonusData::getTodaysBonus() {
    const int64_t last = getLastBonusTime();
    if (last < 0 && GameClock::isServerTimeKnown())
        setLastBonusTime(GameClock::now());
    if (last < 0 || !GameClock::isServerTimeKnown())
        return {-1, 0};

    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t passed = GameClock::secondsSince(last);
    if (passed < nextBonusAfter)
        return {-1, 0};
    int index = preferences.getIntegerForKey(KEY_LAST_DAILY_BONUS_PRIZE_INDEX, -1) + 1;
    if (passed > streakEndsAfter && index != 0) {
        preferences.setIntegerForKey(KEY_LAST_DAILY_BONUS_PRIZE_INDEX, -1);
        index = 0;
    }
    return {index, getAmountForBonusIndex(index)};
}

int64_t DailyBonusData::getTimeRemainingForNextBonus() {
    const bool due = getTodaysBonus().first != -1;
    if (!GameClock::isServerTimeKnown())
        return -1;
    return due ? 0 : GameClock::secondsUntil(getLastBonusTime() + nextBonusAfter);
}

int DailyBonusData::getLastCollectedBonusIndex() {
    if (const int today = getTodaysBonus().first; today != -1)
        return today - 1;
    return GameUserPreferences::Inst().getIntegerForKey(KEY_LAST_DAILY_BONUS_PRIZE_INDEX, -1);
}

void DailyBonusData::afterGivingDailyBonus() {
    if (!GameClock::isServerTimeKnown()) {
        // Offer the bonus of the first day as soon as the server's time is known.
        setLastBonusTime(0);
        return;
    }
    const GameUserPreferences::OneWrite together;
    setLastBonusTime(GameClock::now());
    GameUserPreferences::Inst().incrementIntegerForKey(KEY_LAST_DAILY_BONUS_PRIZE_INDEX, -1);
}
