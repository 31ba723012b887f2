#pragma once

#include "app_core/content/GenericFeatureConfig.h"

class InboxFeatureTileSpec;

// The inbox's configuration: when the inbox is available, and all its messages.
class InboxFeatureConfigFromServer : public GenericFeatureConfig {
public:
    using Tiles = std::vector<std::shared_ptr<InboxFeatureTileSpec>>;

    static std::shared_ptr<InboxFeatureConfigFromServer> createObject();
    // Returns null if the common part is incomplete or a message isn't an object. Skips messages that are otherwise
    // invalid.
    static std::shared_ptr<InboxFeatureConfigFromServer> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);

    const Tiles& getTileSpecs() const { return tileSpecs; }

private:
    Tiles tileSpecs;
};
