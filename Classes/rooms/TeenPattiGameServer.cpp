/*
 * Gives Teen Patti tables their own message check, bet handling and room creation, and leaves the
 * rest to GameServer. Bets go straight to the client's room, whose state is then broadcast; other
 * message types take the inherited path. New rooms come from a maker chosen for the variation,
 * after the seats were checked against the cards, and are then filled with bots. The game loop
 * must end before this class is destroyed, since it calls these overrides.
 */
#include "Classes/rooms/TeenPattiGameServer.h"

#include "Classes/rooms/AK47GameRoom.h"
#include "Classes/rooms/MuflisGameRoom.h"
#include "Classes/rooms/TPTJokerGameRoom.h"
#include "Classes/rooms/TeenPattiFlatBufferValidator.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "app_core/http/ServerLog.h"

namespace {

// The largest number of seats for which there are always enough cards. Some variations play without some of the ranks.
constexpr int32_t maxSeats = 10;
// Six seats with three cards each take 18 of the 20 cards from ten to ace. A seventh seat would
// need 21.
constexpr int32_t maxSeatsWithHighCards = 6;

template <typename Room>
std::shared_ptr<TeenPattiGameRoom> make(int32_t roomId, bool joinExistingRoom, int64_t money,
                                        const ServerConfig& config, EGameVariation variation) {
    const auto [minimum, maximum] = TeenPattiGameRoom::getBuyInLimits(money);
    return std::make_shared<Room>(roomId, joinExistingRoom, minimum, maximum, config, variation);
}

// Every make<Room> returns a pointer to the common base class, so all cases have one function
// type, as auto needs. Variations without a case, such as TPT_TJQKA, get the base room, which
// learns the variation from its constructor argument.
auto makerOf(EGameVariation variation) {
    switch (variation) {
    case EGameVariation::TPT_JOKER:
        return make<TPTJokerGameRoom>;
    case EGameVariation::TPT_MUFLIS:
        return make<MuflisGameRoom>;
    case EGameVariation::TPT_AK47:
        return make<AK47GameRoom>;
    default:
        return make<TeenPattiGameRoom>;
    }
}

} // namespace

TeenPattiGameServer::~TeenPattiGameServer() {
    stopForGood();
}

std::unique_ptr<FlatBufferMessageValidator> TeenPattiGameServer::createFlatbufferValidator() {
    return std::make_unique<TeenPattiFlatBufferValidator>();
}

void TeenPattiGameServer::onMessageFromClient(const std::shared_ptr<ClientInfo>& client,
                                              const std::shared_ptr<GameRoom>& room,
                                              const std::shared_ptr<EncryptedSocket>& socket,
                                              const vadClientToServerMsg& header, Bytes body) {
    if (header.type != MsgType::vadBetAction) {
        GameServer::onMessageFromClient(client, room, socket, header, body);
        return;
    }
    // The game loop has had the validator check this body before the call, so it's read here
    // without further checks.
    const auto& bet = readBody<FBSBetAction>(body.data());
    const auto action = static_cast<GameRoom::ActionType>(bet.actionType());
    // Players may look at their cards in any turn.
    if (room->isUpToDate(bet.newestTurnMs(), action != GameRoom::ActionType::SEE))
        static_cast<TeenPattiGameRoom&>(*room).onBetActionFromClient(client->sid, bet.cardSetIndex(), bet.amount(),
                                                                     action, false);
    broadCastGameStateInRoom(*room);
}

std::shared_ptr<GameRoom> TeenPattiGameServer::createNewRoom(EGameId, int32_t roomId, int32_t botCount,
                                                             bool joinExistingRoom, int64_t money,
                                                             const ServerConfig& roomConfig, EGameVariation variation) {
    const int32_t seats = roomConfig.max_players_in_room;
    // With 7 seats, TPT_TJQKA is refused because 7 > 6, while the other variations pass because 7
    // <= 10.
    if (seats > (variation == EGameVariation::TPT_TJQKA ? maxSeatsWithHighCards : maxSeats)) {
        ServerLog::log(LOGLEVEL::ERROR, "TeenPattiGameServer: there are not enough cards for max_players_in_room = " +
                                            std::to_string(seats));
        return nullptr;
    }
    const auto room = makerOf(variation)(roomId, joinExistingRoom, money, roomConfig, variation);
    // A count of zero or less adds no bots.
    for (int32_t i = 0; i < botCount; ++i)
        addBotFromRoster(*room);
    return room;
}
