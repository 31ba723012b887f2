#pragma once

#include "Classes/quests/BattlePassRecord.h"

class BattlePassTileSpec;

// One tier of the season: the points needed to reach it, and its reward for each level of the pass.
class BattlePassMileStone : public BattlePassRecord<BattlePassMileStone> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    // Returns null if the level has no reward on this tier.
    std::shared_ptr<BattlePassTileSpec> getTileSpec(int passLevel) const;

    int32_t id = 0;
    int64_t numOfBPPointsRequired = 0;
    std::vector<std::shared_ptr<BattlePassTileSpec>> tileSpecs;
};
