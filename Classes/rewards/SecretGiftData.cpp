#include "Classes/rewards/SecretGiftData.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

using namespace GameUserPreferencesKeys;

namespace {

// Up to this last gift, so many seconds until the next one.
constexpr std::pair<int, int> refillTimes[] = {{2, 120}, {5, 900}, {7, 3600}, {9, 7200}};
constexpr int longestRefill = 10'800;

bool isTeenPatti() {
    return isTeenPattiEdition();
}

int64_t nowMs() {
    return AppConfig::Ins().getCurrentServerTimeMs();
}

void setLastGiftTime(int64_t seconds) {
    GameUserPreferences::Inst().setStringForKey(KEY_LAST_SECRET_GIFT_TIME, Utils::int64ToString(seconds));
}

} // namespace

int64_t SecretGiftData::getRemainingTime() {
    if (nowMs() < 1)
        return -1;
    const int64_t now = nowMs() / 1000;
    int64_t last = Utils::stringToInt64(GameUserPreferences::Inst().getStringForKey(KEY_LAST_SECRET_GIFT_TIME, "0"));
    if (last == 0) {
        last = now;
        setLastGiftTime(now);
    }
    return std::max<int64_t>(last + getRefillTime(getLastGiftIndex()) - now, 0);
}

int SecretGiftData::getRefillTime(int lastGiftIndex) {
    for (const auto& [upTo, seconds] : refillTimes)
        if (lastGiftIndex <= upTo)
            return seconds;
    return longestRefill;
}

bool SecretGiftData::isSecretGiftReadyToClaim() {
    return getRemainingTime() == 0;
}

bool SecretGiftData::isServerError() {
    return nowMs() <= 0;
}

int64_t SecretGiftData::getNextGift() {
    return isTeenPatti() ? 40'000 : 15'000;
}

std::vector<int64_t> SecretGiftData::getTileAmounts() {
    std::vector<int64_t> amounts = isTeenPatti() ? std::vector<int64_t>{10'000, 20'000, 30'000, 50'000}
                                                 : std::vector<int64_t>{5'000, 10'000, 50'000, 200'000};
    for (size_t i = 0; i + 1 < amounts.size(); ++i) {
        const auto left = static_cast<uint64_t>(amounts.size() - i);
        std::swap(amounts[i], amounts[i + ((static_cast<uint64_t>(engine::random31()) * left) >> 31)]);
    }
    return amounts;
}

void SecretGiftData::onGiftGiven() {
    const GameUserPreferences::OneWrite together;
    // Without the server's time the next question starts the clock.
    setLastGiftTime(nowMs() < 1 ? 0 : nowMs() / 1000);
    setLastGiftIndex(getLastGiftIndex() + 1);
}

int SecretGiftData::getLastGiftIndex() {
    return GameUserPreferences::Inst().getIntegerForKey(KEY_LAST_SECRET_GIFT_INDEX, -1);
}

void SecretGiftData::setLastGiftIndex(int index) {
    GameUserPreferences::Inst().setIntegerForKey(KEY_LAST_SECRET_GIFT_INDEX, index);
}
