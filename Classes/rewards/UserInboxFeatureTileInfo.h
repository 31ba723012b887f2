#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Records whether the player has seen an inbox message and collected its gift.
class UserInboxFeatureTileInfo {
public:
    using Infos = std::vector<std::shared_ptr<UserInboxFeatureTileInfo>>;

    static std::shared_ptr<UserInboxFeatureTileInfo> create(const std::string& id, bool seen, bool collected,
                                                            int64_t time);
    void setDefaultValues();

    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;
    static void getJsonObjectFromVector(const Infos& infos, rapidjson::Document& document,
                                        rapidjson::Document::AllocatorType& allocator);
    static std::string getJsonStringFromVector(const Infos& infos);
    // Reading stops at the first missing member. The rest keep their defaults.
    static std::shared_ptr<UserInboxFeatureTileInfo> createFromJsonObject(const rapidjson::Value& json);
    static Infos createVectorFromJsonObject(const rapidjson::Value& json);
    static Infos createVectorFromJsonString(const std::string& text);

    std::string tileSpecUniqueID;
    bool isSeen = false;
    bool isRewardCollectd = true;
    // When this record was created, in seconds since 1970 by the server's clock.
    int64_t tileGenerationTime = -1;
};
