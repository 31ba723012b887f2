/*
 * Keeps the groups as a list of shared sets and finds a user's group by searching them in turn.
 * Adding a pair creates, extends or merges groups so that they stay disjoint, which is why the
 * search can stop at the first match.
 */
#include "Classes/server/RoomFriendSetManager.h"

std::pair<int, RoomFriendSetManager::FriendSet>
RoomFriendSetManager::getFriendSetContainingUserId(int64_t userId) const {
    for (size_t i = 0; i < sets.size(); ++i)
        if (sets[i]->contains(userId))
            return {static_cast<int>(i), sets[i]};
    return {-1, nullptr};
}

void RoomFriendSetManager::addUserIdsToFriendSet(int64_t a, int64_t b) {
    const auto [placeA, setA] = getFriendSetContainingUserId(a);
    const auto [placeB, setB] = getFriendSetContainingUserId(b);
    if (setA && setB) {
        if (setA != setB) {
            // With {1, 2} and {3, 4}, the pair 2 and 3 gives {1, 2, 3, 4}. The local pointer keeps
            // the second set alive, and its index is still valid because nothing was removed since
            // the search.
            setA->insert(setB->begin(), setB->end());
            sets.erase(sets.begin() + placeB);
        }
    } else if (setA) {
        setA->insert(b);
    } else if (setB) {
        setB->insert(a);
    } else {
        sets.push_back(std::make_shared<std::unordered_set<int64_t>>(std::unordered_set<int64_t>{a, b}));
    }
}

void RoomFriendSetManager::removeUserId(int64_t userId) {
    const auto [place, set] = getFriendSetContainingUserId(userId);
    if (set) {
        set->erase(userId);
        // Removing 5 from {5, 9} leaves nobody for 9 to be friends with, so the group goes too.
        if (set->size() < 2)
            sets.erase(sets.begin() + place);
    }
}

bool RoomFriendSetManager::hasAnyFriend(int64_t userId) const {
    const FriendSet set = getFriendSetContainingUserId(userId).second;
    return userId >= 1 && set && set->size() > 1;
}
