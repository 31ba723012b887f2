#pragma once

#include "app_core/settings/EGameId.h"
#include "engine/core/Json.h"

#include <cstdint>
#include <memory>
#include <vector>

// A tournament on offer: its entry fee, the starting chips, how the blinds rise, and the prizes. It must not be changed
// once others can see it.
class SitNGoConfig {
public:
    // Missing members keep their defaults. Throws std::logic_error if one has the wrong type.
    static std::shared_ptr<SitNGoConfig> createFromJsonObject(const rapidjson::Value& object);

    // Returns the small blind of a round. Rounds count from 0.
    int64_t getSmallBlind(int32_t round) const;
    // Returns 0 for a place without a prize. The winner has place 1.
    int64_t getPrize(int32_t place) const;

    int64_t buyInAmount = 0;
    // 0 if players can't pay with gems.
    int64_t gemsBuyInAmount = 0;
    int64_t startingChips = 0;
    // The event to which the tournament belongs, or 0 for the permanent ones.
    int32_t eventType = 0;
    // The eventType of streak events. In these, players lose their crowns if they finish a tournament in third place or
    // worse.
    static constexpr int32_t streakEvent = 5;
    EGameId gameId = EGameId::SITNGO;
    int64_t winsRequiredForFirstTrophy = 10;
    // From round roundIndexes[i] on, the small blind is smallBlinds[i]. The rounds are ascending.
    std::vector<int32_t> roundIndexes;
    std::vector<int64_t> smallBlinds;
    // By finishing place, the winner's first.
    std::vector<int64_t> prizeAmounts;
    std::vector<int32_t> rewardPoints;
    // The trophy towards which a win counts.
    int32_t collectableID = 0;
};
