#pragma once

#include "app_core/content/GenericFeatureConfig.h"

class BattlePassLevel;
class BattlePassMileStone;
class GenericPrizeValidator;

// One season of the battle pass, read from its configuration file. Doesn't change after reading. The lists can contain
// null. The paths name files in the season's package.
class BattlePassConfig : public GenericFeatureConfig {
public:
    // Returns null if the configuration can't be used.
    static std::shared_ptr<BattlePassConfig>
    createFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    void setDefaultValues() override;

    // Return null if the element is missing or the index is out of range.
    std::shared_ptr<BattlePassMileStone> getBattlePassMileStone(int index) const;
    std::shared_ptr<BattlePassLevel> getBattlePassLevel(int index) const;

    int64_t seasonId = -1;
    // In seconds since 1970, by the server's clock.
    int64_t seasonStartTime = -1;
    int64_t seasonEndTime = -1;
    std::string currentSeasonName;
    std::string previousSeasonName;
    // The balance with which every player starts the season.
    int64_t initialFreeBPPs = 0;
    std::string backgroundImagePath;
    std::string backgroundTopBarImagePath;
    std::string backgroundSideBarImagePath;
    std::string bppIconImagePath;
    std::string bppRewardIconImagePath;
    std::string loadingLayerImagePath;
    std::string mainMenuButtonImagePath;
    std::string particleFilePath;
    // Battle pass points that come with a Sit-and-Go buy-in (by its amount), and with a store product (by its id).
    std::map<std::string, int64_t> sitngoBuyInBppRewardMap;
    std::map<std::string, int64_t> inAppProductIDBppRewardMap;
    // battlePassMileStones is indexed by tier, battlePassLevels by the level of the pass.
    std::vector<std::shared_ptr<BattlePassMileStone>> battlePassMileStones;
    std::vector<std::shared_ptr<BattlePassLevel>> battlePassLevels;
};
