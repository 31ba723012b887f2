#pragma once

#include "Classes/rooms/PokerGameServer.h"

#include <set>
#include <string>

class BackTestingPokerGameRoom;

// Gives each recorded hand that the parser holds a table of its own and plays it again, the last hand of the file
// first. It needs neither socket nor thread: whoever calls runFrame moves it on.
class BackTestingPokerGameServer : public PokerGameServer {
public:
    explicit BackTestingPokerGameServer(ServerConfig& serverConfig);
    ~BackTestingPokerGameServer() override;

    void periodicCheck() override;
    // Takes the next record off the parser's list. Null when there is none left.
    std::shared_ptr<GameRoom> createNewRoom(EGameId gameId, int32_t roomId, int32_t botCount, bool joinExistingRoom,
                                            int64_t money, const ServerConfig& roomConfig,
                                            EGameVariation variation) override;

    // One for each replayed hand; they stay when their hand is over.
    std::vector<std::shared_ptr<BackTestingPokerGameRoom>> getBackTestingRooms() const;

    // Hands of the data file that are known to be of no use.
    std::set<std::string, std::less<>> skippedGameIds;

private:
    bool roomsCreated = false;
};
