#pragma once

#include <cstdint>
#include <memory>
#include <unordered_set>
#include <utility>
#include <vector>

// Who came to a room together. Every user id is in one set at most, and every set holds two or more.
class RoomFriendSetManager {
public:
    using FriendSet = std::shared_ptr<std::unordered_set<int64_t>>;

    // The set and its place, or null and -1. Places change when a set goes.
    std::pair<int, FriendSet> getFriendSetContainingUserId(int64_t userId) const;
    void addUserIdsToFriendSet(int64_t a, int64_t b);
    void removeUserId(int64_t userId);
    bool hasAnyFriend(int64_t userId) const;

private:
    std::vector<FriendSet> sets;
};
