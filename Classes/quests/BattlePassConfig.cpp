#include "Classes/quests/BattlePassConfig.h"

#include "Classes/quests/BattlePassLevel.h"
#include "Classes/quests/BattlePassMileStone.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

namespace {

template <typename T>
std::shared_ptr<T> slot(const std::vector<std::shared_ptr<T>>& list, int index) {
    return index >= 0 && index < std::ssize(list) ? list[static_cast<size_t>(index)] : nullptr;
}

template <typename T>
bool readList(const rapidjson::Value& json, const char* key, const std::shared_ptr<GenericPrizeValidator>& validator,
              std::vector<std::shared_ptr<T>>& out) {
    const auto list = json.FindMember(key);
    if (list == json.MemberEnd() || !list->value.IsArray())
        return false;
    out = T::createVectorFromJsonObject(list->value, validator);
    return true;
}

} // namespace

std::shared_ptr<BattlePassConfig>
BattlePassConfig::createFromJsonObject(const rapidjson::Value& json,
                                       const std::shared_ptr<GenericPrizeValidator>& validator) {
    auto config = std::make_shared<BattlePassConfig>();
    return config->populateFromJson(json, validator) ? config : nullptr;
}

void BattlePassConfig::setDefaultValues() {
    GenericFeatureConfig::setDefaultValues();
    seasonId = seasonStartTime = seasonEndTime = -1;
}

bool BattlePassConfig::populateFromJson(const rapidjson::Value& json,
                                        const std::shared_ptr<GenericPrizeValidator>& validator) {
    using Json = ZvJsonUtils;
    bool isUsable = false;
    try {
        // Read the common fields first, since this resets all members. If they are invalid, the season can still be
        // used, as long as it has tiers or levels.
        isUsable = GenericFeatureConfig::populateFromJson(json);
        isUsable = readList(json, "battlePassMileStones", validator, battlePassMileStones) || isUsable;
        isUsable = readList(json, "battlePassLevels", validator, battlePassLevels) || isUsable;
        isUsable = isUsable && Json::extractInt64FromJson(json, seasonId, "seasonId") &&
                   Json::extractInt64FromJson(json, seasonStartTime, "seasonStartTime") &&
                   Json::extractInt64FromJson(json, seasonEndTime, "seasonEndTime") &&
                   Json::extractStringFromJson(json, currentSeasonName, "currentSeasonName") &&
                   Json::extractStringFromJson(json, previousSeasonName, "previousSeasonName") &&
                   Json::extractInt64FromJson(json, initialFreeBPPs, "initialFreeBPPs") &&
                   Json::extractInt64MapFromJson(json, sitngoBuyInBppRewardMap, "sitngoBuyInBppRewardMap") &&
                   Json::extractInt64MapFromJson(json, inAppProductIDBppRewardMap, "inAppProductIDBppRewardMap");

        Json::extractStringFromJson(json, backgroundImagePath, "backgroundImagePath");
        Json::extractStringFromJson(json, bppIconImagePath, "bppIconImagePath");
        Json::extractStringFromJson(json, bppRewardIconImagePath, "bppRewardIconImagePath");
        Json::extractStringFromJson(json, backgroundTopBarImagePath, "backgroundTopBarImagePath");
        Json::extractStringFromJson(json, backgroundSideBarImagePath, "backgroundSideBarImagePath");
        Json::extractStringFromJson(json, loadingLayerImagePath, "loadingLayerImagePath");
        Json::extractStringFromJson(json, particleFilePath, "particleFilePath");
        Json::extractStringFromJson(json, mainMenuButtonImagePath, "mainMenuButtonImagePath");
    } catch (const std::logic_error&) {
        engine::log("BattlePassConfig : populateFromJson : Exception while json parsing");
    }
    return isUsable;
}

std::shared_ptr<BattlePassMileStone> BattlePassConfig::getBattlePassMileStone(int index) const {
    return slot(battlePassMileStones, index);
}

std::shared_ptr<BattlePassLevel> BattlePassConfig::getBattlePassLevel(int index) const {
    return slot(battlePassLevels, index);
}
