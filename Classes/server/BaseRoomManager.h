#pragma once

#include <cstdint>
#include <map>
#include <memory>

class GameRoom;

// Owns the rooms of one server. The server's lock guards it.
class BaseRoomManager {
public:
    using RoomMap = std::map<int64_t, std::shared_ptr<GameRoom>>;

    virtual ~BaseRoomManager() = default;
    virtual void removeEmptyRooms() = 0;

    // Returns an id that is unique among all servers of the process.
    static int32_t getIncrementedRoomId();
    void addNewRoom(const std::shared_ptr<GameRoom>& room);
    // Returns null if there is no such room.
    std::shared_ptr<GameRoom> getRoomWithId(int64_t id) const;
    const RoomMap& getRooms() const { return roomIdRoomMap; }

protected:
    RoomMap roomIdRoomMap;
};
