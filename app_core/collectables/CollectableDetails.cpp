/*
 * Copies the common catalogue members from JSON into the fields with the same names.
 */
#include "app_core/collectables/CollectableDetails.h"

#include "app_core/text/ZvJsonUtils.h"

// The reads are independent, so an unusable costAmount doesn't prevent rewardAmount from being
// read. If the fields were filled before, a missing member leaves the earlier value, not the
// default.
void CollectableDetails::readDetails(const rapidjson::Value& json) {
    ZvJsonUtils::extractStringFromJson(json, name, "name");
    ZvJsonUtils::extractStringFromJson(json, description, "description");
    ZvJsonUtils::extractInt64FromJson(json, defaultExpirySecs, "defaultExpirySecs");
    ZvJsonUtils::extractInt64FromJson(json, maxUserCanHold, "maxUserCanHold");
    ZvJsonUtils::extractStringFromJson(json, costCurrencyId, "costCurrencyId");
    ZvJsonUtils::extractInt64FromJson(json, costAmount, "costAmount");
    ZvJsonUtils::extractStringFromJson(json, rewardCurrencyId, "rewardCurrencyId");
    ZvJsonUtils::extractInt64FromJson(json, rewardAmount, "rewardAmount");
    ZvJsonUtils::extractInt64FromJson(json, storeListPriority, "storeListPriority");
}
