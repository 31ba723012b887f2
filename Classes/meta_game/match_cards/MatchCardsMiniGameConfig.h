#pragma once

#include "Classes/meta_game/ConfigRecord.h"
#include "Classes/meta_game/MiniGameConfigBase.h"

// Points and prizes for a game that ends while the time left is in this range.
class TimeRangeAndRewards : public ConfigRecord<TimeRangeAndRewards> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    int32_t id = 0;
    // In seconds. The minimum is inclusive, the maximum exclusive.
    int64_t minTime = 0;
    int64_t maxTime = 0;
    int64_t trophyPoints = 0;
    GenericPrize::Prizes rewards;
};

// Grid, time and prizes of Match Cards.
class MatchCardsMiniGameConfig : public MiniGameConfigBase {
public:
    static std::shared_ptr<MatchCardsMiniGameConfig>
    createFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    // Returns whether the cards can be dealt in pairs from one deck, and there is time to find them.
    bool isPlayable() const;

    int64_t numColumns = 0;
    int64_t numRows = 0;
    // Not used: the clock starts at maxTime of the last element of timeRangeAndRewards.
    int64_t gameTime = 0;
    TimeRangeAndRewards::Records timeRangeAndRewards;
    // Prize for each pair. It's paid only if the game also earns trophy points.
    GenericPrize::Prizes matchedPairPrize;
};
