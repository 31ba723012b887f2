#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>

// How many of one collectable a player owns.
struct UserCollectableV2 {
    // The server's id for this record, or -1 if it was created on the device.
    int64_t userCollectableId = -1;
    int64_t userId = -1;
    int32_t collectableId = -1;
    int64_t count = 0;

    UserCollectableV2() = default;
    UserCollectableV2(int64_t recordId, int64_t ownerId, int32_t collectable, int64_t number)
        : userCollectableId(recordId), userId(ownerId), collectableId(collectable), count(number) {}

    // Returns null if one of the three ids is missing. Throws if the value isn't an object.
    static std::shared_ptr<UserCollectableV2> createFromJsonObject(const rapidjson::Value& json);
};
