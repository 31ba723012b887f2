#include "Classes/rewards/InGameGift.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/ConnectionCloseMessage.h"
#include "Classes/server/MessageBody.h"
#include "Classes/server/UsersRoomStats.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/ReportAbuseData.h"
#include "Classes/social/SafeChatList.h"
#include "Classes/table/CardLayer.h"
#include "Classes/table/ChatListPopup.h"
#include "Classes/table/ChatSuggestionSignalManager.h"
#include "Classes/table/CommonHUDLayer.h"
#include "Classes/table/ConnectionStatusLayer.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/InGameSettingsPopup.h"
#include "Classes/table/ScoreBoardLayer.h"
#include "Classes/table/TableLedger.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupIDConverter.h"
#include "app_core/ui_core/SceneEnum.h"
#include "engine/core/Core.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

// A longer list of liked players counts as empty.
constexpr size_t mostLikes = 9;
constexpr uint8_t errorDimmerOpacity = 220;
// Stands in both tags of a chat line; nobody reads them.
constexpr const char* chatTag = "34";

std::string textOf(const flatbuffers::String* text) {
    return text ? text->str() : std::string();
}

void tellConnectionLoss(const std::string& title, const std::string& text, const std::string& note = "") {
    if (const auto popup = zvui::GenericTwoButtonPopupV2::show({.title = title, .text = text, .note = note}))
        popup->setBGLayerOpacity(errorDimmerOpacity);
    if (PopupIDConverter* names = PopupIDConverter::getInstance())
        SignalManager::analytics_logPopupOpen(names->convertToString(PopupIDs::CONNECTION_ERROR_POPUP_ROOM), "");
}

bool isReported(const VADClientListClass& list, int64_t clientId) {
    const auto client = list.getClient(clientId);
    return ReportAbuseData::getInstance().isAlreadyReportedByMe(client ? client->userId : -1);
}

} // namespace

void GameManager::OnServerResponse(MsgType type, const uint8_t* body) {
    std::lock_guard oneAtATime(messageMutex);
    switch (type) {
    case MsgType::rfbclientidentity:
        return onClientInfo(body);
    case MsgType::vadGameState:
        if (auto state = deserializeGameStateFromServer(body))
            pushGameStateToQueue(std::move(state));
        return;
    case MsgType::vadClientList:
        return onClientList(body);
    case MsgType::vadBankruptcyNotice:
        return post([](GameManager& table) {
            if (table.gameHUDLayer)
                table.gameHUDLayer->onBankruptcyNotice();
        });
    case MsgType::vadRoomRank:
        return onRoomRank(readBody<FBSRoomRank>(body));
    case MsgType::vadCouldNotConnect:
    case MsgType::vadDisconnected:
        return onConnectionLost(type);
    case MsgType::vadDisconnectedRetrying:
        return onConnectionLostForNow();
    case MsgType::vadConnectionClose:
        if (readBody<FBSConnectionCloseMessage>(body).reason() ==
            static_cast<int32_t>(EConnectionCloseReason::SERVER_ENDS))
            onServerEnds();
        return;
    case MsgType::vadChatMessage:
        return onChatMessage(readBody<FBSChatMessage>(body));
    case MsgType::vadChatEmoji:
        return onChatEmoji(readBody<FBSChatEmoji>(body));
    case MsgType::vadInGameGift:
        return onInGameGift(readBody<FBSInGameGift>(body));
    case MsgType::vadUsersRoomStats:
        return onUsersRoomStats(readBody<FBSUsersRoomStats>(body));
    case MsgType::vadLikeGame:
        return onLikes(readBody<FBSLikeGameMessage>(body));
    case MsgType::vadFriendRequest:
        return onFriendRequest(readBody<FBSFriendRequest>(body));
    case MsgType::vadFriendRequestAccept:
        return onFriendRequestAccepted(readBody<FBSFriendRequest>(body));
    default:
        return;
    }
}

void GameManager::post(std::function<void(GameManager&)> task) {
    engine::onMainThread([self = shared_from_this(), task = std::move(task)] {
        if (!self->isDetached)
            task(*self);
    });
}

// The connection

void GameManager::onClientInfo(const uint8_t* body) {
    engine::log(">>> received clientId from server");
    const auto answered = std::make_shared<ClientInfo>();
    answered->deserializeFromBuffer(readBody<FBSClientInfo>(body));
    {
        std::lock_guard lock(recordMutex);
        clientInfo = answered;
    }
    post([](GameManager& table) {
        if (table.commonHUDLayer)
            table.commonHUDLayer->hideReconnectingSign();
    });
    isBack = isReconnecting.load();
    {
        std::lock_guard lock(queueMutex);
        isNextStateBack = isReconnecting;
    }
    isServerReady = true;
}

void GameManager::onClientList(const uint8_t* body) {
    const auto fresh = std::make_shared<VADClientListClass>();
    fresh->deserializeFromFlatBuffer(readBody<FBSClientList>(body));
    {
        std::lock_guard lock(recordMutex);
        clientList = fresh;
    }
    post([fresh](GameManager& table) {
        if (table.connectionStatusLayer)
            table.connectionStatusLayer->ClientListFromServer(fresh);
        if (table.scoreBoardLayer)
            table.scoreBoardLayer->ClientListFromServer(fresh);
    });
}

void GameManager::onConnectionLost(MsgType type) {
    if (!tellsConnectionLoss || isOver)
        return;
    engine::onMainThread([self = shared_from_this(), type] {
        const bool hasLeft = self->isDetached;
        const std::string loss = hasLeft ? "" : InGameSettingsPopup::describeLoss();
        if (!hasLeft) {
            self->connectionStatusLayer->serverSocketTimeout();
            BaseSceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        }
        // A server lets go of who is idle. Everybody else has lost the server, and who could not even connect hears of
        // it wherever he is by now.
        const bool wasIdle = self->context.connectionMode == EConnectionMode::OFFLINE || self->isAway;
        if (type == MsgType::vadDisconnected && wasIdle && !hasLeft)
            tellConnectionLoss("Time's up!", "You were away too long.", loss);
        else if (type == MsgType::vadCouldNotConnect || !hasLeft)
            tellConnectionLoss("Connection Problem!",
                               "Could not connect to the server.\n Please check your internet connection..", loss);
    });
}

void GameManager::onConnectionLostForNow() {
    if (isOver)
        return;
    isServerReady = false;
    isReconnecting = true;
    post([](GameManager& table) {
        if (table.commonHUDLayer)
            table.commonHUDLayer->showReconnectingSign();
    });
    // At once, not by way of the main thread: that one sleeps while the app lies in the background, and the server
    // keeps the seat for a short time only.
    connectThread();
}

void GameManager::onServerEnds() {
    post([](GameManager& table) {
        table.bookStatesUpTo(nullptr);
        table.bookPlace();
        table.ledger().takeBackStake();
    });
    // Not for being idle.
    isAway = false;
    onConnectionLost(MsgType::vadDisconnected);
}

void GameManager::onRoomRank(const FBSRoomRank& message) {
    if (message.sid() != getClientInfo()->sid)
        return;
    isOver = true;
    {
        std::lock_guard lock(queueMutex);
        // The server repeats itself; the first one counts.
        if (!arrivedPlace)
            arrivedPlace = {.rank = message.rank(),
                            .prize = message.prizeAmount(),
                            .points = message.rewardPoints(),
                            .resultPhase = lastTurn.phase,
                            .resultNumber = receivedStateCount};
    }
    post([](GameManager& table) { table.bookPlace(); });
}

// What players say and give to each other

void GameManager::onChatMessage(const FBSChatMessage& message) {
    post([list = getClientList(), text = Utils::toSingleLine(textOf(message.text())), sender = message.fromSid(),
          suggestion = message.suggestedChatId()](GameManager& table) {
        if (!table.cardLayer || isReported(*list, sender))
            return;
        if (AppSettings::getInstance().isSafeChatOn() && !SafeChatList::getInstance()->isStringFromSafeChatList(text))
            return;
        table.handleChatTextMessages(list->getNameForClientId(sender), text, sender, suggestion);
    });
}

void GameManager::handleChatTextMessages(const std::string& sender, const std::string& text, int64_t senderId,
                                         int64_t suggestionId) {
    ChatListPopup::addChatHistory(sender, chatTag, chatTag, text);
    if (!AppSettings::getInstance().isChatOn())
        return;
    cardLayer->onChatMessageFromServer(text, senderId);
    ChatSuggestionSignalManager::onChatMessageFromServer(text, senderId, suggestionId);
}

void GameManager::onChatEmoji(const FBSChatEmoji& message) {
    // The last field carries the suggestion.
    post([list = getClientList(), emoji = message.emojiId(), sender = message.senderSid(),
          suggestion = message.targetSid()](GameManager& table) {
        if (!table.cardLayer || !AppSettings::getInstance().isEmojisOn() || isReported(*list, sender))
            return;
        table.cardLayer->onChatEmojiFromServer(emoji, sender, suggestion);
        ChatSuggestionSignalManager::onChatEmojiFromServer(emoji, sender, suggestion);
    });
}

void GameManager::onInGameGift(const FBSInGameGift& message) {
    post([list = getClientList(), sender = message.senderSid(), receiver = message.receiverSid(),
          id = static_cast<int>(message.giftId())](GameManager& table) {
        if (!table.cardLayer || !AppSettings::getInstance().isEmojisOn() || isReported(*list, sender))
            return;
        const auto gift = InGameGift::getGift(id);
        // The player's own gift showed when he sent it.
        if (gift && sender != table.getClientInfo()->sid)
            table.cardLayer->onInGameGiftFromServer(gift, sender, receiver);
    });
}

void GameManager::onUsersRoomStats(const FBSUsersRoomStats& message) {
    const auto stats = std::make_shared<UsersRoomStats>(-1, -1, false, -1);
    stats->deserializeFromFlatBuffer(message);
    post([stats](GameManager& table) {
        if (table.cardLayer)
            table.cardLayer->onUsersRoomStats(stats);
    });
}

void GameManager::onLikes(const FBSLikeGameMessage& message) {
    std::vector<int64_t> liked;
    if (const auto* sent = message.likedSids(); sent && sent->size() <= mostLikes)
        liked.assign(sent->begin(), sent->end());
    post([list = getClientList(), sender = message.senderSid(), liked](GameManager& table) {
        if (!table.cardLayer || isReported(*list, sender))
            return;
        table.cardLayer->onGameLikeMessageFromServer(sender, liked);
        std::vector<int64_t> userIds;
        for (const int64_t id : liked)
            if (const auto client = list->getClient(id); client && client->userId > 0)
                userIds.push_back(client->userId);
        ClientSocialDataManager::getInstance().incrementGameLikesInSocialStats(userIds);
    });
}

void GameManager::onFriendRequest(const FBSFriendRequest& message) {
    post([list = getClientList(), requester = message.requesterSid(),
          requestee = message.requesteeSid()](GameManager& table) {
        const auto sender = list->getClient(requester);
        if (!sender || requestee != table.getClientInfo()->sid || isReported(*list, requester))
            return;
        ClientSocialDataManager& friends = ClientSocialDataManager::getInstance();
        friends.friendRequestListState.markInvalid();
        const auto tell = [self = table.shared_from_this(), sender] {
            if (self->commonHUDLayer)
                self->commonHUDLayer->onFriendRequestNotification(sender);
        };
        if (!friends.isFriendRequestAlreadySentToUser(sender->userId))
            return tell();
        // Two who ask each other are friends, unless the first request had its answer before.
        friends.fetchFriendsAndRequests([self = table.shared_from_this(), sender, tell] {
            if (self->isDetached)
                return;
            if (!ClientSocialDataManager::getInstance().isFriendWithUserId(sender->userId))
                return tell();
            self->sendFriendRequestAcceptNotification(sender->userId);
            if (self->commonHUDLayer)
                self->commonHUDLayer->onFriendRequestAcceptNotification();
        });
    });
}

void GameManager::onFriendRequestAccepted(const FBSFriendRequest& message) {
    post([requester = message.requesterSid(), requestee = message.requesteeSid()](GameManager& table) {
        const int64_t own = table.getClientInfo()->sid;
        if (requester != own && requestee != own)
            return;
        ClientSocialDataManager::getInstance().fetchFriendsAndRequests({});
        if (table.commonHUDLayer)
            table.commonHUDLayer->onFriendRequestAcceptNotification();
    });
}
