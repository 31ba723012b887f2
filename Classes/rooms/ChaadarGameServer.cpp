/*
 * Connects the network side to the Chaadar rooms: it creates them and routes card moves to them,
 * while the base class handles all other messages. A move is read from its message, checked for
 * being up to date and then passed to the room, which decides whether it's allowed.
 */
#include "Classes/rooms/ChaadarGameServer.h"

#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/rooms/ChaadarCardMoveAction.h"
#include "Classes/rooms/ChaadarFlatBufferValidator.h"
#include "Classes/rooms/ChaadarGameRoom.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"

namespace {

// The largest number of seats for which there are enough cards: four for each player, and four on the board.
constexpr int32_t maxSeats = 12;
constexpr int64_t buyInWithoutMoney = 1000;

} // namespace

// Stops while this object is still complete. Once the base destructor runs, virtual calls no
// longer reach the overrides of this class.
ChaadarGameServer::~ChaadarGameServer() {
    stopForGood();
}

std::unique_ptr<FlatBufferMessageValidator> ChaadarGameServer::createFlatbufferValidator() {
    return std::make_unique<ChaadarFlatBufferValidator>();
}

void ChaadarGameServer::onMessageFromClient(const std::shared_ptr<ClientInfo>& client,
                                            const std::shared_ptr<GameRoom>& room,
                                            const std::shared_ptr<EncryptedSocket>& socket,
                                            const vadClientToServerMsg& header, Bytes body) {
    // The type must be checked first, because the code below reads the body as a card move.
    if (header.type != MsgType::vadCardMoveAction) {
        GameServer::onMessageFromClient(client, room, socket, header, body);
        return;
    }
    ChaadarCardMoveAction move;
    move.deserializeFromFlatBuffer(&readBody<FBSChaadarCardMoveAction>(body.data()));
    // The cast holds because createNewRoom makes only ChaadarGameRooms.
    if (room->isUpToDate(move.newestTurn, true))
        static_cast<ChaadarGameRoom&>(*room).onCardMoveActionFromClient(client->sid, move);
}

std::shared_ptr<GameRoom> ChaadarGameServer::createNewRoom(EGameId, int32_t roomId, int32_t, bool joinExistingRoom,
                                                           int64_t money, const ServerConfig& roomConfig,
                                                           EGameVariation variation) {
    // Twelve seats need 12 * 4 + 4 = 52 cards, and a 13th would need 56.
    if (roomConfig.max_players_in_room > maxSeats) {
        ServerLog::log(LOGLEVEL::ERROR, "ChaadarGameServer: there are not enough cards for max_players_in_room = " +
                                            std::to_string(roomConfig.max_players_in_room));
        return nullptr;
    }
    // The same amount serves as minimum and maximum, so all players of a room have equal stakes.
    const int64_t buyIn = money > 0 ? money : buyInWithoutMoney;
    return std::make_shared<ChaadarGameRoom>(roomId, joinExistingRoom, buyIn, buyIn, roomConfig, variation);
}
