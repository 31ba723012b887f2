#include "app_core/content/ZvRange.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<ZvRange> ZvRange::createFromJsonObject(const rapidjson::Value& json) {
    auto range = std::make_shared<ZvRange>();
    range->populateFromJson(json);
    return range;
}

bool ZvRange::populateFromJson(const rapidjson::Value& json) {
    ZvJsonUtils::extractInt64FromJson(json, rangeStart, "rangeStart");
    ZvJsonUtils::extractInt64FromJson(json, rangeEnd, "rangeEnd");
    ZvJsonUtils::extractInt64FromJson(json, n1, "n1");
    ZvJsonUtils::extractInt64FromJson(json, n2, "n2");
    return true;
}
