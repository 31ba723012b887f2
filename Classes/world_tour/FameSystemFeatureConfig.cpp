#include "Classes/world_tour/FameSystemFeatureConfig.h"

namespace {

template <typename Value>
Value valueOr(const std::map<std::string, Value>& values, const char* key, const Value& fallback) {
    const auto found = values.find(key);
    return found == values.end() ? fallback : found->second;
}

} // namespace

std::unique_ptr<FameSystemFeatureConfig> FameSystemFeatureConfig::createObject() {
    auto config = std::make_unique<FameSystemFeatureConfig>();
    config->init();
    return config;
}

std::shared_ptr<FameSystemFeatureConfig> FameSystemFeatureConfig::createFromJsonObject(const rapidjson::Value& json) {
    const std::shared_ptr<FameSystemFeatureConfig> config = createObject();
    return config->populateFromJson(json) ? config : nullptr;
}

bool FameSystemFeatureConfig::populateFromJson(const rapidjson::Value& json) {
    try {
        return GenericFeatureConfig::populateFromJson(json);
    } catch (const std::exception&) {
        return false;
    }
}

void FameSystemFeatureConfig::setDefaultValues() {
    GenericFeatureConfig::setDefaultValues();
}

int64_t FameSystemFeatureConfig::getSeassonStartTime() const {
    return valueOr<int64_t>(numberConfigMap, "season_start_time", -1);
}

int64_t FameSystemFeatureConfig::getSeassonEndTime() const {
    return valueOr<int64_t>(numberConfigMap, "season_end_time", -1);
}

std::string FameSystemFeatureConfig::getCurrentSeasonName() const {
    return valueOr<std::string>(strConfigMap, "current_season_name", "");
}

std::string FameSystemFeatureConfig::getPreviousSeasonName() const {
    return valueOr<std::string>(strConfigMap, "previous_season_name", "");
}
