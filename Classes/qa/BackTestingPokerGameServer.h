#pragma once

#include "Classes/rooms/PokerGameServer.h"

#include <set>
#include <string>

class BackTestingPokerGameRoom;

// Replays the recorded hands that PokerHQDataParser has read, each at its own table. The last hand of the file comes
// first. The server needs neither a socket nor a thread: call runFrame() repeatedly.
class BackTestingPokerGameServer : public PokerGameServer {
public:
    explicit BackTestingPokerGameServer(ServerConfig& serverConfig);
    ~BackTestingPokerGameServer() override;

    void periodicCheck() override;
    // Removes the next record from the parser's list and creates a room for it. Returns null if there is none left.
    std::shared_ptr<GameRoom> createNewRoom(EGameId gameId, int32_t roomId, int32_t botCount, bool joinExistingRoom,
                                            int64_t money, const ServerConfig& roomConfig,
                                            EGameVariation variation) override;

    // Returns a room for each replayed hand, including those that are finished.
    std::vector<std::shared_ptr<BackTestingPokerGameRoom>> getBackTestingRooms() const;

    // Ids of hands in the data file that aren't replayed, because they are known to be unusable.
    std::set<std::string, std::less<>> skippedGameIds;

private:
    bool roomsCreated = false;
};
