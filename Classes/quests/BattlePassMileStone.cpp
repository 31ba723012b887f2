/*
 * Reads one tier with its tiles from JSON, and finds the tile that belongs to a level of the pass.
 */
#include "Classes/quests/BattlePassMileStone.h"

#include "Classes/quests/BattlePassTileSpec.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

bool BattlePassMileStone::populateFromJson(const rapidjson::Value& json,
                                           const std::shared_ptr<GenericPrizeValidator>& validator) {
    try {
        const auto tiles = json.FindMember("tileSpecs");
        if (tiles == json.MemberEnd() || !tiles->value.IsArray())
            return false;
        // An invalid tile stays in the list as null and doesn't make the tier fail, so code that
        // walks the list must check each element, as getTileSpec() does.
        tileSpecs = BattlePassTileSpec::createVectorFromJsonObject(tiles->value, validator);
        return ZvJsonUtils::extractInt32FromJson(json, id, "Id") &&
               ZvJsonUtils::extractInt64FromJson(json, numOfBPPointsRequired, "numOfBPPointsRequired");
    } catch (const std::logic_error&) {
        engine::log("BattlePassTier : populateFromJson : Exception while json parsing");
        return false;
    }
}

std::shared_ptr<BattlePassTileSpec> BattlePassMileStone::getTileSpec(int passLevel) const {
    // If two tiles have the same level, the first one wins.
    const auto found = std::ranges::find_if(
        tileSpecs, [passLevel](const auto& tile) { return tile && tile->battlePassLevel == passLevel; });
    return found == tileSpecs.end() ? nullptr : *found;
}
