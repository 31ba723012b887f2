/*
 * Reads the specs from JSON and returns them complete or not at all.
 */
#include "Classes/store/TimeExtensionByPackSpecs.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<TimeExtensionByPackSpecs> TimeExtensionByPackSpecs::createFromJsonObject(const rapidjson::Value& json) {
    auto specs = std::make_shared<TimeExtensionByPackSpecs>();
    // The chain stops at the first member that can't be read, so the object may be half filled and
    // is then dropped.
    const bool isWhole =
        ZvJsonUtils::extractInt64FromJson(json, specs->periodToOfferExtensionPack, "periodToOfferExtensionPack") &&
        ZvJsonUtils::extractInt64FromJson(json, specs->packExtensionPeriod, "packExtensionPeriod") &&
        ZvJsonUtils::extractStringFromJson(json, specs->inAppProductID, "inAppProductID");
    return isWhole ? specs : nullptr;
}
