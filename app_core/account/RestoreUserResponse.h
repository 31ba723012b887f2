#pragma once

#include "engine/core/JsonFwd.h"

#include <memory>
#include <string>

// What came of taking back an earlier account.
class RestoreUserResponse {
public:
    // Takes what fits and never fails.
    static std::shared_ptr<RestoreUserResponse> createFromJsonObject(const rapidjson::Value& json);

    std::string getTextToShow() const { return textToShow; }

    bool isEligibleForRestore = false;
    std::string textToShow;
};
