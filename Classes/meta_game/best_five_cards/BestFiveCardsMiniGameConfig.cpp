#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGameConfig.h"

#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

std::shared_ptr<BestFiveCardsMiniGameConfig>
BestFiveCardsMiniGameConfig::createFromJsonObject(const rapidjson::Value& json,
                                                  const std::shared_ptr<GenericPrizeValidator>& validator) {
    auto config = std::make_shared<BestFiveCardsMiniGameConfig>();
    return config->populateFromJson(json, validator) ? config : nullptr;
}

bool BestFiveCardsMiniGameConfig::populateFromJson(const rapidjson::Value& json,
                                                   const std::shared_ptr<GenericPrizeValidator>& validator) {
    *this = {};
    const bool isComplete = ZvJsonUtils::extractInt32FromJson(json, numColumns, "numColumns") &&
                            ZvJsonUtils::extractInt32FromJson(json, numRows, "numRows") &&
                            ZvJsonUtils::extractInt32FromJson(json, gameTimeInSec, "gameTimeInSec") &&
                            ZvJsonUtils::extractInt32FromJson(json, cardShowTimeInSec, "cardShowTimeInSec");
    try {
        ZvJsonUtils::extractStringFromJson(json, cardBackgroundImagePath, "cardBackgroundImagePath");
        ZvJsonUtils::extractStringFromJson(json, gameBackgroundImagePath, "gameBackgroundImagePath");
        ZvJsonUtils::extractInt64MapFromJson(json, handStatusTextToTrophyPointsMap, "handStatusTextToTrophyPointsMap");
        const auto hands = json.FindMember("handStatusTextToRewardsMap");
        if (hands != json.MemberEnd() && hands->value.IsObject())
            for (const auto& hand : hands->value.GetObject()) {
                GenericPrize::Prizes prizes;
                if (readPrizes(hands->value, hand.name.GetString(), validator, prizes))
                    handStatusTextToRewardsMap[hand.name.GetString()] = prizes;
            }
    } catch (const std::logic_error&) {
        engine::log("BestFiveCardsMiniGameConfig : populateFromJson : Exception while json parsing");
    }
    return isComplete;
}

int64_t BestFiveCardsMiniGameConfig::getTrophyPointsForHandStatusText(const std::string& hand) const {
    const auto found = handStatusTextToTrophyPointsMap.find(hand);
    return found == handStatusTextToTrophyPointsMap.end() ? 0 : found->second;
}

GenericPrize::Prizes BestFiveCardsMiniGameConfig::getRewardsForHandStatusText(const std::string& hand) const {
    const auto found = handStatusTextToRewardsMap.find(hand);
    return found == handStatusTextToRewardsMap.end() ? GenericPrize::Prizes{} : found->second;
}
