#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>

// So many of one collectable belong to a player.
struct UserCollectableV2 {
    // The server's number of this record, -1 when it was made on the device.
    int64_t userCollectableId = -1;
    int64_t userId = -1;
    int32_t collectableId = -1;
    int64_t count = 0;

    UserCollectableV2() = default;
    UserCollectableV2(int64_t recordId, int64_t ownerId, int32_t collectable, int64_t number)
        : userCollectableId(recordId), userId(ownerId), collectableId(collectable), count(number) {}

    // Null without the three ids; throws when the value is no object.
    static std::shared_ptr<UserCollectableV2> createFromJsonObject(const rapidjson::Value& json);
};
