#pragma once

#include "Classes/meta_game/ConfigRecord.h"
#include "Classes/meta_game/MiniGameConfigBase.h"

// What a game is worth that ends with so many seconds left.
class TimeRangeAndRewards : public ConfigRecord<TimeRangeAndRewards> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    int32_t id = 0;
    // The first counts, the last doesn't.
    int64_t minTime = 0;
    int64_t maxTime = 0;
    int64_t trophyPoints = 0;
    GenericPrize::Prizes rewards;
};

// The grid of a Match Cards game, its clock and its prizes.
class MatchCardsMiniGameConfig : public MiniGameConfigBase {
public:
    static std::shared_ptr<MatchCardsMiniGameConfig>
    createFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    // Whether there are cards to deal in pairs, and time to find them.
    bool isPlayable() const;

    int64_t numColumns = 0;
    int64_t numRows = 0;
    // The clock starts at the last row's maxTime, whatever this says.
    int64_t gameTime = 0;
    TimeRangeAndRewards::Records timeRangeAndRewards;
    // For each pair, paid with the first trophy point.
    GenericPrize::Prizes matchedPairPrize;
};
