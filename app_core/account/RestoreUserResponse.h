#pragma once

#include "engine/core/JsonFwd.h"

#include <memory>
#include <string>

// The result of restoring an earlier account.
class RestoreUserResponse {
public:
    // Never fails: members that are missing or have the wrong type keep their defaults.
    static std::shared_ptr<RestoreUserResponse> createFromJsonObject(const rapidjson::Value& json);

    std::string getTextToShow() const { return textToShow; }

    bool isEligibleForRestore = false;
    std::string textToShow;
};
