#pragma once

#include "Classes/quests/BattlePassRecord.h"
#include "app_core/wallet/GenericPrize.h"

// The reward of one tier for one level of the pass, with its text and pictures.
class BattlePassTileSpec : public BattlePassRecord<BattlePassTileSpec> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    // 0 is the free pass.
    int32_t battlePassLevel = 0;
    GenericPrize::Prizes rewards;
    std::string titleText;
    // Files in the season's package.
    std::string backgroundImagePath;
    std::string rewardImagePath;
};
