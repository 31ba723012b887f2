#include "Classes/table/GameManager.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "Classes/rooms/Phases.h"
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
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Scheduler.h"
#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/device/Device.h"

namespace {

// The player's place in a tournament is shown once the table has moved on from the result, or after this many seconds.
constexpr float longestWaitForPlace = 6;

// The picture that older apps show for the player, since they don't know profilePicIdV2.
constexpr int64_t oldProfilePicId = 3;

} // namespace

GameManager::GameManager(EGameId game, CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                         ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD)
    : gameId(game), cardLayer(cards), connectionStatusLayer(connectionStatus), scoreBoardLayer(scoreBoard),
      commonHUDLayer(commonHUD), gameHUDLayer(gameHUD), showsConnectionLoss(connectionStatus != nullptr),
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
    clientInfo = player;

    // The player may have switched to another app before the table opened, since it can open after a response from the
    // backend.
    if (engine::isLoopStopped())
        onBackground();
    backgroundConnection = SignalManager::applicationDidEnterBackground.connect([this] { onBackground(); });
    // Runs before the layers' updates, so that the HUDs' buttons match a new state before the player can tap them.
    engine::scheduler().add(this, [this](float dt) { update(dt); }, -1);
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
    // Create the ledger now. It needs the game and the buy-in, which the scene manager forgets when the player leaves.
    ledger();
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    context.connectionMode = scenes.getCurrentConnectionMode();
    context.gameVariation = scenes.getCurrentGameVariation();
    context.preferredRoomId = scenes.getPreferredRoomId();
    context.friendUserIdToJoin = scenes.getFriendUserIdToJoin();
    // If the player joins again while the server still keeps their last seat, it recognises them by this secret and
    // frees that seat. The secret is saved, since many players restart the app when the connection is lost. All servers
    // get the same one: they belong to one operator, and a friend's tile may name a server by another address than the
    // configuration.
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    clientInfo->seatSecret = preferences.getInt64ForKey(GameUserPreferencesKeys::SEAT_SECRET, 0);
    if (clientInfo->seatSecret == 0) {
        clientInfo->seatSecret = int64_t{engine::deviceRandom() >> 1} << 32 | engine::deviceRandom();
        preferences.setInt64ForKey(GameUserPreferencesKeys::SEAT_SECRET, clientInfo->seatSecret);
    }
    connection = std::make_shared<ServerConnection>(gameId, context.gameVariation, context.connectionMode,
                                                    scenes.getCustomTCPServerIP(),
                                                    static_cast<int>(scenes.getCustomTCPServerPort()));
}

void GameManager::connectThread() {
    if (isReconnecting) {
        connection->unregisterAllOnServerResponse();
        connection = std::make_shared<ServerConnection>(*connection);
    }
    for (const MsgType type : getTypesForClients())
        connection->registerForOnServerResponse(type, this);
    // If the player leaves in the meantime, closeConnectionUserTriggerred ends the attempt.
    auto attempt = [self = shared_from_this(), current = connection, isReturning = isReconnecting]() mutable {
        current->connectAndShakeHands(isReturning);
        // Pass on the reference to this object, so that it's the main thread that destroys it.
        engine::onMainThread([self = std::move(self), current] { self->introduce(current); });
    };
    if (!GameThreads::start(this, std::move(attempt)))
        engine::log("GameManager: can't create a thread to connect");
}

void GameManager::introduce(const std::shared_ptr<ServerConnection>& connected) {
    if (isDetached || connected != connection || connected->state() != EServerConnectionState::CONNECTED)
        return;
    // After a reconnect, the server recognises the player by the record that it sent them earlier. It has kept their
    // seat, so they don't ask to join again.
    ClientInfo player = *clientInfo;
    player.isReconnecting = isReconnecting;
    requestClientInfo(player);
    if (!isReconnecting)
        requestJoinRoom();
}

void GameManager::unregisterAllEvents() {
    isDetached = true;
    if (connection)
        connection->unregisterAllOnServerResponse();
    cardLayer = nullptr;
    connectionStatusLayer = nullptr;
    scoreBoardLayer = nullptr;
    commonHUDLayer = nullptr;
    gameHUDLayer = nullptr;
    // Whatever has arrived by now still counts for the player's chips.
    receiveAll();
    bookStatesUpTo(nullptr);
    ledger().leave();
    backgroundConnection.disconnect();
    engine::scheduler().remove(this);
    catchUp.forget();
}

void GameManager::closeConnectionUserTriggerred() {
    if (connection)
        connection->closeConnectionUserTriggerred();
}

void GameManager::onBackground() {
    isAway = true;
    // Simulated players, who have no layers, play on in the background.
    if (cardLayer) {
        catchUp.onBackground();
        // The list follows the server in the background. When the player returns, begin with the present one. If the
        // table was still receiving old states, pass over those first.
        catchUp.showWhenBack([this, players = clientList] {
            clientList = players;
            passOverLateStates();
        });
    }
    bookStatesUpTo(nullptr);
}

bool GameManager::isCutOff() const {
    // After a tournament, the server disconnects the player.
    const bool isOver = tableLedger && tableLedger->isOver();
    return !isOver && (!isConnected() || (connection && connection->isSilent()));
}

void GameManager::applicationWillEnterForeground() {
    if (!cardLayer || !catchUp.isInBackground())
        return;
    // Keep this object alive, since something that is shown during the catch-up may make the player leave the table.
    const auto self = shared_from_this();
    catchUp.onForeground([this](float dt) { update(dt); },
                         [this] {
                             passOverLateStates();
                             skipSleep();
                         });
    mustAnnounceTurn = true;
}

void GameManager::showToPlayer(std::function<void()> show) {
    catchUp.afterCatchUp([this, show = std::move(show)] {
        if (!isDetached)
            show();
    });
}

void GameManager::passOverLateStates() {
    if (cardLayer && states.isBehind())
        catchUp.passOverNews([this](float dt) { update(dt, true); });
}

void GameManager::skipSleep() {
    if (!cardLayer || !currentGameState || !turnClock.hasSlept())
        return;
    std::vector<StatePtr> shown = states.getStates();
    shown.push_back(currentGameState);
    turnClock.skipSleep(shown);
    cardLayer->updatePlayersUI();
}

void GameManager::downloadFBPicsForClientList() {
    const UserDetailManager* account = UserDetailManager::inst();
    IFacebookHelper* facebook = account ? account->getFacebookHelper() : nullptr;
    if (!facebook)
        return;
    for (const auto& client : clientList->getClients())
        if (!facebook->isProfilePicPresentForUserId(client->fbId))
            facebook->downloadPicForUserId(client->fbId);
}

// Game states

void GameManager::mergeLocalChangesInGameState(const StatePtr&, const StatePtr&) const {}

void GameManager::pushGameStateToQueue(const StatePtr& state, const MessageInbox::Message& message) {
    // The server removes the hand of a player before it disconnects them for the turns that they have missed. But this
    // last state is lost if the connection ends before it was sent, so the second missed turn in a row is enough.
    if (const auto own = state->getHandById(clientInfo->sid); !own)
        isAway = isAway || hasMissedTurn;
    else if (!catchUp.isInBackground()) {
        isAway = own->timeoutCount > 1;
        hasMissedTurn = own->timeoutCount > 0;
    }
    const bool isBack = std::exchange(isNextStateBack, false);
    turnClock.note(*state, message.arrivalMicros, isBack, connection && connection->isToThisDevice());
    if (isBack)
        firstStateBack = state;
    unbookedStates.push_back(state);
    catchUp.showWhenBack([this, state, isBack, wasHeldBack = message.isHeldBack] {
        using EArrival = StateQueue::EArrival;
        const bool isLate = wasHeldBack || catchUp.mayBeLate();
        const bool isNews = states.push(state, isBack ? EArrival::BACK : isLate ? EArrival::LATE : EArrival::IN_TIME);
        // Nobody has seen what the network has held back, so let the animations of the states before this one end.
        if (wasHeldBack && isNews && catchUp.isRunning())
            catchUp.passOverNews([this](float dt) { update(dt, true); });
    });
    // In the background, process the state now: it isn't shown, and the system may end the app at any moment.
    if (catchUp.isInBackground())
        bookStatesUpTo(nullptr);
}

GameManager::StatePtr GameManager::takeNewestGameState() {
    unbookedStates.clear();
    return states.takeNewest();
}

void GameManager::bookStatesUpTo(const StatePtr& last) {
    // If `last` was already processed in the background, stop here. The loop wouldn't find it, and would process all
    // newer states.
    if (last && std::ranges::count(unbookedStates, last) == 0)
        return;
    while (!unbookedStates.empty()) {
        const StatePtr state = std::move(unbookedStates.front());
        unbookedStates.pop_front();
        const GameUserPreferences::OneWrite together;
        if (state == firstStateBack)
            ledger().onReturn();
        ledger().onState(*state, clientInfo->sid);
        QuestTaskSignalHandler::getInstance().onStateBooked(state, lastBookedState, clientInfo->sid);
        lastBookedState = state;
        if (!isDetached)
            onStateBooked(state);
        if (state == last)
            return;
    }
}

void GameManager::showPlaceAfterResult(float dt) {
    if (!placeToShow)
        return;
    placeToShow->secondsWaited += dt;
    if (!placeToShow->wasResultSeen && placeToShow->secondsWaited < longestWaitForPlace)
        return;
    const Place place = *std::exchange(placeToShow, std::nullopt);
    if (gameHUDLayer)
        gameHUDLayer->onRoomRankingMsgFromServer(place.rank, place.prize, place.points);
}

void GameManager::update(float dt, bool keepNewest) {
    // Wait for the last of the messages that were held back. Then pass over the old ones.
    if (cardLayer && !catchUp.isRunning()) {
        // A laptop can sleep while it shows the table.
        skipSleep();
        if (inbox.isInBurst())
            return;
        if (states.isBehind())
            return engine::onMainThread([self = shared_from_this()] { self->receiveAll(); });
        // If another state is waiting, the turn is announced when that state is shown.
        if (std::exchange(mustAnnounceTurn, false) && states.isEmpty())
            cardLayer->announceOwnTurn();
    }
    if (cardLayer && cardLayer->prevGameStateProcessedCompletely())
        if (const auto next = states.takeNext(keepNewest))
            showGameState(*next);
    // While old states are passed over, the player doesn't see the result yet.
    if (!keepNewest)
        showPlaceAfterResult(dt);
}

void GameManager::showGameState(const StateQueue::Entry& next) {
    currentGameState = next.state;
    previousGameState = next.before;
    if (const auto own = currentGameState->getHandById(clientInfo->sid))
        ownSeat = own->tableIndex;
    if (placeToShow && next.number > placeToShow->resultNumber && currentGameState->phase != placeToShow->resultPhase)
        placeToShow->wasResultSeen = true;
    if (next.isMissed)
        cardLayer->triggerInstantCardMove();
    // Let the ledger process the state before a layer changes it.
    bookStatesUpTo(currentGameState);
    // The player's tournament is over, and a popup with their place covers the table. The others play on behind it, so
    // their cards and bets would only be heard.
    if (SessionVariables::getInstance().tournamentOverShown || (placeToShow && placeToShow->wasResultSeen))
        return;
    if (previousGameState && !next.isBack)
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
}
