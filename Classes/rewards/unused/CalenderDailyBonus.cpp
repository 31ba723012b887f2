/*
 * Keeps one calendar for the whole program and replaces its contents as a whole.
 */
#include "Classes/rewards/unused/CalenderDailyBonus.h"

#include "engine/core/Core.h"

namespace {

constexpr int32_t chips = 0;
constexpr int32_t otherItem = 2;

CalenderDailyBonus::Prize prize(int32_t item, int32_t amount) {
    return {CalenderDailyBonus::Prize::EType::ITEM, item, amount};
}

// Gives a multiple of 100 from 0 to 900, so a prize may be zero.
int32_t anyAmount() {
    return static_cast<int32_t>(engine::random31() % 10) * 100;
}

} // namespace

CalenderDailyBonus::Data& CalenderDailyBonus::Data::getInstance() {
    static Data instance;
    return instance;
}

void CalenderDailyBonus::Data::createInstanceFromData(const std::vector<DayPrize>& dayPrizes,
                                                      const std::vector<GrandPrize>& grandPrizes) {
    // Assigns to the existing object, so references from getInstance() stay valid and show the new
    // prizes.
    getInstance() = {dayPrizes, grandPrizes};
}

void CalenderDailyBonus::Data::createInstanceFromJsonData(const char*) {}

void CalenderDailyBonus::Data::createTestInstance() {
    std::vector<DayPrize> days;
    for (int32_t day = 1; day <= 30; ++day)
        days.push_back({day, prize(chips, anyAmount())});
    const GrandPrize first{7, {prize(chips, anyAmount()), prize(otherItem, anyAmount())}};
    // Both grand prizes fall on day 7, one with random amounts and one with fixed ones.
    createInstanceFromData(days, {first, {7, {prize(chips, 500), prize(otherItem, 11)}}});
}
