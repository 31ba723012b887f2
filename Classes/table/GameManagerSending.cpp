#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rewards/InGameGift.h"
#include "Classes/rooms/CardMoveAction.h"
#include "Classes/server/ChatMessage.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/MessageBody.h"
#include "Classes/server/ServerConnection.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "Classes/table/CardLayer.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/TableLedger.h"
#include "engine/core/Core.h"
#include "zvui/ToastUtils.h"

namespace {

// Asks the server for a seat as soon as one is free.
constexpr uint8_t joinMode = 2;

// The server ignores an action if the player hadn't seen the turn for which it would count.
int64_t getNewestTurn(const GameManager::StatePtr& shown) {
    return shown ? shown->getNewestTurnStart() : 0;
}

} // namespace

bool GameManager::send(MsgType type, flatbuffers::FlatBufferBuilder& builder) {
    // Send nothing while the table catches up, since it then shows states that are no longer current.
    return isServerReady && !catchUp.isRunning() && sendNow(type, builder);
}

bool GameManager::sendNow(MsgType type, flatbuffers::FlatBufferBuilder& builder) const {
    return sendNow(type, finishedBody(builder));
}

bool GameManager::sendNow(MsgType type, Bytes body) const {
    if (body.size() > maxBodyLength) {
        // Don't send it: the server would close the connection, and the player would lose their seat.
        engine::log("GameManager: a message of type %d is too long and is not sent: %zu bytes", static_cast<int>(type),
                    body.size());
        return false;
    }
    const vadClientToServerMsg header{type, static_cast<uint16_t>(body.size())};
    return connection && connection->sendBufferMuliple({asBytes(header), body});
}

void GameManager::requestClientInfo(const ClientInfo& client) const {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(client.serializeToFlatBuffer(builder, true));
    sendNow(MsgType::rfbclientidentity, builder);
}

void GameManager::requestJoinRoom() const {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(CreateFBSJoinRoomRequstReply(builder, context.preferredRoomId, joinMode, true, true, false,
                                                context.friendUserIdToJoin,
                                                static_cast<int32_t>(context.gameVariation)));
    sendNow(MsgType::vadJoinRoomRequestReply, builder);
}

void GameManager::sendAction(MsgType type, flatbuffers::FlatBufferBuilder& builder) {
    send(type, builder);
    // Keep the message even if that failed. The table may not have noticed yet that the connection is lost.
    if (!isServerReady || catchUp.isRunning() || getNewestTurn(currentGameState) == 0)
        return;
    const Bytes body = finishedBody(builder);
    unansweredActions.emplace_back(type, std::vector(body.begin(), body.end()));
}

void GameManager::SendBetActionToServer(int64_t amount, ActionType action) {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(
        CreateFBSBetAction(builder, static_cast<int16_t>(action), 0, amount, getNewestTurn(currentGameState)));
    sendAction(MsgType::vadBetAction, builder);
}

void GameManager::sendForwardBetActionToServer(ActionType action, int64_t amount, int boardCardCount, bool selected) {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(CreateFBSForwardBetAction(builder, static_cast<int16_t>(action),
                                             static_cast<int16_t>(boardCardCount), amount, selected,
                                             getNewestTurn(currentGameState)));
    send(MsgType::vadForwardBetAction, builder);
}

bool GameManager::sendBuyInMessage(int64_t amount) {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(CreateFBSBuyInMoney(builder, amount));
    if (!send(MsgType::vadBuyInMoney, builder))
        return false;
    ledger().onBuyIn(amount);
    return true;
}

void GameManager::sendChatMsg(const std::string& text, int64_t receiver, int64_t suggestionId) {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    ChatMessage::create(text, clientInfo->sid, receiver, suggestionId)->serializeToFlatBuffer(builder);
    sendChat(MsgType::vadChatMessage, builder);
}

void GameManager::sendChatEmojiMsg(int64_t emojiId, int64_t suggestionId) {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(CreateFBSChatEmoji(builder, clientInfo->sid, emojiId, suggestionId));
    sendChat(MsgType::vadChatEmoji, builder);
}

void GameManager::sendChat(MsgType type, flatbuffers::FlatBufferBuilder& builder) {
    if (send(type, builder))
        unansweredChatTime = engine::clock().awakeMicros();
    else
        tellThatChatIsLost();
}

void GameManager::tellThatChatIsLost() {
    zvui::ToastUtils::show("Please connect to the internet and try again!");
}

void GameManager::sendCardMoveAction(const CardMoveAction& move) {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    move.serializeToFlatBuffer(builder);
    sendAction(MsgType::vadCardMoveAction, builder);
}

void GameManager::sendGameLikeMsg(const std::vector<int64_t>& clientIds) {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    const auto liked = builder.CreateVector(clientIds);
    builder.Finish(CreateFBSLikeGameMessage(builder, clientInfo->sid, liked));
    send(MsgType::vadLikeGame, builder);
}

void GameManager::sendUsersRoomStatsRequest(int64_t clientId) {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(CreateFBSUsersRoomStatsRequest(builder, clientId));
    send(MsgType::vadUsersRoomStatsRequest, builder);
}

void GameManager::sendFriendRequestNotification(int64_t userId) {
    const auto requestee = clientList->getClientForUserId(userId);
    if (!requestee)
        return;
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(CreateFBSFriendRequest(builder, clientInfo->sid, requestee->sid));
    send(MsgType::vadFriendRequest, builder);
}

void GameManager::sendFriendRequestAcceptNotification(int64_t userId) {
    const auto requester = clientList->getClientForUserId(userId);
    if (!requester)
        return;
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(CreateFBSFriendRequest(builder, requester->sid, clientInfo->sid));
    send(MsgType::vadFriendRequestAccept, builder);
}

void GameManager::sendReportAbuseMsg(int64_t clientId, int64_t) {
    const auto reported = clientList->getClient(clientId);
    if (!reported)
        return;
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(
        CreateFBSReportAbuseMsg(builder, clientInfo->sid, reported->sid, clientInfo->userId, reported->userId));
    send(MsgType::vadReportAbuse, builder);
}

bool GameManager::sendInGameGift(const std::shared_ptr<InGameGift>& gift, int64_t targetClientId) {
    if (!isServerReady || !cardLayer || !gift)
        return false;
    const int64_t ownId = clientInfo->sid;
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(CreateFBSInGameGift(builder, ownId, targetClientId, gift->id));
    if (!send(MsgType::vadInGameGift, builder)) {
        isServerReady = false;
        return false;
    }
    // Show it now, since the copy that the server sends back is ignored.
    cardLayer->onInGameGiftFromServer(gift, ownId, targetClientId);
    return true;
}
