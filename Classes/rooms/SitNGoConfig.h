#pragma once

#include "app_core/settings/EGameId.h"
#include "engine/core/Json.h"

#include <cstdint>
#include <memory>
#include <vector>

// One tournament on offer: what it costs, what everybody starts with, how the blinds rise and what the places pay.
// It is not changed once others can see it.
class SitNGoConfig {
public:
    // Members that are missing keep their defaults. Throws std::logic_error when one has the wrong type.
    static std::shared_ptr<SitNGoConfig> createFromJsonObject(const rapidjson::Value& object);

    // Rounds count from 0.
    int64_t getSmallBlind(int32_t round) const;
    // 0 for a place that is not paid. The first one is 1.
    int64_t getPrize(int32_t place) const;

    int64_t buyInAmount = 0;
    // 0 when it cannot be entered for gems.
    int64_t gemsBuyInAmount = 0;
    int64_t startingChips = 0;
    // The event it belongs to; 0 for the standing tables.
    int32_t eventType = 0;
    // The event whose wins count in a row.
    static constexpr int32_t streakEvent = 5;
    EGameId gameId = EGameId::SITNGO;
    int64_t winsRequiredForFirstTrophy = 10;
    // The rounds in which the next small blind begins, ascending.
    std::vector<int32_t> roundIndexes;
    std::vector<int64_t> smallBlinds;
    // By finishing place, the winner's first.
    std::vector<int64_t> prizeAmounts;
    std::vector<int32_t> rewardPoints;
    // The trophy that it counts towards.
    int32_t collectableID = 0;
};
