#include "Classes/table/GameManager.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/GameThreads.h"
#include "Classes/server/ServerConnection.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/table/BaseHUDLayer.h"
#include "Classes/table/CardLayer.h"
#include "Classes/table/CommonHUDLayer.h"
#include "Classes/table/ConnectionStatusLayer.h"
#include "Classes/table/ScoreBoardLayer.h"
#include "Classes/table/TableLedger.h"
#include "app_core/account/IFacebookHelper.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Scheduler.h"
#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/device/Device.h"

namespace {

// More waiting states than this are not shown one by one.
constexpr size_t mostWaitingStates = 4;

// Seconds after which the player hears his place in any case: no further state may come.
constexpr float longestWaitForPlace = 6;

// The picture for those who don't know the newer number.
constexpr int64_t oldProfilePicId = 3;

// Servers may send it. It has no name, and says nothing to a player.
constexpr MsgType namelessMessage{20};

constexpr MsgType handledMessages[] = {
    MsgType::vadCouldNotConnect, MsgType::vadDisconnected,        MsgType::vadDisconnectedRetrying,
    MsgType::rfbclientidentity,  MsgType::vadGameState,           namelessMessage,
    MsgType::vadClientList,      MsgType::vadChatMessage,         MsgType::vadInGameGift,
    MsgType::vadUsersRoomStats,  MsgType::vadBankruptcyNotice,    MsgType::vadLikeGame,
    MsgType::vadFriendRequest,   MsgType::vadFriendRequestAccept, MsgType::vadRoomRank,
    MsgType::vadReportAbuse,     MsgType::vadChatEmoji,           MsgType::vadConnectionClose,
};

} // namespace

GameManager::GameManager(EGameId game, CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                         ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD)
    : gameId(game), cardLayer(cards), connectionStatusLayer(connectionStatus), scoreBoardLayer(scoreBoard),
      commonHUDLayer(commonHUD), gameHUDLayer(gameHUD), tellsConnectionLoss(connectionStatus != nullptr),
      clientList(std::make_shared<VADClientListClass>()) {
    init();
}

GameManager::~GameManager() = default;

void GameManager::init() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const auto player = ClientInfo::createNew(nullptr);
    if (UserDetailManager* details = UserDetailManager::inst()) {
        player->fbId = details->getFacebookIdForProfilePic();
        player->name = details->getName();
    }
    player->userId = UserDetailManager::localUserId();
    player->appVersion = Utils::appVersionToInt(engine::appVersion());
    player->gameId = gameId;
    player->money = wallet.getInGameCurrency(ECurrency::COIN);
    if (const auto level = wallet.getUserLevel(ECurrency::XP))
        player->level = level->levelId;
    player->isVIP = preferences.getBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, false);
    player->setProfilePicId(oldProfilePicId);
    player->setProfilePicIdV2(preferences.getIntegerForKey(GameUserPreferencesKeys::KEY_PROFILE_PIC_ID, -1));
    player->famePoints = wallet.getUserBalance(ECurrency::FAMEPOINTS);
    player->seatSecret = int64_t{engine::random31()} << 31 | engine::random31();
    clientInfo = player;

    // An answer may have led him here when he had left the app already.
    isInBackground = isAway = engine::isLoopStopped();
    backgroundConnection = SignalManager::applicationDidEnterBackground.connect([this] {
        isInBackground = true;
        isAway = true;
        bookAll();
    });
    engine::scheduler().add(this, [this](float dt) { update(dt); });
}

// Connecting

TableLedger& GameManager::ledger() {
    if (!tableLedger)
        tableLedger = createLedger();
    return *tableLedger;
}

std::unique_ptr<TableLedger> GameManager::createLedger() const {
    return std::make_unique<TableLedger>(describeVisit());
}

TableVisit GameManager::describeVisit() const {
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    return {.game = gameId,
            .potGame = getGameId(),
            .variation = scenes.getCurrentGameVariation(),
            .mode = scenes.getCurrentConnectionMode(),
            .buyIn = scenes.getBuyInAmount()};
}

void GameManager::triggerConnectionAsync() {
    takeConnectionSettings();
    connectThread();
}

void GameManager::takeConnectionSettings() {
    // It keeps what the player has sat down to, which the scene manager forgets when he leaves.
    ledger();
    // The threads must not read the scene manager and the configuration: this is the last moment for both.
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    context.connectionMode = scenes.getCurrentConnectionMode();
    context.gameVariation = scenes.getCurrentGameVariation();
    context.preferredRoomId = scenes.getPreferredRoomId();
    context.friendUserIdToJoin = scenes.getFriendUserIdToJoin();
    setConnection(std::make_shared<ServerConnection>(gameId, context.gameVariation, context.connectionMode,
                                                     scenes.getCustomTCPServerIP(),
                                                     static_cast<int>(scenes.getCustomTCPServerPort())));
}

void GameManager::connectThread() {
    if (!GameThreads::start(this, [self = shared_from_this()] { self->triggerConnectionSync(); }))
        engine::log("GameManager.cpp/triggerConnection : couldn't create thread");
}

void GameManager::triggerConnectionSync() {
    std::lock_guard oneAtATime(connectMutex);
    if (isDetached)
        return;
    const bool returning = isReconnecting;
    auto current = getConnection();
    if (returning) {
        current->unregisterAllOnServerResponse();
        current = std::make_shared<ServerConnection>(*current);
        setConnection(current);
    }
    for (const MsgType type : handledMessages)
        current->registerForOnServerResponse(type, this);

    // Who leaves now either finds this connection and closes it, or is noticed here.
    const auto leftMeanwhile = [&] {
        if (!isDetached)
            return false;
        current->unregisterAllOnServerResponse();
        current->closeConnectionUserTriggerred();
        return true;
    };
    if (leftMeanwhile())
        return;
    current->connectAndShakeHands(returning);
    if (leftMeanwhile() || current->state() != EServerConnectionState::CONNECTED)
        return;

    // The server knows a returning player by the record that it gave him, and keeps his seat.
    ClientInfo player = *getClientInfo();
    player.isReconnecting = returning;
    sendClientInfo(*current, player);
    if (!returning)
        requestJoinRoom(*current);
}

void GameManager::unregisterAllEvents() {
    isDetached = true;
    if (const auto current = getConnection())
        current->unregisterAllOnServerResponse();
    bookAll();
    ledger().leave();
    cardLayer = nullptr;
    connectionStatusLayer = nullptr;
    scoreBoardLayer = nullptr;
    commonHUDLayer = nullptr;
    gameHUDLayer = nullptr;
    backgroundConnection.disconnect();
    engine::scheduler().remove(this);
}

void GameManager::closeConnectionUserTriggerred() {
    if (const auto current = getConnection())
        current->closeConnectionUserTriggerred();
}

void GameManager::applicationWillEnterForeground() {
    isInBackground = false;
    if (!isDetached && cardLayer)
        cardLayer->triggerInstantCardMove();
}

void GameManager::downloadFBPicsForClientList() {
    const UserDetailManager* account = UserDetailManager::inst();
    IFacebookHelper* facebook = account ? account->getFacebookHelper() : nullptr;
    if (!facebook)
        return;
    for (const auto& client : getClientList()->getClients())
        if (!facebook->isProfilePicPresentForUserId(client->fbId))
            facebook->downloadPicForUserId(client->fbId);
}

// Records that several threads read

GameManager::ClientPtr GameManager::getClientInfo() const {
    std::lock_guard lock(recordMutex);
    return clientInfo;
}

GameManager::ClientListPtr GameManager::getClientList() const {
    std::lock_guard lock(recordMutex);
    return clientList;
}

void GameManager::playAs(ClientPtr somebody) {
    std::lock_guard lock(recordMutex);
    clientInfo = std::move(somebody);
}

std::shared_ptr<ServerConnection> GameManager::getConnection() const {
    std::lock_guard lock(recordMutex);
    return connection;
}

void GameManager::setConnection(std::shared_ptr<ServerConnection> next) {
    std::lock_guard lock(recordMutex);
    // The earlier one is freed by the caller's argument, after the lock.
    connection.swap(next);
}

// The way of a game state to the layers

void GameManager::mergeLocalChangesInGameState(const StatePtr&, const StatePtr&) const {}

void GameManager::pushGameStateToQueue(StatePtr state) {
    if (const auto own = state->getHandById(getClientInfo()->sid); own && !isInBackground)
        isAway = own->timeoutCount > 0;
    {
        std::lock_guard lock(queueMutex);
        noteTurn(*state);
        ++receivedStateCount;
        if (std::exchange(isNextStateBack, false))
            firstStateBack = state;
        unbookedStates.push_back(state);
        gameStateQueue.push_back(std::move(state));
        hasNewGameState = true;
    }
    // Nothing shows there, and the system may end the app at any moment.
    if (isInBackground)
        post([](GameManager& table) {
            if (table.isInBackground)
                table.bookAll();
        });
}

void GameManager::noteTurn(VADGameStateClass& state) {
    const auto holder = state.getHandById(state.turnHandId);
    const Turn turn{state.phase, state.turnHandId, holder ? holder->turnStartTime : lastTurn.startTime,
                    state.turnSetIndex};
    if (std::exchange(lastTurn, turn) != turn)
        turnHeardMicros = engine::clock().bootMicros();
    state.turnHeardMicros = turnHeardMicros;
}

bool GameManager::takeNextGameState() {
    std::lock_guard lock(queueMutex);
    if (!hasNewGameState)
        return false;
    const bool isFirst = gameStateQueue.size() == 1;
    shownStateNumber = receivedStateCount - static_cast<int64_t>(gameStateQueue.size()) + (isFirst ? 1 : 2);
    if (isFirst) {
        currentGameState = gameStateQueue.front();
    } else {
        previousGameState = gameStateQueue[0];
        currentGameState = gameStateQueue[1];
        // A table that fell behind skips what it would show too late.
        do
            gameStateQueue.pop_front();
        while (gameStateQueue.size() > mostWaitingStates);
    }
    hasNewGameState = gameStateQueue.size() > 1;
    if (const auto own = currentGameState->getHandById(getClientInfo()->sid))
        ownSeat = own->tableIndex;
    return true;
}

GameManager::StatePtr GameManager::takeNewestGameState() {
    std::lock_guard lock(queueMutex);
    unbookedStates.clear();
    const StatePtr newest = gameStateQueue.empty() ? nullptr : gameStateQueue.back();
    gameStateQueue.clear();
    hasNewGameState = false;
    return newest;
}

void GameManager::bookStatesUpTo(const StatePtr& last) {
    std::vector<StatePtr> due;
    StatePtr firstBack;
    {
        std::lock_guard lock(queueMutex);
        firstBack = firstStateBack;
        // What was booked in the background shows later, and newer ones may wait by then.
        const bool isBooked = last && std::ranges::count(unbookedStates, last) == 0;
        while (!isBooked && !unbookedStates.empty() && (due.empty() || due.back() != last)) {
            due.push_back(std::move(unbookedStates.front()));
            unbookedStates.pop_front();
        }
    }
    const int64_t ownId = getClientInfo()->sid;
    for (const StatePtr& state : due) {
        const GameUserPreferences::OneWrite together;
        if (state == firstBack)
            ledger().onReturn();
        ledger().onState(*state, ownId);
        QuestTaskSignalHandler::getInstance().onStateBooked(state, lastBookedState, ownId);
        lastBookedState = state;
    }
}

void GameManager::bookAll() {
    bookStatesUpTo(nullptr);
    bookPlace();
}

void GameManager::bookPlace() {
    std::optional<Place> place;
    {
        std::lock_guard lock(queueMutex);
        place.swap(arrivedPlace);
    }
    if (!place || ledger().isOver())
        return;
    ledger().onRank(place->rank, place->prize);
    placeToTell = place;
}

void GameManager::tellPlaceOnceResultWasSeen(float dt) {
    if (!placeToTell)
        return;
    Place& place = *placeToTell;
    place.secondsWaited += dt;
    const bool wasResultSeen = shownStateNumber > place.resultNumber && currentGameState->phase != place.resultPhase;
    if (!wasResultSeen && place.secondsWaited < longestWaitForPlace)
        return;
    const Place told = place;
    placeToTell.reset();
    if (gameHUDLayer)
        gameHUDLayer->onRoomRankingMsgFromServer(told.rank, told.prize, told.points);
}

void GameManager::update(float dt) {
    if (cardLayer && cardLayer->prevGameStateProcessedCompletely() && takeNextGameState())
        showGameState();
    tellPlaceOnceResultWasSeen(dt);
}

void GameManager::showGameState() {
    // Before anybody writes into the state.
    bookStatesUpTo(currentGameState);
    if (!isBack.exchange(false) && previousGameState)
        mergeLocalChangesInGameState(previousGameState, currentGameState);

    cardLayer->gameStateFromServer();
    if (scoreBoardLayer)
        scoreBoardLayer->gameStateFromServer();
    if (commonHUDLayer)
        commonHUDLayer->gameStateFromServer();
    if (gameHUDLayer)
        gameHUDLayer->gameStateFromServer();
    if (connectionStatusLayer)
        connectionStatusLayer->gameStateFromServer();

    // Whoever joins in the middle of a hand finds the cards in their places.
    if (shownStateCount++ == 0)
        cardLayer->triggerInstantCardMove();
}
