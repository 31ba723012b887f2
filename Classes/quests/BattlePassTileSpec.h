#pragma once

#include "Classes/quests/BattlePassRecord.h"
#include "app_core/wallet/GenericPrize.h"

// The reward of one tier for one level of the pass, with its text and pictures.
class BattlePassTileSpec : public BattlePassRecord<BattlePassTileSpec> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    // Returns false if the list is missing. Drops prizes that the validator rejects.
    static bool readPrizes(const rapidjson::Value& json, const char* key,
                           const std::shared_ptr<GenericPrizeValidator>& validator, GenericPrize::Prizes& out);

    // 0 is the free pass.
    int32_t battlePassLevel = 0;
    GenericPrize::Prizes rewards;
    std::string titleText;
    // Files in the season's package.
    std::string backgroundImagePath;
    std::string rewardImagePath;
};
