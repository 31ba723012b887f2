#include "Classes/world_tour/SagaMapConfig.h"

#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "app_core/content/ZvRange.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

namespace {

constexpr const char* mapText = "sagamapconfigjson";
constexpr int64_t noEnd = -1;

} // namespace

std::shared_ptr<SagaMapConfig> SagaMapConfig::createObject() {
    auto config = std::make_shared<SagaMapConfig>();
    config->init();
    return config;
}

std::shared_ptr<SagaMapConfig> SagaMapConfig::createFromJsonObject(const rapidjson::Value& json) {
    auto config = createObject();
    try {
        if (config->populateFromJson(json))
            return config;
    } catch (const std::logic_error& error) {
        engine::log("SagaMapConfig: %s", error.what());
    }
    return nullptr;
}

void SagaMapConfig::setDefaultValues() {
    GenericFeatureConfig::setDefaultValues();
    assetsZIPURL.clear();
    assetsVersionURL.clear();
    assetsLocalStoragePath.clear();
    mapPathLocationIDs.clear();
    locationInfos.clear();
    pointsRange.clear();
    showDashboardTileForEventLocation = true;
}

bool SagaMapConfig::populateFromJson(const rapidjson::Value& json) {
    setDefaultValues();
    const bool genericPart = GenericFeatureConfig::populateFromJson(json);
    const auto text = strConfigMap.find(mapText);
    if (text == strConfigMap.end())
        return false;
    rapidjson::Document map;
    if (map.Parse(text->second).HasParseError() || !map.IsObject())
        return false;

    const bool complete = genericPart && ZvJsonUtils::extractStringFromJson(map, assetsZIPURL, "assetsZIPURL") &&
                          ZvJsonUtils::extractStringFromJson(map, assetsVersionURL, "assetsVersionURL") &&
                          ZvJsonUtils::extractStringFromJson(map, assetsLocalStoragePath, "assetsLocalStoragePath") &&
                          ZvJsonUtils::extractInt64VectorFromJson(map, mapPathLocationIDs, "mapPathLocationIDs");
    ZvJsonUtils::extractBoolFromJson(map, showDashboardTileForEventLocation, "showDashboardTileForEventLocation");
    if (const auto locations = map.FindMember("locationInfos"); locations != map.MemberEnd())
        for (const rapidjson::Value& element : locations->value.GetArray())
            if (auto location = SagaMapLocationInfo::createFromJsonObject(element))
                locationInfos.push_back(std::move(location));
    if (const auto ranges = map.FindMember("pointsRange"); ranges != map.MemberEnd())
        for (const rapidjson::Value& range : ranges->value.GetArray())
            pointsRange.push_back(ZvRange::createFromJsonObject(range));
    return complete;
}

int64_t SagaMapConfig::getPreviousLocation(int64_t id) const {
    const auto found = std::ranges::find(mapPathLocationIDs, id);
    return found == mapPathLocationIDs.end() || found == mapPathLocationIDs.begin() ? -1 : *std::prev(found);
}

int64_t SagaMapConfig::getNextLocation(int64_t id) const {
    const auto found = std::ranges::find(mapPathLocationIDs, id);
    return found == mapPathLocationIDs.end() || std::next(found) == mapPathLocationIDs.end() ? -1 : *std::next(found);
}

SagaMapConfig::LocationPtr SagaMapConfig::getLocationInfoForID(int64_t id) const {
    const auto found =
        std::ranges::find(locationInfos, id, [](const LocationPtr& location) { return location->locationId; });
    return found == locationInfos.end() ? nullptr : *found;
}

int64_t SagaMapConfig::getPointsForPotWin(int64_t pot) const {
    if (pot < 1)
        return 0;
    for (const auto& range : pointsRange)
        if (range->rangeStart <= pot && (range->rangeEnd == noEnd || pot < range->rangeEnd))
            return range->n1;
    return 0;
}
