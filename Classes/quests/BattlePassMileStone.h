#pragma once

#include "Classes/quests/BattlePassRecord.h"

class BattlePassTileSpec;

// One tier of the season: how many points it takes, and what it gives at each level of the pass.
class BattlePassMileStone : public BattlePassRecord<BattlePassMileStone> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    // Null when that level gets nothing here.
    std::shared_ptr<BattlePassTileSpec> getTileSpec(int passLevel) const;

    int32_t id = 0;
    int64_t numOfBPPointsRequired = 0;
    std::vector<std::shared_ptr<BattlePassTileSpec>> tileSpecs;
};
