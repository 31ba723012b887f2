#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>

namespace dep_collectables {

// How many of one first-generation collectable a player owns.
struct UserCollectable {
    int64_t userCollectableId = -1;
    int64_t userId = -1;
    std::string collectableId;
    int64_t count = 0;
    int64_t expiresAtTimestampSecs = -1;

    UserCollectable() = default;
    UserCollectable(int64_t recordId, int64_t ownerId, std::string collectable, int64_t number, int64_t expiresAtSecs)
        : userCollectableId(recordId), userId(ownerId), collectableId(std::move(collectable)), count(number),
          expiresAtTimestampSecs(expiresAtSecs) {}

    // Returns null if one of the three ids is missing. Throws if the value isn't an object.
    static std::shared_ptr<UserCollectable> createFromJsonObject(const rapidjson::Value& json);
};

} // namespace dep_collectables
