#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameConfig.h"

#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

bool PokerBlitzMileStone::populateFromJson(const rapidjson::Value& json,
                                           const std::shared_ptr<GenericPrizeValidator>& validator) {
    try {
        return readPrizes(json, "rewards", validator, rewards) && ZvJsonUtils::extractInt32FromJson(json, id, "Id") &&
               ZvJsonUtils::extractInt64FromJson(json, trophyPoints, "trophyPoints");
    } catch (const std::logic_error&) {
        engine::log("PokerBlitzMileStone : populateFromJson : Exception while json parsing");
        return false;
    }
}

std::shared_ptr<PokerBlitzMiniGameConfig>
PokerBlitzMiniGameConfig::createFromJsonObject(const rapidjson::Value& json,
                                               const std::shared_ptr<GenericPrizeValidator>& validator) {
    auto config = std::make_shared<PokerBlitzMiniGameConfig>();
    return config->populateFromJson(json, validator) ? config : nullptr;
}

bool PokerBlitzMiniGameConfig::populateFromJson(const rapidjson::Value& json,
                                                const std::shared_ptr<GenericPrizeValidator>& validator) {
    const bool hasTimes = ZvJsonUtils::extractInt64FromJson(json, gameTimeInSec, "gameTimeInSec") &&
                          ZvJsonUtils::extractInt64FromJson(json, extraPurchaseTime, "extraPurchaseTime");
    try {
        const auto list = json.FindMember("mileStones");
        if (list == json.MemberEnd() || !list->value.IsArray())
            return hasTimes;
        mileStones = PokerBlitzMileStone::createVectorFromJsonObject(list->value, validator);
        return true;
    } catch (const std::logic_error&) {
        engine::log("PokerBlitzMiniGameConfig : populateFromJson : Exception while json parsing");
        return hasTimes;
    }
}
