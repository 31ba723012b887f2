#include "Classes/rewards/InGameGift.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/ConnectionCloseMessage.h"
#include "Classes/server/MessageBody.h"
#include "Classes/server/ServerConnection.h"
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

// Maximum number of players in a message about likes. A message with more is handled as if it named nobody.
constexpr size_t mostLikes = 9;
// Some servers send messages of this type, which has no name. They're ignored.
constexpr MsgType namelessMessage{20};
// Messages that only show something. See receive().
constexpr MsgType onlyShown[] = {MsgType::vadChatMessage, MsgType::vadChatEmoji,     MsgType::vadInGameGift,
                                 MsgType::vadLikeGame,    MsgType::vadFriendRequest, MsgType::vadFriendRequestAccept};
constexpr uint8_t errorDimmerOpacity = 220;
// The chat history stores two tags with each line, which nobody uses. Both get this value.
constexpr const char* chatTag = "34";

void showLoss(const std::string& title, const std::string& text, const std::string& note) {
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

void GameManager::OnServerResponse(MsgType type, Bytes body) {
    if (inbox.put(type, body))
        engine::onMainThread([self = shared_from_this()] { self->receiveAll(); });
}

void GameManager::receiveAll() {
    // Take one message at a time. If it makes the player leave the table, unregisterAllEvents handles the others.
    while (const auto next = inbox.takeNext())
        receive(*next);
    if (!catchUp.isInBackground() && !catchUp.isRunning() && !inbox.isInBurst())
        passOverLateStates();
}

void GameManager::receive(const MessageInbox::Message& message) {
    // While the player uses another app, messages that only show something wait, since nobody would see it. All others
    // are handled at once: the player's chips may depend on them, and the system may end the app at any moment.
    if (catchUp.isInBackground() && cardLayer && std::ranges::count(onlyShown, message.type) > 0)
        return catchUp.showWhenBack([this, message] { receive(message); });
    isHeldBack = message.isHeldBack;
    const uint8_t* body = message.body.data();
    switch (message.type) {
    case MsgType::rfbclientidentity:
        return onClientInfo(readBody<FBSClientInfo>(body));
    case MsgType::vadGameState:
        unansweredActions.clear();
        if (const auto state = deserializeGameStateFromServer(body))
            pushGameStateToQueue(state, message);
        return;
    case MsgType::vadClientList:
        return onClientList(readBody<FBSClientList>(body));
    case MsgType::vadBankruptcyNotice:
        // The server soon gives up the seat of a player without chips.
        isAway = true;
        if (gameHUDLayer)
            gameHUDLayer->onBankruptcyNotice();
        return;
    case MsgType::vadRoomRank:
        return onRoomRank(readBody<FBSRoomRank>(body));
    case MsgType::vadCouldNotConnect:
    case MsgType::vadDisconnected:
        return onConnectionLost(message.type);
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
    case MsgType::vadReportAbuse:
        // Only matters to the server, which sends it to everybody.
        return;
    default:
        if (message.type != namelessMessage)
            engine::log("GameManager: nothing handles messages of type %d", static_cast<int>(message.type));
    }
}

// The connection

void GameManager::onClientInfo(const FBSClientInfo& message) {
    engine::log(">>> received clientId from server");
    const auto answered = std::make_shared<ClientInfo>();
    answered->deserializeFromBuffer(message);
    clientInfo = answered;
    isNextStateBack = isReconnecting;
    isServerReady = true;
    // Repeat what may have been lost with the connection. If the server has received it, it ignores the copy, since the
    // turn is over.
    if (!isDetached)
        for (const auto& [type, body] : unansweredActions)
            sendNow(type, body);
}

void GameManager::onClientList(const FBSClientList& message) {
    const auto fresh = std::make_shared<VADClientListClass>();
    fresh->deserializeFromFlatBuffer(message);
    clientList = fresh;
    // The states and chats that wait in the background need the list as it was when they arrived.
    catchUp.showWhenBack([this, fresh] {
        clientList = fresh;
        if (connectionStatusLayer)
            connectionStatusLayer->ClientListFromServer(fresh);
        if (scoreBoardLayer)
            scoreBoardLayer->ClientListFromServer(fresh);
    });
}

void GameManager::onConnectionLost(MsgType type) {
    // After a tournament the server disconnects the player. That isn't an error, and they may still be looking at their
    // place.
    if (!showsConnectionLoss || ledger().isOver())
        return;
    // Change the scene later, since this function may have been called during a scene change.
    engine::onMainThread([self = shared_from_this(), type] { self->showConnectionLoss(type); });
}

void GameManager::showConnectionLoss(MsgType type) {
    // Players who have left the table don't need to know that its connection was lost. Only tell them if the app
    // couldn't connect at all.
    if (isDetached && type != MsgType::vadCouldNotConnect)
        return;
    std::string loss;
    if (!isDetached) {
        loss = InGameSettingsPopup::describeLoss();
        connectionStatusLayer->serverSocketTimeout();
        BaseSceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
    }
    // Servers disconnect idle players. For the server inside the app, that's the only reason to disconnect somebody.
    const bool wasIdle = context.connectionMode == EConnectionMode::OFFLINE || isAway;
    if (type == MsgType::vadConnectionClose)
        showLoss("Table closed", "The table was closed. You have your chips back.", loss);
    else if (type == MsgType::vadDisconnected && wasIdle)
        showLoss("Time's up!", "You didn't play in time, so you had to leave the table.",
                 loss.empty() ? "You have your remaining chips back." : loss);
    else
        showLoss("Connection Problem!", "Could not connect to the server.\n Please check your internet connection..",
                 loss);
}

void GameManager::onConnectionLostForNow() {
    if (isDetached || ledger().isOver())
        return;
    isServerReady = false;
    isReconnecting = true;
    // Ignore a line from before the outage, since the server has refused it. In the background, the server's copy may
    // be among the messages that wait to be shown.
    const std::optional<int64_t> chatTime = std::exchange(unansweredChatTime, std::nullopt);
    if (chatTime && !catchUp.isInBackground() &&
        static_cast<double>(engine::clock().awakeMicros() - *chatTime) <= connection->waits.silence * 1e6)
        tellThatChatIsLost();
    connectThread();
}

void GameManager::onServerEnds() {
    bookStatesUpTo(nullptr);
    ledger().takeBackStake();
    onConnectionLost(MsgType::vadConnectionClose);
}

void GameManager::onRoomRank(const FBSRoomRank& message) {
    // The server may report the player's place several times. Only the first report counts.
    if (message.sid() != clientInfo->sid || ledger().isOver())
        return;
    ledger().onRank(message.rank(), message.prizeAmount());
    Place place{.rank = message.rank(),
                .prize = message.prizeAmount(),
                .points = message.rewardPoints(),
                .resultPhase = turnClock.getPhase()};
    catchUp.showWhenBack([this, place]() mutable {
        place.resultNumber = states.getNewestNumber();
        placeToShow = place;
    });
}

// Chat, gifts and friends

void GameManager::onChatMessage(const FBSChatMessage& message) {
    if (message.fromSid() == clientInfo->sid)
        unansweredChatTime.reset();
    if (!cardLayer || isReported(*clientList, message.fromSid()))
        return;
    const std::string text = Utils::toSingleLine(flatbuffers::GetString(message.text()));
    if (AppSettings::getInstance().isSafeChatOn() && SafeChatList::getInstance()->findPhrase(text).empty())
        return;
    ChatListPopup::addChatHistory(clientList->getNameForClientId(message.fromSid()), chatTag, chatTag, text);
    if (!AppSettings::getInstance().isChatOn())
        return;
    cardLayer->onChatMessageFromServer(text, message.fromSid());
    ChatSuggestionSignalManager::onChatMessageFromServer(text, message.fromSid(), message.suggestedChatId());
}

void GameManager::onChatEmoji(const FBSChatEmoji& message) {
    if (message.senderSid() == clientInfo->sid)
        unansweredChatTime.reset();
    if (!cardLayer || !AppSettings::getInstance().isEmojisOn() || isReported(*clientList, message.senderSid()))
        return;
    // Despite its name, targetSid contains the id of the suggestion.
    cardLayer->onChatEmojiFromServer(message.emojiId(), message.senderSid(), message.targetSid());
    ChatSuggestionSignalManager::onChatEmojiFromServer(message.emojiId(), message.senderSid(), message.targetSid());
}

void GameManager::onInGameGift(const FBSInGameGift& message) {
    if (!cardLayer || !AppSettings::getInstance().isEmojisOn() || isReported(*clientList, message.senderSid()))
        return;
    const auto gift = InGameGift::getGift(static_cast<int>(message.giftId()));
    // Ignore the player's own gift, which was already shown when they sent it.
    if (gift && message.senderSid() != clientInfo->sid)
        cardLayer->onInGameGiftFromServer(gift, message.senderSid(), message.receiverSid());
}

void GameManager::onUsersRoomStats(const FBSUsersRoomStats& message) {
    if (!cardLayer)
        return;
    const auto stats = std::make_shared<UsersRoomStats>(-1, -1, false, -1);
    stats->deserializeFromFlatBuffer(message);
    cardLayer->onUsersRoomStats(stats);
}

void GameManager::onLikes(const FBSLikeGameMessage& message) {
    if (!cardLayer || isReported(*clientList, message.senderSid()))
        return;
    std::vector<int64_t> liked;
    if (const auto* sent = message.likedSids(); sent && sent->size() <= mostLikes)
        liked.assign(sent->begin(), sent->end());
    cardLayer->onGameLikeMessageFromServer(message.senderSid(), liked);
    std::vector<int64_t> userIds;
    for (const int64_t id : liked)
        if (const auto client = clientList->getClient(id); client && client->userId > 0)
            userIds.push_back(client->userId);
    ClientSocialDataManager::getInstance().incrementGameLikesInSocialStats(userIds);
}

void GameManager::onFriendRequest(const FBSFriendRequest& message) {
    const auto sender = clientList->getClient(message.requesterSid());
    if (isDetached || !sender || message.requesteeSid() != clientInfo->sid || isReported(*clientList, sender->sid))
        return;
    catchUp.afterCatchUp([this, sender] { tellAboutFriendRequest(sender); });
}

void GameManager::tellAboutFriendRequest(const ClientPtr& sender) {
    ClientSocialDataManager& friends = ClientSocialDataManager::getInstance();
    friends.friendRequestListState.markInvalid();
    const auto notify = [self = shared_from_this(), sender] {
        if (self->commonHUDLayer)
            self->commonHUDLayer->onFriendRequestNotification(sender);
    };
    if (!friends.isFriendRequestAlreadySentToUser(sender->userId))
        return notify();
    // The player has sent this user a request, too. Two such requests make them friends, unless the player's was
    // answered before.
    friends.fetchFriendsAndRequests([self = shared_from_this(), sender, notify] {
        if (self->isDetached)
            return;
        if (!ClientSocialDataManager::getInstance().isFriendWithUserId(sender->userId))
            return notify();
        self->sendFriendRequestAcceptNotification(sender->userId);
        if (self->commonHUDLayer)
            self->commonHUDLayer->onFriendRequestAcceptNotification();
    });
}

void GameManager::onFriendRequestAccepted(const FBSFriendRequest& message) {
    if (message.requesterSid() != clientInfo->sid && message.requesteeSid() != clientInfo->sid)
        return;
    catchUp.afterCatchUp([this] {
        ClientSocialDataManager::getInstance().fetchFriendsAndRequests({});
        if (commonHUDLayer)
            commonHUDLayer->onFriendRequestAcceptNotification();
    });
}
