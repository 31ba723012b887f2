/*
 * Works out refills from one stored start time instead of counting them, so time spent outside the
 * app needs no special handling. The start is kept in seconds, while callers pass milliseconds.
 * initialize() selects the currency whose preference and balance the other methods use, and makes
 * later balance changes of that currency recheck the timer.
 */
#include "app_core/wallet/CurrencyGenerator.h"

#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

constexpr int64_t stopped = -1;

std::map<ECurrency, CurrencyGenerator>& generators() {
    // Inserting into a std::map doesn't move its other entries, so references from getInstance()
    // and the `this` captured in initialize() hold until deleteInstance().
    static std::map<ECurrency, CurrencyGenerator> instances;
    return instances;
}

} // namespace

CurrencyGenerator& CurrencyGenerator::getInstance(ECurrency currency) {
    return generators()[currency];
}

void CurrencyGenerator::deleteInstance(ECurrency currency) {
    generators().erase(currency);
}

void CurrencyGenerator::initialize(ECurrency currency, int64_t intervalSecs, int64_t amount, int64_t newCap) {
    generated = currency;
    refillIntervalSecs = intervalSecs;
    amountPerRefill = amount;
    cap = newCap;
    initialized = true;
    balanceConnection = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency changed, int64_t, int64_t, int, int, ECurrencySource, int64_t) {
            if (changed == generated)
                checkAndResetTimer(AppConfig::Ins().getCurrentServerTimeMs());
        });
}

std::string CurrencyGenerator::getTimerPrefKey() const {
    return GameUserPreferencesKeys::CURRENCY_GENERATOR_COLL_TIME + ECurrency_toString(generated);
}

bool CurrencyGenerator::isSaturated() const {
    return UserCurrencyManager::getInstance().getUserBalance(generated) >= cap;
}

void CurrencyGenerator::checkAndResetTimer(int64_t nowMs) {
    if (nowMs <= 0)
        return;
    const int64_t start = timerStart();
    if (isSaturated()) {
        // Writes only on a change, since this may run in every frame.
        if (start != stopped)
            setTimerStart(stopped);
    } else if (start <= 0 || start > nowMs / 1000) {
        setTimerStart(nowMs / 1000);
    }
}

int64_t CurrencyGenerator::getNumOfRefillsLapsed(int64_t nowMs) const {
    const int64_t start = timerStart();
    if (nowMs <= 0 || start <= 0 || refillIntervalSecs == 0)
        return 0;
    // Only full intervals count: with an interval of 1200 and a start 2500 seconds ago, the result
    // is 2.
    return (nowMs / 1000 - start) / refillIntervalSecs;
}

void CurrencyGenerator::applyGeneratedAmount(int64_t nowMs) {
    if (nowMs < 1)
        return;
    int64_t credit = amountPerRefill * static_cast<int32_t>(getNumOfRefillsLapsed(nowMs));
    if (credit < 1)
        return;

    // Refills stop at the cap. But if the balance is already above it, the player still gets everything that was
    // earned.
    const int64_t balance = std::max<int64_t>(UserCurrencyManager::getInstance().getUserBalance(generated), 0);
    // With a balance of 3, a cap of 5 and 4 earned, only 2 are credited. A negative balance was
    // raised to 0 above, so the credit can't exceed the cap.
    if (balance < cap)
        credit = std::min(credit, cap - balance);
    const GameUserPreferences::OneWrite together;
    UserCurrencyManager::getInstance().changeUserBalance(generated, credit, ECurrencySource::CURRENCY_GENERATOR);
    // This starts the timer even if the balance has reached the cap. The next checkAndResetTimer()
    // stops it then.
    resetAfterCollection(nowMs);
}

void CurrencyGenerator::resetAfterCollection(int64_t nowMs) {
    setTimerStart(nowMs / 1000);
}

int64_t CurrencyGenerator::getRemainingTime(int64_t nowMs) const {
    if (nowMs < 1)
        return -1;
    const int64_t start = timerStart();
    const int64_t sinceStart = start >= 1 ? nowMs / 1000 - start : 0;
    // With an interval of 1200 and a start 2500 seconds ago, this is 1200 * 3 - 2500 = 1100. While
    // the timer is stopped, it is the whole interval.
    return std::max<int64_t>(refillIntervalSecs * (getNumOfRefillsLapsed(nowMs) + 1) - sinceStart, 0);
}

int64_t CurrencyGenerator::timerStart() const {
    return GameUserPreferences::Inst().getInt64ForKey(getTimerPrefKey(), stopped);
}

void CurrencyGenerator::setTimerStart(int64_t seconds) {
    GameUserPreferences::Inst().setInt64ForKey(getTimerPrefKey(), seconds);
}
