/*
 * Connects poker tables to the general game server. It supplies the poker validator, creates the
 * rooms and handles the two betting messages, while GameServer handles the other types. The casts
 * to PokerGameRoom rely on createNewRoom() making only rooms of that class.
 */
#include "Classes/rooms/PokerGameServer.h"

#include "Classes/rooms/PokerFlatBufferValidator.h"
#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/schemas/Messages_generated.h"

PokerGameServer::PokerGameServer(ServerConfig& serverConfig) : GameServer(serverConfig) {}

// Stops while this class's overrides are still in place. Once this body has ended, virtual calls
// would reach GameServer's versions.
PokerGameServer::~PokerGameServer() {
    stopForGood();
}

std::unique_ptr<FlatBufferMessageValidator> PokerGameServer::createFlatbufferValidator() {
    return std::make_unique<PokerFlatBufferValidator>();
}

void PokerGameServer::onMessageFromClient(const std::shared_ptr<ClientInfo>& client,
                                          const std::shared_ptr<GameRoom>& room,
                                          const std::shared_ptr<EncryptedSocket>& socket,
                                          const vadClientToServerMsg& header, Bytes body) {
    switch (header.type) {
    case MsgType::vadBetAction: {
        const auto& bet = readBody<FBSBetAction>(body.data());
        // An outdated bet is dropped, but the state is sent in both cases, so a client that was
        // behind can catch up.
        if (room->isUpToDate(bet.newestTurnMs(), true))
            static_cast<PokerGameRoom&>(*room).onBetActionFromClient(
                client->sid, bet.cardSetIndex(), bet.amount(), static_cast<GameRoom::ActionType>(bet.actionType()));
        broadCastGameStateInRoom(*room);
        break;
    }
    case MsgType::vadForwardBetAction: {
        // The handler doesn't run for an outdated choice. For a current one, its return value
        // decides whether the state is sent.
        const auto& bet = readBody<FBSForwardBetAction>(body.data());
        // If the choice was for an earlier hand, the player gets the state of the present one instead.
        if (!room->isUpToDate(bet.newestTurnMs(), false) ||
            static_cast<PokerGameRoom&>(*room).onForwardBetActionFromClient(
                client->sid, bet.actionType(), bet.boardCardCount(), bet.betAmount(), bet.isSet()))
            broadCastGameStateInRoom(*room);
        break;
    }
    default:
        GameServer::onMessageFromClient(client, room, socket, header, body);
    }
}

std::shared_ptr<GameRoom> PokerGameServer::createNewRoom(EGameId, int32_t roomId, int32_t botCount,
                                                         bool joinExistingRoom, int64_t money,
                                                         const ServerConfig& roomConfig, EGameVariation variation) {
    // The money passed in only sets the range of buy-ins here. The unnamed game id isn't used.
    const auto [minimum, maximum] = PokerGameRoom::getBuyInLimits(money);
    const auto room =
        std::make_shared<PokerGameRoom>(roomId, joinExistingRoom, minimum, maximum, roomConfig, variation);
    for (int32_t i = 0; i < botCount; ++i)
        addBotFromRoster(*room);
    return room;
}
