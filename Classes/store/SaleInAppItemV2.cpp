/*
 * Reads and writes the player's state of a sale in the preferences, under keys that end with the
 * product ID. Nothing is cached in the object, so a change is visible to the next getter.
 */
#include "Classes/store/SaleInAppItemV2.h"

#include "app_core/events/GameClock.h"
#include "app_core/settings/GameUserPreferences.h"

std::string SaleInAppItemV2::getPrefereceKeyForStartTime() const {
    return GameUserPreferencesKeys::KEY_PREFIX_SALE_START_TIME + getProductId();
}

std::string SaleInAppItemV2::getPrefereceKeyForNumTimesShown() const {
    return GameUserPreferencesKeys::KEY_PREFIX_SALE_NUM_TIMES_SHOWN + getProductId();
}

int64_t SaleInAppItemV2::getStartTime() const {
    return GameClock::getMoment(getPrefereceKeyForStartTime());
}

// Passing -1 puts the sale back to never started.
void SaleInAppItemV2::setStartTime(int64_t seconds) {
    GameUserPreferences::Inst().setInt64ForKey(getPrefereceKeyForStartTime(), seconds);
}

int64_t SaleInAppItemV2::getNumberOfTimesShown() const {
    return GameUserPreferences::Inst().getInt64ForKey(getPrefereceKeyForNumTimesShown(), 0);
}

void SaleInAppItemV2::incrementNumberOfTimesShown() {
    GameUserPreferences::Inst().setInt64ForKey(getPrefereceKeyForNumTimesShown(), getNumberOfTimesShown() + 1);
}

int64_t SaleInAppItemV2::getRemainingTimeInSeconds() const {
    const int64_t started = getStartTime();
    // The end isn't stored but follows from the start: a sale started at 1000 and valid for 600
    // seconds ends at 1600.
    return started < 0 || !GameClock::isServerTimeKnown() ? -1
                                                          : GameClock::secondsUntil(started + getValidityDuration());
}
