#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>

// One named number from a player's statistics. The server defines the names.
struct UserKeyValueData {
    std::string id;
    int64_t userId = -1;
    std::string fieldName;
    int64_t fieldNumericValue = -1;

    // Members that are missing or have the wrong type keep their defaults. Throws if the value isn't an object.
    static std::shared_ptr<UserKeyValueData> createFromJsonObject(const rapidjson::Value& json);
};
