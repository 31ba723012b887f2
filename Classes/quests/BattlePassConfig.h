#pragma once

#include "app_core/content/GenericFeatureConfig.h"

class BattlePassLevel;
class BattlePassMileStone;
class GenericPrizeValidator;

// One season of the pass, as its configuration file tells it. Slots of the lists may be empty; nothing changes after
// reading. Paths belong to the season's package.
class BattlePassConfig : public GenericFeatureConfig {
public:
    // Null when it can't be used.
    static std::shared_ptr<BattlePassConfig>
    createFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    void setDefaultValues() override;

    // Null for an empty slot, and outside the list.
    std::shared_ptr<BattlePassMileStone> getBattlePassMileStone(int index) const;
    std::shared_ptr<BattlePassLevel> getBattlePassLevel(int index) const;

    int64_t seasonId = -1;
    // Seconds by the server's clock.
    int64_t seasonStartTime = -1;
    int64_t seasonEndTime = -1;
    std::string currentSeasonName;
    std::string previousSeasonName;
    // Points that every player has from the first day on.
    int64_t initialFreeBPPs = 0;
    std::string backgroundImagePath;
    std::string backgroundTopBarImagePath;
    std::string backgroundSideBarImagePath;
    std::string bppIconImagePath;
    std::string bppRewardIconImagePath;
    std::string loadingLayerImagePath;
    std::string mainMenuButtonImagePath;
    std::string particleFilePath;
    // Points that come with a tournament's buy-in, and with a product of the store.
    std::map<std::string, int64_t> sitngoBuyInBppRewardMap;
    std::map<std::string, int64_t> inAppProductIDBppRewardMap;
    // The position is the tier, and the level of the pass.
    std::vector<std::shared_ptr<BattlePassMileStone>> battlePassMileStones;
    std::vector<std::shared_ptr<BattlePassLevel>> battlePassLevels;
};
