#pragma once

#include "engine/core/JsonFwd.h"

#include <memory>

// The backend's response to a request to delete the player's data.
class UserDataDeletionRequestResponse {
public:
    // Never fails: members that are missing or have the wrong type keep their defaults.
    static std::shared_ptr<UserDataDeletionRequestResponse> createFromJsonObject(const rapidjson::Value& json);

    bool success = false;
};
