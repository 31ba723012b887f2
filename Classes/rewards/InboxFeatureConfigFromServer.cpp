#include "Classes/rewards/InboxFeatureConfigFromServer.h"

#include "Classes/rewards/InboxFeatureTileSpec.h"

std::shared_ptr<InboxFeatureConfigFromServer> InboxFeatureConfigFromServer::createObject() {
    const auto config = std::make_shared<InboxFeatureConfigFromServer>();
    config->init();
    return config;
}

std::shared_ptr<InboxFeatureConfigFromServer>
InboxFeatureConfigFromServer::createFromJsonObject(const rapidjson::Value& json) {
    const auto config = createObject();
    return config->populateFromJson(json) ? config : nullptr;
}

bool InboxFeatureConfigFromServer::populateFromJson(const rapidjson::Value& json) {
    setDefaultValues();
    try {
        const bool usable = GenericFeatureConfig::populateFromJson(json);
        const auto list = json.FindMember("inbox_tile_specs");
        if (list == json.MemberEnd() || !list->value.IsArray())
            return usable;
        tileSpecs.clear();
        for (const rapidjson::Value& entry : list->value.GetArray())
            if (const auto tile = InboxFeatureTileSpec::createFromJsonObject(entry))
                tileSpecs.push_back(tile);
        return usable;
    } catch (const std::logic_error&) {
        return false;
    }
}
