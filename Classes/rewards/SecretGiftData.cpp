/*
 * Works out the countdown to the next secret gift from two stored values, the moment of the last
 * gift and its index, and shuffles the amounts for the cards. The index selects the waiting time,
 * from which the time since that moment is subtracted. onGiftGiven() moves both values on and so
 * begins the next wait.
 */
#include "Classes/rewards/SecretGiftData.h"

#include "app_core/events/GameClock.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "engine/core/Core.h"

using namespace GameUserPreferencesKeys;

namespace {

// Seconds until the next gift, by the index of the last one: 120 up to index 2, 900 up to index 5, and so on.
constexpr std::pair<int, int> refillTimes[] = {{2, 120}, {5, 900}, {7, 3600}, {9, 7200}};
constexpr int longestRefill = 10'800;

bool isTeenPatti() {
    return isTeenPattiEdition();
}

} // namespace

int64_t SecretGiftData::getRemainingTime() {
    if (isServerError())
        return -1;
    // A moment of 0 means that no countdown is running. It is started after the check above, so
    // nothing is stored while the server's time is unknown.
    if (GameClock::getMoment(KEY_LAST_SECRET_GIFT_TIME, 0) == 0)
        GameClock::setMomentToNow(KEY_LAST_SECRET_GIFT_TIME);
    // Index 3 means a wait of 900 seconds: after 300 the result is 600, and after 1,000 it is 0.
    // Without the lower bound, a late call could return -1, which stands for an unknown time.
    return std::max<int64_t>(getRefillTime(getLastGiftIndex()) - GameClock::secondsSince(KEY_LAST_SECRET_GIFT_TIME), 0);
}

int SecretGiftData::getRefillTime(int lastGiftIndex) {
    // The first row that reaches the index wins, so the rows must stay in rising order. Index -1,
    // before the first gift, gets 120 seconds, and index 8 gets 7,200.
    for (const auto& [upTo, seconds] : refillTimes)
        if (lastGiftIndex <= upTo)
            return seconds;
    return longestRefill;
}

bool SecretGiftData::isSecretGiftReadyToClaim() {
    return getRemainingTime() == 0;
}

bool SecretGiftData::isServerError() {
    return !GameClock::isServerTimeKnown();
}

int64_t SecretGiftData::getNextGift() {
    return isTeenPatti() ? 40'000 : 15'000;
}

std::vector<int64_t> SecretGiftData::getTileAmounts() {
    std::vector<int64_t> amounts = isTeenPatti() ? std::vector<int64_t>{10'000, 20'000, 30'000, 50'000}
                                                 : std::vector<int64_t>{5'000, 10'000, 50'000, 200'000};
    for (size_t i = 0; i + 1 < amounts.size(); ++i) {
        const auto left = static_cast<uint64_t>(amounts.size() - i);
        // Scales a 31-bit random number to an offset from 0 to left - 1: 2^30, the middle of the
        // range, gives 1 if left is 3. The product needs 64 bits. Each place is swapped with
        // itself or a later one, so no amount is lost or doubled.
        std::swap(amounts[i], amounts[i + ((static_cast<uint64_t>(engine::random31()) * left) >> 31)]);
    }
    return amounts;
}

void SecretGiftData::onGiftGiven() {
    const GameUserPreferences::OneWrite together;
    // If the server's time is unknown, the next call of getRemainingTime() starts the waiting time.
    GameUserPreferences::Inst().setInt64ForKey(KEY_LAST_SECRET_GIFT_TIME, isServerError() ? 0 : GameClock::now());
    setLastGiftIndex(getLastGiftIndex() + 1);
}

int SecretGiftData::getLastGiftIndex() {
    return GameUserPreferences::Inst().getIntegerForKey(KEY_LAST_SECRET_GIFT_INDEX, -1);
}

void SecretGiftData::setLastGiftIndex(int index) {
    GameUserPreferences::Inst().setIntegerForKey(KEY_LAST_SECRET_GIFT_INDEX, index);
}
