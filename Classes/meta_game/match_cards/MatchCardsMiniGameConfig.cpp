#include "Classes/meta_game/match_cards/MatchCardsMiniGameConfig.h"

#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

namespace {

constexpr int64_t cardsInDeck = 52;

} // namespace

bool TimeRangeAndRewards::populateFromJson(const rapidjson::Value& json,
                                           const std::shared_ptr<GenericPrizeValidator>& validator) {
    try {
        return readPrizes(json, "rewards", validator, rewards) && ZvJsonUtils::extractInt32FromJson(json, id, "Id") &&
               ZvJsonUtils::extractInt64FromJson(json, minTime, "minTime") &&
               ZvJsonUtils::extractInt64FromJson(json, maxTime, "maxTime") &&
               ZvJsonUtils::extractInt64FromJson(json, trophyPoints, "trophyPoints");
    } catch (const std::logic_error&) {
        engine::log("MiniGameMileStone : populateFromJson : Exception while json parsing");
        return false;
    }
}

std::shared_ptr<MatchCardsMiniGameConfig>
MatchCardsMiniGameConfig::createFromJsonObject(const rapidjson::Value& json,
                                               const std::shared_ptr<GenericPrizeValidator>& validator) {
    auto config = std::make_shared<MatchCardsMiniGameConfig>();
    return config->populateFromJson(json, validator) ? config : nullptr;
}

bool MatchCardsMiniGameConfig::populateFromJson(const rapidjson::Value& json,
                                                const std::shared_ptr<GenericPrizeValidator>& validator) {
    numColumns = numRows = 0;
    bool isUsable = ZvJsonUtils::extractInt64FromJson(json, numColumns, "numColumns") &&
                    ZvJsonUtils::extractInt64FromJson(json, numRows, "numRows") &&
                    ZvJsonUtils::extractInt64FromJson(json, gameTime, "gameTime");
    try {
        const auto rows = json.FindMember("timeRangeAndRewards");
        if (rows != json.MemberEnd() && rows->value.IsArray()) {
            timeRangeAndRewards = TimeRangeAndRewards::createVectorFromJsonObject(rows->value, validator);
            isUsable = true;
        }
        isUsable = readPrizes(json, "matchedPairPrize", validator, matchedPairPrize) || isUsable;
    } catch (const std::logic_error&) {
        engine::log("MatchCardsMiniGameConfig : populateFromJson : Exception while json parsing");
    }
    return isUsable;
}

bool MatchCardsMiniGameConfig::isPlayable() const {
    const bool fitsDeck = numColumns >= 1 && numRows >= 1 && numColumns <= cardsInDeck && numRows <= cardsInDeck &&
                          numColumns * numRows <= cardsInDeck && numColumns * numRows % 2 == 0;
    return fitsDeck && !timeRangeAndRewards.empty() && timeRangeAndRewards.back()->maxTime > 0;
}
