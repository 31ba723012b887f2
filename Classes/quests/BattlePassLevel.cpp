/*
 * Reads one level of the pass from JSON into a prize list and a map of named numbers, and finds a
 * number in that map by its benefit's text form.
 */
#include "Classes/quests/BattlePassLevel.h"

#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/EBattlePassLevelBenefits.h"
#include "app_core/wallet/GenericPrizeValidator.h"
#include "engine/core/Core.h"

bool BattlePassLevel::populateFromJson(const rapidjson::Value& json,
                                       const std::shared_ptr<GenericPrizeValidator>& validator) {
    try {
        // Both parts are required. If either call returns false, createFromJsonObject() drops the
        // whole level and gives null.
        return readPrizes(json, "prizes", validator, prizes) &&
               ZvJsonUtils::extractInt64MapFromJson(json, stringToInt64Map, "stringToInt64Map");
    } catch (const std::logic_error&) {
        engine::log("BattlePassLevel : populateFromJson : Exception while json parsing");
        return false;
    }
}

int64_t BattlePassLevel::getIntegerFromMap(EBattlePassLevelBenefits benefit, int64_t defaultValue) const {
    const auto found = stringToInt64Map.find(EBattlePassLevelBenefits_toString(benefit));
    return found == stringToInt64Map.end() ? defaultValue : found->second;
}
