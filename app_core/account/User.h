#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>

// A player as others see them.
class User {
public:
    // Throws if a member has the wrong type or the value isn't an object.
    static std::shared_ptr<User> createFromJsonObject(const rapidjson::Value& json);

    int64_t getUserId() const { return userId; }
    std::string getId1() const { return id1; }
    std::string getId2() const { return id2; }
    std::string getEmail() const { return email; }
    std::string getFacebookId() const { return facebookId; }
    std::string getName() const { return name; }
    int64_t getProfilePicId() const { return profilePicId; }
    int64_t getProfilePicId2() const { return profilePicId2; }
    // Returns the number of the built-in picture to show.
    int64_t getFinalProfilePicIDToDisplay() const;

    int64_t userId = 0;
    std::string id1;
    std::string id2;
    std::string email;
    std::string facebookId;
    std::string name;
    int64_t profilePicId = 3;
    // If this isn't negative, its picture is shown instead of that of profilePicId.
    int64_t profilePicId2 = -1;
};
