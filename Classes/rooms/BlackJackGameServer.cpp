/*
 * Adapts the general game server to blackjack. Bets are handled here and passed to the room, while
 * other messages go on to the base class. That relies on createNewRoom, which makes each room a
 * BlackJackRoom.
 */
#include "Classes/rooms/BlackJackGameServer.h"

#include "Classes/rooms/BlackJackRoom.h"
#include "Classes/rooms/BlackjackFlatBufferValidator.h"
#include "Classes/rooms/Phases.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/schemas/Messages_generated.h"

// Stops the server here, because the overrides of this class can no longer be reached once the
// base destructor runs.
BlackJackGameServer::~BlackJackGameServer() {
    stopForGood();
}

std::unique_ptr<FlatBufferMessageValidator> BlackJackGameServer::createFlatbufferValidator() {
    return std::make_unique<BlackjackFlatBufferValidator>();
}

void BlackJackGameServer::onMessageFromClient(const std::shared_ptr<ClientInfo>& client,
                                              const std::shared_ptr<GameRoom>& room,
                                              const std::shared_ptr<EncryptedSocket>& socket,
                                              const vadClientToServerMsg& header, Bytes body) {
    if (header.type != MsgType::vadBetAction) {
        GameServer::onMessageFromClient(client, room, socket, header, body);
        return;
    }
    const auto& bet = readBody<FBSBetAction>(body.data());
    // While all players bet or decide about insurance, it doesn't matter who has the turn.
    const bool isForTurn = room->gameState->phase == BlackJackPhase::turn;
    // An outdated bet is dropped, but the state is still sent to the room below, so the client
    // that sent it can catch up.
    if (room->isUpToDate(bet.newestTurnMs(), isForTurn))
        static_cast<BlackJackRoom&>(*room).onBetActionFromClient(
            client->sid, bet.cardSetIndex(), bet.amount(), static_cast<GameRoom::ActionType>(bet.actionType()), false);
    broadCastGameStateInRoom(*room);
}

std::shared_ptr<GameRoom> BlackJackGameServer::createNewRoom(EGameId, int32_t roomId, int32_t botCount,
                                                             bool joinExistingRoom, int64_t money,
                                                             const ServerConfig& roomConfig, EGameVariation variation) {
    // The limits depend on the money passed in, and must be known before the room is constructed.
    const auto [minimum, maximum] = BlackJackRoom::getBuyInLimits(money);
    const auto room =
        std::make_shared<BlackJackRoom>(roomId, joinExistingRoom, minimum, maximum, roomConfig, variation);
    // A botCount of 0 leaves the room without bots.
    for (int32_t i = 0; i < botCount; ++i)
        addBotFromRoster(*room);
    return room;
}
