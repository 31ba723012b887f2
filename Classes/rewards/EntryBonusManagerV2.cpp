#include "Classes/rewards/EntryBonusManagerV2.h"

#include "Classes/rewards/EntryBonusConfigManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"

using namespace GameUserPreferencesKeys;

namespace {

constexpr int64_t daySeconds = 86'400;

// Stores the days whose bonus was collected. If the last one isn't in the list, an earlier version of the app has paid
// it. The days before it then count as collected, too.
constexpr const char* collectedDaysKey = "ENTRY_BONUSV2_COLLECTED_DAYS";

int64_t lastClaimed() {
    return GameUserPreferences::Inst().getInt64ForKey(ENTRY_BONUSV2_LAST_BONUS_CLAIMED_INDEX, -1);
}

std::set<int64_t> collectedDays() {
    const std::vector<int64_t> days = GameUserPreferences::Inst().getint64VectorForKey(collectedDaysKey, {});
    return {days.begin(), days.end()};
}

void storeDays(const std::set<int64_t>& collected, int64_t last) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const GameUserPreferences::OneWrite together;
    preferences.setint64VectorForKey(collectedDaysKey, {collected.begin(), collected.end()});
    preferences.setInt64ForKey(ENTRY_BONUSV2_LAST_BONUS_CLAIMED_INDEX, last);
}

} // namespace

EntryBonusManagerV2& EntryBonusManagerV2::getInstance() {
    static EntryBonusManagerV2 instance;
    return instance;
}

EntryBonusManagerV2::EntryBonusManagerV2()
    : userCreated(
          SignalManager::onUserCreateOnServer.connect([this](int64_t, int64_t, bool) { onUserCreationFromServer(); })),
      balances(SignalManager::currencyBalanceChangedSignal.connect(
          [this](ECurrency currency, int64_t, int64_t, int, int, ECurrencySource source, int64_t) {
              if (currency == ECurrency::COIN && source == ECurrencySource::RESTORE_USER_DATA_FROM_OTHER_DEVICE)
                  onAccountRestored();
          })) {}

void EntryBonusManagerV2::onUserCreationFromServer() {
    serverUserKnown = true;
}

bool EntryBonusManagerV2::sanityCheck() const {
    return enabled && serverUserKnown && !GameUserPreferences::Inst().didClearData() && GameClock::isServerTimeKnown();
}

int64_t EntryBonusManagerV2::getTodaysDayStartTimestamp() const {
    std::tm time = TimeUtils::epochToTMFormatGMT(GameClock::now());
    const int startHour = isTeenPattiEdition() ? 3 : 13;
    const bool beganYesterday = time.tm_hour < startHour;
    time.tm_hour = startHour;
    time.tm_min = time.tm_sec = 0;
    return TimeUtils::tmToEpoch(time) - (beganYesterday ? daySeconds : 0);
}

void EntryBonusManagerV2::checkAndSetFirstBonusEpoch() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (!sanityCheck())
        return;
    // Make today the first day if none is stored, or if the stored one is more than a day in the future because the
    // clock was wrong.
    const int64_t today = getTodaysDayStartTimestamp();
    if (GameClock::getLastPeriod(ENTRY_BONUSV2_FIRST_BONUS_TIME, today, daySeconds) < 1)
        preferences.setInt64ForKey(ENTRY_BONUSV2_FIRST_BONUS_TIME, today);
}

int64_t EntryBonusManagerV2::getFirstBonusStartEpoch() {
    if (!sanityCheck())
        return -1;
    checkAndSetFirstBonusEpoch();
    return GameUserPreferences::Inst().getInt64ForKey(ENTRY_BONUSV2_FIRST_BONUS_TIME, -1);
}

int EntryBonusManagerV2::getNextBonusIndex() {
    const int64_t first = getFirstBonusStartEpoch();
    return first < 0 ? -1 : static_cast<int>((getTodaysDayStartTimestamp() - first) / daySeconds);
}

int64_t EntryBonusManagerV2::getNextBonusAmount() {
    return getBonusAmountForIndex(getNextBonusIndex());
}

int64_t EntryBonusManagerV2::getNextBonusStartTime() {
    const int64_t first = getFirstBonusStartEpoch();
    const int today = getNextBonusIndex();
    return first < 0 || today < 0 ? -1 : first + today * daySeconds;
}

int EntryBonusManagerV2::getNextNextBonusIndex() {
    return getNextBonusIndex() + 1;
}

int64_t EntryBonusManagerV2::getNextNextBonusAmount() {
    return getBonusAmountForIndex(getNextNextBonusIndex());
}

int64_t EntryBonusManagerV2::getTimeRemainingForNextNextBonus() {
    if (!sanityCheck() || getNextNextBonusAmount() == 0)
        return -1;
    return GameClock::secondsUntil(getTodaysDayStartTimestamp() + daySeconds);
}

int64_t EntryBonusManagerV2::getBonusAmountForIndex(int day) const {
    return sanityCheck() && day >= 0 ? EntryBonusConfigManager::getInstance().getBonusSpecForIndex(day).chipAmount : 0;
}

std::string EntryBonusManagerV2::getNotificationTextForBonus(int day) const {
    return sanityCheck() ? EntryBonusConfigManager::getInstance().getBonusSpecForIndex(day).notificationText : "";
}

bool EntryBonusManagerV2::isBonusClaimable(int dayIndex) {
    checkAndCorrectLastClaim();
    const std::set<int64_t> collected = collectedDays();
    return !collected.contains(dayIndex) && (lastClaimed() < dayIndex || collected.contains(lastClaimed()));
}

void EntryBonusManagerV2::checkAndCorrectLastClaim() {
    const int today = getNextBonusIndex();
    std::set<int64_t> collected = collectedDays();
    if (today >= 0 && lastClaimed() > today + 1 && collected.insert(lastClaimed()).second)
        storeDays(collected, today);
}

void EntryBonusManagerV2::onAccountRestored() {
    // If today's index isn't known yet, this is the first day.
    if (getNextBonusIndex() <= 0 && isBonusClaimable(0))
        onBonusClaimed(0);
}

void EntryBonusManagerV2::onBonusClaimed(int dayIndex) {
    std::set<int64_t> collected = collectedDays();
    if (!collected.contains(lastClaimed()))
        for (int64_t day = 0; day <= lastClaimed(); ++day)
            collected.insert(day);
    collected.insert(dayIndex);
    storeDays(collected, dayIndex);
}
