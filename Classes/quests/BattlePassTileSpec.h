#pragma once

#include "Classes/quests/BattlePassRecord.h"
#include "app_core/wallet/GenericPrize.h"

// What one milestone of the season gives to those who have a certain level of the pass.
class BattlePassTileSpec : public BattlePassRecord<BattlePassTileSpec> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    // False without that list. Keeps only prizes that the pass may give.
    static bool readPrizes(const rapidjson::Value& json, const char* key,
                           const std::shared_ptr<GenericPrizeValidator>& validator, GenericPrize::Prizes& out);

    // 0 is the free pass.
    int32_t battlePassLevel = 0;
    GenericPrize::Prizes rewards;
    std::string titleText;
    // Files of the season's package.
    std::string backgroundImagePath;
    std::string rewardImagePath;
};
