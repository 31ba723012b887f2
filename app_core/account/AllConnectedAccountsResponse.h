#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class User;

// The player's earlier accounts that they can restore on this device.
class AllConnectedAccountsResponse {
public:
    // Throws if the user list is malformed or the value isn't an object.
    static std::shared_ptr<AllConnectedAccountsResponse> createFromJsonObject(const rapidjson::Value& json);

    std::string getTextToShow() const { return textToShow; }

    bool isEligibleForRestore = false;
    std::string textToShow;
    std::vector<std::shared_ptr<User>> userList;
    std::vector<int64_t> connectedAccountIdList;
};
