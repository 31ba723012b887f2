// Handles the messages that are the same in every game.

#include "Classes/cards/TableTime.h"
#include "Classes/server/BaseGameServer2.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/BannedUserDetails.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/ReportAbuseHistoryManager.h"
#include "Classes/server/RoomManager.h"
#include "Classes/server/ServerClientInfoManager.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/ServerUtils.h"
#include "Classes/server/SocketException.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "app_core/http/ServerLog.h"
#include "app_core/text/AbusiveWordList.h"
#include "app_core/text/UnicodeUtil.h"

#include <algorithm>
#include <array>

namespace {

// Longer names and picture ids are cut to this many bytes. Without a limit, a room's client list could become too long
// to send. Valid names are always shorter.
constexpr size_t maxTextLength = 200;
constexpr flatbuffers::uoffset_t maxLikes = 9;

// Cuts a text that is too long, but never within a UTF-8 character.
std::string cutText(std::string text) {
    if (text.size() > maxTextLength) {
        size_t length = maxTextLength;
        // text[length] is the first byte to be cut off. If it is a continuation byte, the cut
        // would split a character, so it moves back to that character's first byte, which is then
        // dropped as well. For example, a three-byte character at offsets 199 to 201 leaves 199
        // bytes.
        while (length > 0 && (static_cast<uint8_t>(text[length]) & 0xC0) == 0x80)
            --length;
        text.resize(length);
    }
    return text;
}

// Returns the name that the other players see.
std::string getNameToShow(const std::string& name) {
    return AbusiveWordList::getInstance()->checkStringContainsAbuse(name) ? "Player" : cutText(name);
}

bool wouldOverflow(int64_t balance, int64_t amount) {
    int64_t sum = 0;
    return __builtin_add_overflow(balance, amount, &sum);
}

} // namespace

void BaseGameServer2::onMessageFromClient(const std::shared_ptr<ClientInfo>& client,
                                          const std::shared_ptr<GameRoom>& room,
                                          const std::shared_ptr<EncryptedSocket>& socket,
                                          const vadClientToServerMsg& header, Bytes body) {
    // Many messages are forwarded to other clients unchanged. So first check that the sender named in the message is
    // really this client.
    switch (header.type) {
    case MsgType::vadPing:
        socket->lastPingTime = tableMillis();
        break;
    case MsgType::rfbclientidentity:
        handleClientInfo(client, readBody<FBSClientInfo>(body.data()));
        break;
    case MsgType::vadBuyInMoney:
        handleBuyIn(*client, *room, readBody<FBSBuyInMoney>(body.data()).amount());
        break;
    case MsgType::vadChatMessage:
        if (readBody<FBSChatMessage>(body.data()).fromSid() == client->sid)
            handleChat(*client, *room, header, body);
        break;
    case MsgType::vadInGameGift:
        // A gift is counted only after it has passed both checks. So a message in another player's
        // name doesn't use up this client's limit, and neither do gifts that are dropped while the
        // limit is exceeded.
        if (readBody<FBSInGameGift>(body.data()).senderSid() == client->sid &&
            !client->history.isFloodingInGameGiftMsgs(config.ingamegift_msg_rate_limit_duration,
                                                      config.ingamegift_msg_rate_limit)) {
            client->history.onInGameGiftMsg(config.ingamegift_msg_rate_limit_duration,
                                            config.ingamegift_msg_rate_limit);
            relayToRoom(*room, header, body);
        }
        break;
    case MsgType::vadChatEmoji: {
        const auto& emoji = readBody<FBSChatEmoji>(body.data());
        if (emoji.senderSid() == client->sid && !client->history.isFloodingChatMsgs()) {
            client->history.onchatMsg();
            // Emojis share their limit with chat texts, see handleChat(). A negative id is dropped
            // only after it was counted, so it uses up the limit too.
            if (emoji.emojiId() >= 0)
                relayToRoom(*room, header, body);
        }
        break;
    }
    case MsgType::vadLikeGame: {
        const auto& like = readBody<FBSLikeGameMessage>(body.data());
        if (like.senderSid() == client->sid && !client->history.isFloodingLikeMsgs()) {
            client->history.onLikeMsg();
            // The list is optional in the message, so it can be null.
            if (like.likedSids() && like.likedSids()->size() >= 1 && like.likedSids()->size() <= maxLikes)
                relayToRoom(*room, header, body);
        }
        break;
    }
    case MsgType::vadFriendRequest:
    case MsgType::vadFriendRequestAccept: {
        const auto& request = readBody<FBSFriendRequest>(body.data());
        // A request and its acceptance name the two players in the same roles, but travel in
        // opposite directions. If player 5 asks player 8, the request must come from 5 and goes to
        // 8. The acceptance still has 5 as the requester, but must come from 8 and goes to 5.
        const bool isRequest = header.type == MsgType::vadFriendRequest;
        const int64_t sender = isRequest ? request.requesterSid() : request.requesteeSid();
        const int64_t receiver = isRequest ? request.requesteeSid() : request.requesterSid();
        if (room && sender == client->sid && room->getClientOfId(sender) && room->getClientOfId(receiver))
            sendToClientId(receiver, makeMessage(header.type, body));
        break;
    }
    case MsgType::vadConnectionClose:
        socket->didCloseGracefully = true;
        break;
    case MsgType::vadReportAbuse:
        if (readBody<FBSReportAbuseMsg>(body.data()).fromSid() == client->sid)
            handleReportAbuse(*client, *room, header, body);
        break;
    default:
        ServerLog::log(LOGLEVEL::ERROR, "readThreadLoop*******************ERROR:got a default message*************");
        throw SocketException(socket);
    }
}

void BaseGameServer2::relayToRoom(GameRoom& room, const vadClientToServerMsg& header, Bytes body) {
    // Wraps the body unchanged in a new message. Of the client's own header, only the type is
    // passed on.
    broadCastBufferInRoom(room, makeMessage(header.type, body));
}

// Identification

void BaseGameServer2::handleClientInfo(const std::shared_ptr<ClientInfo>& client, const FBSClientInfo& table) {
    // The message is decoded into a record of its own, and only chosen fields are copied from it.
    // So a client can't set its sid, room or socket this way. The sid it sends only serves to find
    // its earlier seat.
    ClientInfo sent;
    sent.deserializeFromBuffer(table);
    // The name is stored as it was sent, since getRefusal() has to check the original. It gets its
    // displayed form further down.
    client->name = sent.name;
    client->nameV2 = getNameToShow(sent.nameV2);
    client->fbId = cutText(sent.fbId);
    // The user id and the seat's secret can't be changed once they are set.
    if (client->userId <= 0)
        client->userId = sent.userId;
    if (client->seatSecret == 0)
        client->seatSecret = sent.seatSecret;
    // Players report how many chips they bring. Once they are in a room, the server keeps count.
    const int64_t money = client->roomId == -1 ? sent.money : client->money;
    // The reported amount is stored just for getRefusal(). The balance that counts was saved in
    // the line above and is put back afterwards. For example, a client in a room with 500 chips
    // that reports 900 is checked with 900 and goes on with 500. Outside a room it would keep the
    // 900.
    client->money = sent.money;
    client->setProfilePicId(sent.profilePicId);
    client->setProfilePicIdV2(sent.profilePicIdV2);
    client->gameId = sent.gameId;
    client->level = sent.level;
    client->isVIP = sent.isVIP;
    client->appVersion = sent.appVersion;
    client->famePoints = sent.famePoints;
    client->ipAddress = client->socket->GetPeerName();

    const std::string refusal = getRefusal(*client, sent.isReconnecting);
    client->isAccepted = refusal.empty();
    if (!client->isAccepted) {
        client->refuse();
        ServerLog::log(LOGLEVEL::INFO, refusal);
    }
    // This has to happen before handleReconnection(), which compares the name with those in the
    // other clients' records. They hold the displayed form.
    client->name = getNameToShow(client->name);
    client->money = money;
    client->isHacker = BannedUserDetails::getIns().isHackerIsolated(client->userId) ||
                       ReportAbuseHistoryManager::getIns().shouldShadowBanUser(client->userId);

    // From here on, only the returned record may be used. After a reconnection it is the earlier
    // one, and the client's new record has been discarded.
    const auto current = handleReconnection(client, sent.isReconnecting, sent.sid);
    if (!current->socket->isConnected)
        return;
    ServerLog::log(LOGLEVEL::INFO, "client connected (after rfbclientidentity) " + std::to_string(current->sid));
    std::array<uint8_t, maxBodyLength> answer;
    const size_t length = current->serializeToBuffer(answer, true);
    if (length == 0) {
        current->markClosed(false);
        return;
    }
    sendToClientId(current->sid, makeMessage(MsgType::rfbclientidentity, {answer.data(), length}));
}

// The first reason found is returned, so the order decides only what gets logged. Apart from the
// check for chips, each check can be switched off in the configuration.
std::string BaseGameServer2::getRefusal(const ClientInfo& client, bool isReconnecting) const {
    const BannedUserDetails& banned = BannedUserDetails::getIns();
    const std::string user = std::to_string(client.userId) + ", name =" + client.name;
    // Players who reconnect may have all their chips in the pot.
    if (client.money <= 0 && !isReconnecting)
        return "**Disconnecting because of zero money=" + user;
    if (config.ban_by_user_id_enabled && client.userId >= 1 && banned.isUserBanned(client.userId))
        return "**Banned user disconnected before joining** userid=" + user;
    if (config.ban_by_ip_address && banned.isIpAddressBanned(client.ipAddress))
        return "**Banned ip address disconnected before joining** userid=" + user + ", ip=" + client.ipAddress;
    if (config.kick_by_malicious_name_enabled && !UnicodeUtil::utf8_isValidUserName(client.name))
        return "**Disconnecting: username malformed, userid=" + user + ", ip=" + client.ipAddress;
    if (config.kick_low_app_version_enabled && client.appVersion < config.min_app_version_to_kick)
        return "**Disconnecting: low appVersion=" + user + ", appVersion=" + std::to_string(client.appVersion);
    return "";
}

std::shared_ptr<ClientInfo> BaseGameServer2::handleReconnection(const std::shared_ptr<ClientInfo>& client,
                                                                bool isReconnecting, int64_t earlierSid) {
    // A secret of 0 means that there is none, so two clients without one are never matched by it.
    const auto hasSameSecret = [&](const auto& other) {
        return client->seatSecret != 0 && other->seatSecret == client->seatSecret;
    };
    // The player may have changed their name in the lobby, or may not be registered yet. The secret still proves who
    // they are.
    auto namesakes = getClients();
    // Keeps the clients with the same user id that also have the same name or secret. For user 7,
    // another client of user 7 with the same name stays in the list, but one with a different name
    // needs the same secret. With a user id of 0 or less, the name doesn't count at all.
    std::erase_if(namesakes, [&](const auto& other) {
        return other->userId != client->userId ||
               ((client->userId <= 0 || other->name != client->name) && !hasSameSecret(other));
    });
    // The network can hold this message back until the player has connected again. It must not affect the newer
    // connection.
    const auto isNewer = [&](const auto& other) { return other->socket->sid > client->socket->sid; };
    // This has to be found out before the next statement removes the newer clients from the list.
    const bool isOutdated =
        std::ranges::any_of(namesakes, [&](const auto& other) { return isNewer(other) && hasSameSecret(other); });
    // Also takes out the client itself, which would otherwise be closed as its own duplicate
    // below.
    std::erase_if(namesakes, [&](const auto& other) { return other == client || isNewer(other); });
    if (isReconnecting) {
        // The sid that the app sent picks the seat, but only among this player's earlier records.
        // Somebody else's sid finds nothing.
        const auto earlier = std::ranges::find(namesakes, earlierSid, &ClientInfo::sid);
        // Only the seat's secret proves who the player is, since everybody at the table knows their name and ids. Older
        // apps have no secret, so their seats aren't protected.
        const bool isHis =
            earlier != namesakes.end() && ((*earlier)->seatSecret == 0 || (*earlier)->seatSecret == client->seatSecret);
        if (isHis && ServerUtils::clientAllowedReconnect(client.get(), &config))
            return continueEarlierRecord(client, *earlier);
        ServerLog::log(LOGLEVEL::INFO, "Reconnection Attempt failed:userid=" + std::to_string(client->userId) +
                                           ",appversion=" + std::to_string(client->appVersion) +
                                           ", duplicatesize=" + std::to_string(namesakes.size()));
        // A failed reconnection isn't turned into a normal join. getRefusal() didn't look at the
        // client's chips, because it claimed to reconnect.
        client->refuse();
        return client;
    }
    if (isOutdated) {
        // Otherwise the player would meet themselves at the table.
        client->refuse();
        return client;
    }
    for (const auto& namesake : namesakes) {
        // Disconnect the player's earlier clients. If they are in a room, do so only if the new client knows the seat's
        // secret, since it could be an impostor.
        const bool isInRoom = roomManager->getRoomWithId(namesake->roomId) != nullptr;
        if (isInRoom && !hasSameSecret(namesake))
            continue;
        ServerLog::log(LOGLEVEL::INFO, "**Closed duplicate clients, name =" + namesake->name +
                                           ", userid=" + std::to_string(namesake->userId));
        namesake->markClosed(false);
        if (isInRoom) {
            // The player joins again. Free their seat now, so that they don't meet themselves at the table.
            destroyCLInfoOnReconn(*namesake);
            actionOnSocketClose(namesake);
        }
    }
    return client;
}

std::shared_ptr<ClientInfo> BaseGameServer2::continueEarlierRecord(const std::shared_ptr<ClientInfo>& client,
                                                                   const std::shared_ptr<ClientInfo>& earlier) {
    if (!client->socket->isConnected) {
        // The client was refused or has disconnected again. The seat remains reserved.
        return client;
    }
    // The old socket must be marked before the next line replaces it, because the record no longer
    // refers to it afterwards.
    earlier->socket->markToClose(false);
    earlier->socket = client->socket;
    // Only now may the client's own record be discarded, since the earlier one has taken over its
    // socket.
    destroyCLInfoOnReconn(*client);
    ServerLog::log(LOGLEVEL::INFO, "Client reconnected old-SID=" + std::to_string(earlier->sid) +
                                       ", new-sid=" + std::to_string(client->sid));
    // If the room no longer exists, there is no seat to return to.
    if (const auto room = roomManager->getRoomWithId(earlier->roomId)) {
        // The player may have missed who joined or left, and even that they ran out of chips.
        room->setClListBroadcastPending(true);
        room->setGSBroadCastPending(true);
        room->bankruptcyNoticePending = true;
    } else {
        earlier->refuse();
    }
    return earlier;
}

void BaseGameServer2::destroyCLInfoOnReconn(ClientInfo& client) {
    // The record gets a fresh socket before it is closed. In continueEarlierRecord() the real one
    // already belongs to the earlier record, and closing it here would cut off the player who has
    // just returned.
    client.socket = std::make_shared<EncryptedSocket>();
    client.markClosed(false);
}

// Chips and chat

void BaseGameServer2::handleBuyIn(const ClientInfo& client, GameRoom& room, int64_t amount) {
    // Both balances, the client's and the hand's, must be able to take the amount. The hand is
    // null if the player has none.
    const auto hand = room.getCurrentGameState()->getHandById(client.sid);
    const bool isImpossible =
        amount < 1 || wouldOverflow(client.money, amount) || (hand && wouldOverflow(hand->balance, amount));
    std::string reason = room.getBuyInMoneyRejectReason(client.sid, amount);
    // The room is asked even if the amount is impossible, so that the log can show its reason.
    // This text is used only when the room gave none, also for an amount below 1.
    if (isImpossible && reason.empty())
        reason = "balance_overflow";
    // Impossible amounts are blocked whatever the configuration says. What the room rejects is
    // blocked only if the safety option is on. With the option off, such a purchase is logged with
    // blocked=0 and goes through.
    const bool isBlocked = isImpossible || (!reason.empty() && config.vad_buyin_money_exploit_safety_enabled);
    if (!reason.empty()) {
        ServerLog::log(
            LOGLEVEL::ERROR,
            std::string("Suspicious vadBuyInMoney, blocked=") + (isBlocked ? "1" : "0") + ", reason=" + reason +
                ", sid=" + std::to_string(client.sid) + ", userId=" + std::to_string(client.userId) +
                ", amount=" + std::to_string(amount) + ", clientMoney=" + std::to_string(client.money) +
                ", roomId=" + std::to_string(room.getId()) + ", gameId=" + EGameId_toString(room.getGameId()) +
                ", gameVariation=" + EGameVariation_toString(room.getGameVariation()) + ", minBuyIn=" +
                std::to_string(room.getMinBuyIn()) + ", maxBuyIn=" + std::to_string(room.getMaxBuyIn()));
    }
    if (!isBlocked)
        room.onBuyInFromUser(client.sid, amount);
}

void BaseGameServer2::handleChat(ClientInfo& client, GameRoom& room, const vadClientToServerMsg& header, Bytes body) {
    if (client.history.isFloodingChatMsgs() || ReportAbuseHistoryManager::getIns().shouldBlockUsersChat(client.userId))
        return;
    // Counted before the text is looked at, so messages with a missing or abusive text use up the
    // limit as well.
    client.history.onchatMsg();
    const flatbuffers::String* text = readBody<FBSChatMessage>(body.data()).text();
    if (!text)
        return;
    if (AbusiveWordList::getInstance()->checkStringContainsAbuse(text->str())) {
        ServerLog::log(LOGLEVEL::INFO,
                       "Abusive word detected by : " + std::to_string(client.sid) + " ChatStr : " + text->str());
        return;
    }
    relayToRoom(room, header, body);
}

void BaseGameServer2::handleReportAbuse(ClientInfo& client, GameRoom& room, const vadClientToServerMsg& header,
                                        Bytes body) {
    if (client.history.isFloodingAbuseMsgs())
        return;
    client.history.onReportAbuseMsg();
    const auto& report = readBody<FBSReportAbuseMsg>(body.data());
    if (report.fromSid() < 1 || report.toSid() < 1 || report.fromUserId() < 1 || report.toUserId() < 1) {
        ServerLog::log(LOGLEVEL::INFO,
                       "vadReportAbuse ignored because of invalid ids, from_sid=" + std::to_string(report.fromSid()) +
                           ", to_sid=" + std::to_string(report.toSid()) + ", from_user_id=" +
                           std::to_string(report.fromUserId()) + ", to_user_id=" + std::to_string(report.toUserId()));
        return;
    }
    // onMessageFromClient() has compared only the sid. The history works with user ids, so the
    // reporter's user id must match too.
    if (report.fromUserId() != client.userId) {
        ServerLog::log(LOGLEVEL::INFO, "vadReportAbuse ignored because fromUserID mismatch, client_user_id=" +
                                           std::to_string(client.userId) +
                                           ", msg_from_user_id=" + std::to_string(report.fromUserId()) +
                                           ", to_user_id=" + std::to_string(report.toUserId()));
        return;
    }
    if (ReportAbuseHistoryManager::getIns().onReportAbuse(report.fromUserId(), report.toUserId(), -1))
        relayToRoom(room, header, body);
}
