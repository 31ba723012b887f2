/*
 * Fills the members that offers and purchase levels have in common from one JSON row.
 */
#include "Classes/meta_game/MetaGameKeyPurchaseOffer.h"

#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

bool MetaGamePurchase::populate(const char* recordName, const rapidjson::Value& json,
                                const std::shared_ptr<GenericPrizeValidator>& validator) {
    *this = {};
    try {
        // Reading stops at the first member that fails, so the ones after it keep the defaults
        // from the reset above.
        return readPrizes(json, "prizes", validator, prizes) && ZvJsonUtils::extractInt32FromJson(json, id, "id") &&
               ZvJsonUtils::extractInt64FromJson(json, numOfKeys, "numOfKeys") &&
               ZvJsonUtils::extractStringFromJson(json, productId, "productId");
    } catch (const std::logic_error&) {
        engine::log("%s : populateFromJson : Exception while json parsing", recordName);
        return false;
    }
}
