/*
 * Reads one tile from JSON: its texts and picture paths, then its rewards and the level of the
 * pass that they belong to.
 */
#include "Classes/quests/BattlePassTileSpec.h"

#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/GenericPrizeValidator.h"
#include "engine/core/Core.h"

bool BattlePassTileSpec::populateFromJson(const rapidjson::Value& json,
                                          const std::shared_ptr<GenericPrizeValidator>& validator) {
    try {
        // The results of these three calls are ignored, so a false from them doesn't reject the
        // tile. The rewards and the level are required.
        ZvJsonUtils::extractStringFromJson(json, titleText, "titleText");
        ZvJsonUtils::extractStringFromJson(json, backgroundImagePath, "backgroundImagePath");
        ZvJsonUtils::extractStringFromJson(json, rewardImagePath, "rewardImagePath");
        return readPrizes(json, "rewards", validator, rewards) &&
               ZvJsonUtils::extractInt32FromJson(json, battlePassLevel, "battlePassLevel");
    } catch (const std::logic_error&) {
        engine::log("BattlePassTier : populateFromJson : Exception while json parsing");
        return false;
    }
}
