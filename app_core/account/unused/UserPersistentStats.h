#pragma once

#include "app_core/account/unused/EPersistentStatType.h"
#include "engine/core/JsonFwd.h"

#include <memory>

// The value of one of a player's lifetime statistics. The game never uses it.
struct UserPersistentStats {
    int64_t userPersistentStatsId = -1;
    int64_t userId = -1;
    EPersistentStatType type = EPersistentStatType::UNKNOWN;
    int64_t value = -1;

    UserPersistentStats() = default;
    UserPersistentStats(int64_t recordId, int64_t ownerId, EPersistentStatType statType, int64_t number)
        : userPersistentStatsId(recordId), userId(ownerId), type(statType), value(number) {}

    // Reads the fields in order and stops at the first one that is missing or isn't an integer. Never returns null.
    static std::shared_ptr<UserPersistentStats> createFromJsonObject(const rapidjson::Value& json);
};
