/*
 * Seats clients in rooms, fills rooms with bots and keeps everyone at a table informed. A join
 * request passes from onMessageFromClient through joinRoom to findFreeRoomAndAddPlayer, which
 * chooses the room and brings in a simulated friend if one was asked for. After that,
 * periodicCheck visits each room, and checkRoom turns the room's pending flags into broadcasts in
 * a fixed order: client list, game state, then bankruptcy notices. Broadcasts to a whole room go
 * through sendToEachInRoom, which takes ids from the room's lists and looks them up in
 * clientTable. While a client is being seated, joiningClient lets addBotFromRoster take that
 * client's picture into account.
 */
#include "Classes/server/GameServer.h"

#include "Classes/cards/TableTime.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/Bot.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/RoomManager.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerClientInfoManager.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/StateForClient.h"
#include "Classes/server/UserConnectionStatusUpdater.h"
#include "Classes/server/UserServerHistoryManager.h"
#include "Classes/server/UsersRoomStats.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "app_core/http/ServerLog.h"
#include "engine/core/Core.h"

namespace {

// Players see a random level for each bot. This is the lowest one.
constexpr int64_t lowestBotLevel = 15;
// The number of levels from which a bot's level is drawn.
constexpr int32_t botLevels = 30;

// Wraps a bot in a temporary ClientInfo, so that broadCastClientListInRoom can list bots and
// clients in the same way.
std::shared_ptr<ClientInfo> describeBot(const Bot& bot) {
    const auto client = ClientInfo::createNewWithBotId(bot.botId);
    client->name = bot.name;
    client->nameV2 = bot.nameV2;
    client->userId = bot.userId;
    client->fbId = bot.getFBID();
    client->money = bot.buyIn;
    client->setProfilePicId(bot.getProfilePicId());
    client->setProfilePicIdV2(bot.getProfilePicId());
    client->isVIP = bot.isVIP();
    client->cdnProfilePicId = bot.getCDNProfilePicID();
    client->famePoints = bot.getFamePoints();
    // A remainder of 0 gives level 15 and 29 gives level 44. The level is drawn on each call, so a
    // bot's level can change from one list to the next.
    client->level = lowestBotLevel + engine::random31() % botLevels;
    return client;
}

} // namespace

GameServer::GameServer(ServerConfig& serverConfig) : BaseGameServer2(serverConfig) {
    roomManager = std::make_shared<RoomManager>();
}

std::shared_ptr<GameRoom> GameServer::findFreeRoomAndAddPlayer(int64_t preferredRoomId, bool joinExistingRoom,
                                                               const std::shared_ptr<ClientInfo>& client,
                                                               int64_t friendUserId, EGameVariation variation) {
    // This must be set before the room manager is called, since that call receives this server and
    // may need bots before the client is in the room. It's cleared at the single exit below, so an
    // early return in between would leave it set.
    joiningClient = client;
    const auto friendClient = clientTable->getClientOfUserId(friendUserId);
    // A simulated friend is a bot. It can take a seat at any table, and may already play at several.
    if (friendUserId > 0 && !friendClient && preferredRoomId == -1) {
        const auto table = roomManager->findRoomForBoth(*client, friendUserId, variation);
        // If the table already has the friend as a bot, keepBot succeeds and seatFriend isn't
        // called.
        if ((table && table->keepBot(friendUserId)) || BotDetails::getIns().seatFriend(friendUserId)) {
            // With a table, the search is directed to it. Without one, the id stays -1 and
            // joinExistingRoom becomes false, so an existing room is no longer asked for.
            preferredRoomId = table ? table->getId() : -1;
            joinExistingRoom = joinExistingRoom && table;
        }
    }
    const auto room = roomManager->findFreeRoomAndAddPlayer(preferredRoomId, joinExistingRoom, client, friendClient,
                                                            *this, variation, *userServerHistory);
    // An existing table may have enough bots. Tournaments get theirs one by one, beginning with the friend.
    if (room && !friendClient && !room->isTournamentMode() && !room->keepBot(friendUserId) &&
        BotDetails::getIns().seatFriend(friendUserId)) {
        // In a full room one bot gives up its place to the friend. The room is checked again
        // afterwards, so nobody is added if it's still full.
        if (room->isFull(true, true, true))
            room->removeOneBotAndItsHand();
        if (!room->isFull(true, true, true))
            addBotFromRoster(*room);
        // The first keepBot call found no such bot, so it's repeated now that the friend may have
        // been added.
        room->keepBot(friendUserId);
    }
    if (room) {
        room->replaceLookalike(client->getFinalProfilePicIdToShow(), friendUserId);
        // The friend's own picture is compared too, but only if the friend is the first bot in the
        // list.
        if (!room->bots.empty() && room->bots.front()->userId == friendUserId)
            room->replaceLookalike(room->bots.front()->getProfilePicId(), friendUserId);
    }
    joiningClient = nullptr;
    return room;
}

// Every frame

void GameServer::periodicCheck() {
    ServerLog::log(LOGLEVEL::TRACE, "periodicCheck:: before pinging");
    // The time is read again after PingAll, so the interval counts from the end of the pinging.
    if (config.ping_enabled && tableMillis() - lastPingAllTime > config.ping_interval) {
        PingAll();
        lastPingAllTime = tableMillis();
    }
    ServerLog::log(LOGLEVEL::TRACE, "periodicCheck:: after pinging");
    UserConnectionStatusUpdater::getInstance().periodicCheck(clientTable->getClients(), *roomManager, config);
    if (config.room_switching_enabled) {
        // Users switch rooms before empty rooms are removed, so a room that loses its last user
        // here can go in the same pass.
        roomManager->checkAndSwitchUsers(*this);
        sendRoomSwitchMessages();
    }
    // Rooms are removed before the loop and not within it, where erasing one could invalidate the
    // iteration.
    roomManager->removeEmptyRooms();
    for (const auto& [id, room] : roomManager->getRooms())
        checkRoom(*room);
    lastPeriodicCheckTime = static_cast<double>(tableMillis());
}

// Collects the pictures of everyone at the table, so that the roster can take them into account
// when it picks a bot. Returns false and leaves the room unchanged if the roster has no bot to
// offer.
bool GameServer::addBotFromRoster(GameRoom& room) const {
    std::vector<int64_t> pictures;
    for (const auto& bot : room.bots)
        pictures.push_back(bot->getProfilePicId());
    for (const auto& [sid, client] : room.clients)
        pictures.push_back(client->getFinalProfilePicIdToShow());
    // The joining client may not be in room.clients yet, so their picture is added separately.
    if (joiningClient)
        pictures.push_back(joiningClient->getFinalProfilePicIdToShow());
    const int64_t botId = BotDetails::getIns().getRandomBotId(room.getBotIds(), config, pictures);
    if (botId == -1)
        return false;
    room.addBot(botId, "");
    return true;
}

void GameServer::checkRoom(GameRoom& room) {
    // At most one bot joins per call, so a table that needs several fills up over several checks.
    // The flags set here are handled further down in the same call.
    if (room.shouldAddBot() && addBotFromRoster(room)) {
        room.setGSBroadCastPending(true);
        room.setClListBroadcastPending(true);
    }
    ServerLog::log(LOGLEVEL::TRACE, "periodicCheck:: after shouldAddBot");
    if (room.getClListBroadcastPending())
        broadCastClientListInRoom(room);
    ServerLog::log(LOGLEVEL::TRACE, "periodicCheck:: after getClListBroadcastPending");
    if (room.getGSBroadCastPending()) {
        broadCastGameStateInRoom(room);
        room.setGSBroadCastPending(false);
    }
    ServerLog::log(LOGLEVEL::TRACE, "periodicCheck:: after getGSBroadCastPending");
    // The room's own check runs after the pending state was sent. If it reports a change, the
    // state is sent again, so clients can get two states in one pass.
    if (!room.isGameOver() && room.periodicCheck())
        broadCastGameStateInRoom(room);
    ServerLog::log(LOGLEVEL::TRACE, "periodicCheck:: after broadCastGameStateInRoom");
    // Send the notices after the table's state, which explains them.
    if (room.bankruptcyNoticePending)
        broadCastBankRutpcyNotice(room);
}

// Forgets the client and takes them out of their room. A null client becomes sid 0.
void GameServer::actionOnSocketClose(const std::shared_ptr<ClientInfo>& client) {
    const int64_t sid = client ? client->sid : 0;
    ServerLog::log(LOGLEVEL::INFO, "**********actionOnSocketClose************* SID = " + std::to_string(sid));
    // The record is fetched before it's removed from the table, because its roomId is still needed
    // to find the room.
    const auto record = clientTable->getClientOfId(sid);
    clientTable->removeClientInfo(sid);
    // Clients who never joined a room have a roomId below 1 and need no further work.
    if (record && record->roomId >= 1) {
        if (const auto room = roomManager->getRoomWithId(record->roomId))
            room->removeUserFromRoom(sid);
        roomManager->removeEmptyRooms();
    }
}

// Broadcasts

void GameServer::broadCastBufferInRoom(GameRoom& room, Bytes bytes) {
    ServerLog::log(LOGLEVEL::TRACE, "before sending broadCastBufferInRoom");
    sendToEachInRoom(room, [bytes](int64_t) { return bytes; });
    ServerLog::log(LOGLEVEL::TRACE, "GameServer::broadCastBufferInRoom end");
}

// Calls messageFor once for each recipient and sends the result before asking for the next one, so
// the callback may reuse its buffer.
void GameServer::sendToEachInRoom(GameRoom& room, const std::function<Bytes(int64_t sid)>& messageFor) {
    for (const std::vector<int64_t>* list :
         {&room.players, &room.waitingPlayers, &room.spectators, &room.bankruptPlayers, &room.kickedIdlePlayers}) {
        for (const int64_t sid : *list) {
            // The ids of players who were kicked stay in the list, so don't make messages for those who have left.
            if (clientTable->getClientOfId(sid))
                sendToClientId(sid, messageFor(sid));
        }
    }
    // Idle players are disconnected after this last message.
    for (const int64_t sid : room.kickedIdlePlayers)
        if (const auto client = clientTable->getClientOfId(sid))
            client->kickReason = EKickReason::IDLE;
}

// Returns an empty vector if the body is longer than maxBodyLength. A body of exactly that length
// is still sent.
std::vector<uint8_t> GameServer::makeMessageForRoom(const GameRoom& room, MsgType type, Bytes body) {
    if (body.size() > maxBodyLength) {
        ServerLog::log(LOGLEVEL::ERROR, "GameServer: a message of type " + std::to_string(static_cast<int>(type)) +
                                            " for room " + std::to_string(room.getId()) +
                                            " is too long and is not sent: " + std::to_string(body.size()) + " bytes");
        return {};
    }
    return makeMessage(type, body);
}

void GameServer::broadCastGameStateInRoom(GameRoom& room) {
    ServerLog::log(LOGLEVEL::TRACE, "periodicCheck::broadCastGameStateInRoom::start");
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    // The message is declared outside the lambda, so its bytes are still there when
    // sendToEachInRoom sends them.
    std::vector<uint8_t> message;
    // The state is built separately for each recipient, because getStateForClient makes it for one
    // sid.
    sendToEachInRoom(room, [&](int64_t sid) -> Bytes {
        builder.Clear();
        getStateForClient(*room.getCurrentGameState(), sid)->serializeToFlatBufferFinal(builder);
        message = makeMessageForRoom(room, MsgType::vadGameState, finishedBody(builder));
        return message;
    });
    ServerLog::log(LOGLEVEL::TRACE, "periodicCheck::broadCastGameStateInRoom::end");
}

// Kicked idle players receive this list but aren't named in it.
void GameServer::broadCastClientListInRoom(GameRoom& room) {
    VADClientListClass clients;
    const auto addAll = [&](const std::vector<int64_t>& list) {
        for (const int64_t sid : list)
            if (const auto client = clientTable->getClientOfId(sid))
                clients.addClient(client);
    };
    addAll(room.players);
    for (const auto& bot : room.bots)
        clients.addClient(describeBot(*bot));
    addAll(room.waitingPlayers);
    addAll(room.bankruptPlayers);
    addAll(room.spectators);

    // Participants at the table are first in the list. If it's too long for a message, the last ones are omitted.
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(clients.serializeToFlatBuffer(builder));
    // The size is known only after serializing, so the list is rebuilt after each removal. The
    // builder must be cleared first, because a finished one can't be written to again.
    while (finishedBody(builder).size() > maxBodyLength) {
        clients.removeLastClient();
        builder.Clear();
        builder.Finish(clients.serializeToFlatBuffer(builder));
    }
    ServerLog::log(LOGLEVEL::INFO, "periodicCheck::broadCastClientListInRoom::" + std::to_string(room.getId()));
    broadCastBufferInRoom(room, makeMessageForRoom(room, MsgType::vadClientList, finishedBody(builder)));
    room.setClListBroadcastPending(false);
}

// In a tournament, tells players their final place and prize. At other tables, tells the bankrupt
// that they're out of chips.
void GameServer::broadCastBankRutpcyNotice(GameRoom& room) {
    const std::vector<int64_t> bankrupt = room.bankruptPlayers;
    if (room.isTournamentMode()) {
        std::vector<int64_t> members = bankrupt;
        // Seated players are included because a place can become final while its owner still sits
        // at the table, as the winner does.
        members.insert(members.end(), room.players.begin(), room.players.end());
        std::erase_if(members, [&room](int64_t sid) { return !room.isPlaceFinal(sid); });
        // Report the places first. The server may run in the player's app, and they may quit once they see theirs.
        room.roomStats->onPlacesFinal(room, members);
        for (const int64_t sid : members) {
            const int32_t rank = room.getTournamentRoomRank(sid);
            sendRoomRankToClient(sid, rank, room.getPrizeAmount(sid), room.getRewardPoints(rank));
        }
    } else {
        // The notice is a header without a body, so the same bytes go to every bankrupt player.
        const vadClientToServerMsg notice{MsgType::vadBankruptcyNotice, 0};
        for (const int64_t sid : bankrupt)
            sendToClientId(sid, asBytes(notice));
    }
    // Clearing the flag last keeps checkRoom from repeating the notices on its next pass.
    room.bankruptcyNoticePending = false;
}

// Messages

void GameServer::onMessageFromClient(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<GameRoom>& room,
                                     const std::shared_ptr<EncryptedSocket>& socket, const vadClientToServerMsg& header,
                                     Bytes body) {
    if (header.type == MsgType::vadJoinRoomRequestReply) {
        joinRoom(client, readBody<FBSJoinRoomRequstReply>(body.data()));
    } else if (header.type == MsgType::vadUsersRoomStatsRequest) {
        const int64_t sid = readBody<FBSUsersRoomStatsRequest>(body.data()).sid();
        // A client may ask about any participant of the room. If there are no stats for that id,
        // no reply is sent.
        if (const auto stats = room->getUsersRoomStats(sid)) {
            // The copy is changed instead of the room's stats, which must keep the real score.
            UsersRoomStats told = *stats;
            // Hide the best hand of other players, since they may never have had to show it.
            if (sid != client->sid)
                told.bestHandScore = 0;
            flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
            told.serializeToFlatBufferFinal(builder);
            sendToClientId(client->sid, makeMessage(MsgType::vadUsersRoomStats, finishedBody(builder)));
        }
    } else {
        // Everything not handled above goes to the base server, so a new message type needs its
        // own branch before this one.
        BaseGameServer2::onMessageFromClient(client, room, socket, header, body);
    }
}

// Seats a client once. A second request, or one sent before the client was accepted, closes the
// connection, while a join mode of 0 is ignored.
void GameServer::joinRoom(const std::shared_ptr<ClientInfo>& client, const FBSJoinRoomRequstReply& request) {
    if (client->roomId >= 1) {
        ServerLog::log(LOGLEVEL::INFO, "Multiple vadJoinRoomRequestReply received from client. Closing it");
        client->markClosed(false);
        return;
    }
    if (!client->isAccepted) {
        ServerLog::log(LOGLEVEL::INFO, "vadJoinRoomRequestReply received before the client's info. Closing it");
        client->markClosed(false);
        return;
    }
    // Don't seat a client that has already disconnected.
    if (request.joinMode() == 0 || !client->socket->isConnected)
        return;
    ServerLog::log(LOGLEVEL::TRACE, "***Joining As ***");
    const auto room =
        findFreeRoomAndAddPlayer(request.preferredRoomId(), request.joinExistingRoom(), client, request.friendUserId(),
                                 static_cast<EGameVariation>(request.gameVariation()));
    if (room) {
        // A roomId of at least 1 marks the client as seated. It makes further join requests fail
        // and lets actionOnSocketClose find the room. If no room was found, it stays unset and the
        // client may ask again.
        client->roomId = room->getId();
        // The list goes out before the state, as in checkRoom, so clients learn who is at the
        // table before they see the hands.
        broadCastClientListInRoom(*room);
        broadCastGameStateInRoom(*room);
    }
}
