#pragma once

#include "app_core/content/GenericFeatureConfig.h"

class InboxFeatureTileSpec;

// The inbox's configuration: when it is on, and all its messages.
class InboxFeatureConfigFromServer : public GenericFeatureConfig {
public:
    using Tiles = std::vector<std::shared_ptr<InboxFeatureTileSpec>>;

    static std::shared_ptr<InboxFeatureConfigFromServer> createObject();
    // Null when the common part is incomplete, or a message is no object. An unusable message alone is left out.
    static std::shared_ptr<InboxFeatureConfigFromServer> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);

    const Tiles& getTileSpecs() const { return tileSpecs; }

private:
    Tiles tileSpecs;
};
