#pragma once

#include "engine/core/JsonFwd.h"

#include <memory>

// Whether the backend deletes the player's data.
class UserDataDeletionRequestResponse {
public:
    // Takes what fits and never fails.
    static std::shared_ptr<UserDataDeletionRequestResponse> createFromJsonObject(const rapidjson::Value& json);

    bool success = false;
};
