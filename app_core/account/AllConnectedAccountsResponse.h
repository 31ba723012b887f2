#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class User;

// Which earlier accounts of this device the player may take back.
class AllConnectedAccountsResponse {
public:
    // Throws when the user list is malformed or the value is no object.
    static std::shared_ptr<AllConnectedAccountsResponse> createFromJsonObject(const rapidjson::Value& json);

    std::string getTextToShow() const { return textToShow; }

    bool isEligibleForRestore = false;
    std::string textToShow;
    std::vector<std::shared_ptr<User>> userList;
    std::vector<int64_t> connectedAccountIdList;
};
