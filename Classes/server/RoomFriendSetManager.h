#pragma once

#include <cstdint>
#include <memory>
#include <unordered_set>
#include <utility>
#include <vector>

// Groups of friends who came to a room together. Each group has at least two members, and nobody is in more than one.
class RoomFriendSetManager {
public:
    using FriendSet = std::shared_ptr<std::unordered_set<int64_t>>;

    // Returns the index of the user's group and the group itself, or -1 and null if they aren't in one. The index is
    // only valid until a group is removed.
    std::pair<int, FriendSet> getFriendSetContainingUserId(int64_t userId) const;
    void addUserIdsToFriendSet(int64_t a, int64_t b);
    void removeUserId(int64_t userId);
    bool hasAnyFriend(int64_t userId) const;

private:
    std::vector<FriendSet> sets;
};
