#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>

// One named number of a player's statistics. The names are the server's.
struct UserKeyValueData {
    std::string id;
    int64_t userId = -1;
    std::string fieldName;
    int64_t fieldNumericValue = -1;

    // A member that is missing or has another type keeps its default; throws when the value is no object.
    static std::shared_ptr<UserKeyValueData> createFromJsonObject(const rapidjson::Value& json);
};
