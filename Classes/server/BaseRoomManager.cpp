/*
 * Stores a server's rooms under their ids, which come from one atomic counter, because servers
 * with separate locks can draw ids at the same time.
 */
#include "Classes/server/BaseRoomManager.h"

#include "Classes/server/GameRoom.h"

#include <atomic>

int32_t BaseRoomManager::getIncrementedRoomId() {
    static std::atomic<int32_t> lastRoomId{0};
    return ++lastRoomId;
}

void BaseRoomManager::addNewRoom(const std::shared_ptr<GameRoom>& room) {
    roomIdRoomMap[room->getId()] = room;
}

std::shared_ptr<GameRoom> BaseRoomManager::getRoomWithId(int64_t id) const {
    const auto found = roomIdRoomMap.find(id);
    return found == roomIdRoomMap.end() ? nullptr : found->second;
}
