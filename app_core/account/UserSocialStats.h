#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>

// How many friends and likes a player has.
class UserSocialStats {
public:
    // Throws if a member has the wrong type or the value isn't an object.
    static std::shared_ptr<UserSocialStats> createFromJsonObject(const rapidjson::Value& json);

    int64_t getUserId() const { return userId; }
    int64_t getNumberOfriends() const { return numFriends; }
    int64_t getNumberOfGameLikes() const { return numGameLikes; }
    void incrementGameLikes() { ++numGameLikes; }

    int64_t userId = 0;
    int64_t numFriends = 0;
    int64_t numGameLikes = 0;
};
