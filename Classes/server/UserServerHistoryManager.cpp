/*
 * Keeps one history per user id in a map, creates it on the first join and updates it on each
 * further one.
 */
#include "Classes/server/UserServerHistoryManager.h"

#include "Classes/cards/TableTime.h"
#include "Classes/server/UserServerHistory.h"

std::shared_ptr<UserServerHistory> UserServerHistoryManager::getUserServerHistory(int64_t userId) const {
    const auto found = histories.find(userId);
    return found == histories.end() ? nullptr : found->second;
}

std::shared_ptr<UserServerHistory> UserServerHistoryManager::createUserServerHistory(int64_t userId) {
    // Replaces a history that already exists. Whoever still holds the old pointer keeps the old
    // object, which gets no more updates.
    return histories[userId] = std::make_shared<UserServerHistory>(userId);
}

std::shared_ptr<UserServerHistory> UserServerHistoryManager::getOrCreateUserHistory(int64_t userId) {
    const auto history = getUserServerHistory(userId);
    return history ? history : createUserServerHistory(userId);
}

void UserServerHistoryManager::onUserJoiningRoom(int64_t userId, int64_t roomId, bool createdNewRoom) {
    const auto history = getOrCreateUserHistory(userId);
    history->lastJoinTime = tableSecs();
    history->recentRooms.addFront(roomId);
    // A new room followed by two joins of existing rooms gives 0, 1, 2.
    history->joinsSinceNewRoom = createdNewRoom ? 0 : history->joinsSinceNewRoom + 1;
}
