/*
 * Turns parsed records into rooms full of bots and keeps the rooms so that their outcomes can be
 * read later. periodicCheck() creates them in one go by calling createNewRoom() until it returns
 * null or the limit is reached. The records are taken out of the list of the shared
 * PokerHQDataParser, so the file must be parsed first, and another server would find only what is
 * left.
 */
#include "Classes/qa/BackTestingPokerGameServer.h"

#include "Classes/qa/BackTestingPokerGameRoom.h"
#include "Classes/qa/PokerHQDataParser.h"
#include "Classes/rooms/RCGamePlayRecord.h"
#include "Classes/server/RoomManager.h"

namespace {

// Records beyond this number stay in the parser's list, because rooms are created in one pass
// only.
constexpr int32_t mostRooms = 5000;

// Never removes a room. Other servers remove rooms without real players, but here only bots play.
class LastingRooms : public RoomManager {
public:
    void removeEmptyRooms() override {}
};

} // namespace

BackTestingPokerGameServer::BackTestingPokerGameServer(ServerConfig& serverConfig) : PokerGameServer(serverConfig) {
    // Must be in place before the first room is added, so that finished rooms remain available to
    // getBackTestingRooms().
    roomManager = std::make_shared<LastingRooms>();
}

BackTestingPokerGameServer::~BackTestingPokerGameServer() {
    stopForGood();
}

void BackTestingPokerGameServer::periodicCheck() {
    PokerGameServer::periodicCheck();
    for (int32_t roomId = 0; !roomsCreated && roomId < mostRooms; ++roomId) {
        const auto room = createNewRoom(EGameId::POKER, roomId, 0, true, 0, config, EGameVariation::NONE);
        if (!room)
            break;
        roomManager->addNewRoom(room);
        room->startGame();
    }
    // Without any record this stays false, and the next call tries again. That allows the file to
    // be parsed after the server has been created.
    roomsCreated = !roomManager->getRooms().empty();
}

std::shared_ptr<GameRoom> BackTestingPokerGameServer::createNewRoom(EGameId, int32_t roomId, int32_t,
                                                                    bool joinExistingRoom, int64_t,
                                                                    const ServerConfig& roomConfig, EGameVariation) {
    auto& records = *PokerHQDataParser::getInstance().gamePlayRecords;
    while (!records.empty()) {
        // Take the record out before pop_back() destroys its entry. Skipped records are removed
        // from the list as well.
        const std::shared_ptr<RCGamePlayRecord> record = std::move(records.back());
        records.pop_back();
        const std::string gameId = record->getGameinfo()->getGameid();
        std::printf("gameID:%s\n\n", gameId.c_str());
        if (skippedGameIds.contains(gameId))
            continue;
        const auto room = std::make_shared<BackTestingPokerGameRoom>(roomId, joinExistingRoom, roomConfig, record);
        // The bots get the recorded ids, by which the room later finds their chips, cards and
        // bets.
        for (const auto& player : *record->getPlayerinfovector())
            room->addBot(player->getPlayerid(), player->getName());
        return room;
    }
    return nullptr;
}

std::vector<std::shared_ptr<BackTestingPokerGameRoom>> BackTestingPokerGameServer::getBackTestingRooms() const {
    std::vector<std::shared_ptr<BackTestingPokerGameRoom>> rooms;
    rooms.reserve(roomManager->getRooms().size());
    for (const auto& [id, room] : roomManager->getRooms())
        rooms.push_back(std::static_pointer_cast<BackTestingPokerGameRoom>(room));
    return rooms;
}
