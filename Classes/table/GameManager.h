#pragma once

#include "Classes/cards/FlatBuffers.h"
#include "Classes/cards/VadBetActionClass.h"
#include "Classes/server/ServerResponseHandler.h"
#include "app_core/events/Signal.h"
#include "app_core/settings/ClientConnectionContext.h"

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

class BaseHUDLayer;
class CardLayer;
class CardMoveAction;
class ClientInfo;
class CommonHUDLayer;
class ConnectionStatusLayer;
class InGameGift;
class ScoreBoardLayer;
class ServerConnection;
class TableLedger;
class VADClientListClass;
class VADGameStateClass;
struct FBSChatEmoji;
struct FBSChatMessage;
struct FBSFriendRequest;
struct FBSInGameGift;
struct FBSLikeGameMessage;
struct FBSRoomRank;
struct FBSUsersRoomStats;
struct TableVisit;

// The player's side of one table: connects to the game server and comes back when the connection breaks, hands each
// game state to the layers, one a frame, and sends what the player does.
//
// What a state means for the player's chips and quests is booked when it shows, or the chips would tell a result before
// its cards; in the background, where nothing shows and the system may end the app without a word, as soon as it comes.
//
// Everything here belongs to the main thread except OnServerResponse and triggerConnectionSync, which run on network
// threads. They change only the fields that are guarded or atomic; whatever else a message leads to is posted to the
// main thread. Locks are taken in the order connectMutex, messageMutex, queueMutex, recordMutex. The main thread never
// takes the first two, and nobody who holds a lock waits for the main thread.
//
// Made by std::make_shared. Whoever leaves the table calls unregisterAllEvents, then closeConnectionUserTriggerred;
// layers and threads that still hold the controller may outlive that.
class GameManager : public ServerResponseHandler, public std::enable_shared_from_this<GameManager> {
public:
    using ActionType = VadBetActionClass::ActionType;
    using StatePtr = std::shared_ptr<VADGameStateClass>;
    using ClientPtr = std::shared_ptr<ClientInfo>;
    using ClientListPtr = std::shared_ptr<const VADClientListClass>;

    void OnServerResponse(MsgType type, const uint8_t* body) override;
    // A state of the game's own class from the body of a state message. Runs on network threads.
    virtual StatePtr deserializeGameStateFromServer(const uint8_t* body) const = 0;
    // Carries what the player chose in the shown state into the next one, which the server may have sent before it
    // heard of the choice.
    virtual void mergeLocalChangesInGameState(const StatePtr& previous, const StatePtr& current) const;
    // Of the class: a Sit-and-Go table answers poker. The table's own game is gameId.
    virtual EGameId getGameId() const = 0;
    ~GameManager() override;

    // What books the player's chips, prizes and points here.
    TableLedger& ledger();

    // Connection.

    // Returns at once. Reads where to connect from the scene manager and the configuration.
    void triggerConnectionAsync();
    // One attempt, on a connect thread.
    void triggerConnectionSync();
    // Books what is still to be booked. After this nothing of the table reaches the layers, the next screen or the
    // server any more.
    void unregisterAllEvents();
    void closeConnectionUserTriggerred();
    void applicationWillEnterForeground();

    // Whether the server hears the player now.
    bool canSend() const { return isServerReady && !isDetached; }

    // What the player does. Nothing is sent before the server has answered, nor while the connection is broken.
    void SendBetActionToServer(int64_t amount, ActionType action);
    // What he chooses ahead of his turn, with the number of cards on the board at that moment.
    void sendForwardBetActionToServer(ActionType action, int64_t amount, int boardCardCount, bool selected);
    // Also books the chips. False when it could not be sent.
    bool sendBuyInMessage(int64_t amount);
    // The receiver is -1 for the whole table. The suggestion's id tells others which answers fit; -1 for any other
    // line.
    void sendChatMsg(const std::string& text, int64_t receiver, int64_t suggestionId);
    void sendChatEmojiMsg(int64_t emojiId, int64_t suggestionId);
    void sendCardMoveAction(const CardMoveAction& move);
    void sendGameLikeMsg(const std::vector<int64_t>& clientIds);
    void sendUsersRoomStatsRequest(int64_t clientId);
    // To a player at this table.
    void sendFriendRequestNotification(int64_t userId);
    void sendFriendRequestAcceptNotification(int64_t userId);
    void sendReportAbuseMsg(int64_t clientId, int64_t userId);
    // Also shows the gift at once. The target is -1 for everybody. False when it could not be sent.
    bool sendInGameGift(const std::shared_ptr<InGameGift>& gift, int64_t targetClientId);
    void requestClientInfo(const ClientInfo& client);

    void downloadFBPicsForClientList();

    // Any thread. The records never change once they are handed out: take one for each operation.

    // The player as the server knows him; his sid is the id of his hand.
    ClientPtr getClientInfo() const;
    // Who is in the room. Never null.
    ClientListPtr getClientList() const;

    // What the table shows now, and what it showed before; null until the first and the second state came. A HUD notes
    // the player's action in the shown state before the server confirms it.
    StatePtr currentGameState;
    StatePtr previousGameState;
    // The player's seat in the last state that had one for him; -1 before.
    int ownSeat = -1;
    const EGameId gameId;

    // The player's bet action was sent.
    Signal<void(ActionType)> onUserActionSent;
    // The player changed his bet, and the server does not know yet.
    Signal<void()> onLocalBetChanged;
    Signal<void()> onHandStrengthRefreshed;
    // The last card of the state has been turned: now the table may speak of them.
    Signal<void()> onCardsLieOpen;

protected:
    // Every layer may be null.
    GameManager(EGameId game, CardLayer* cards, ConnectionStatusLayer* connectionStatus, ScoreBoardLayer* scoreBoard,
                CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD);

    // Of the game's own kind; called once, on first use.
    virtual std::unique_ptr<TableLedger> createLedger() const;
    // For its constructor.
    TableVisit describeVisit() const;

    // For players without a table on the screen: they have no layer that takes state after state.

    // Reads where to connect from the scene manager and the configuration. Main thread.
    void takeConnectionSettings();
    // Goes there, once the settings are taken. Any thread; returns at once.
    void connectThread();
    // Under another name than the player's. Before the connection begins.
    void playAs(ClientPtr somebody);
    // What the server sent last; null when it has sent nothing since the last call. What came before is dropped, and
    // nothing of it is booked. Any thread.
    StatePtr takeNewestGameState();

private:
    void init();
    void update(float dt);
    std::shared_ptr<ServerConnection> getConnection() const;
    void setConnection(std::shared_ptr<ServerConnection> next);
    void pushGameStateToQueue(StatePtr state);
    void noteTurn(VADGameStateClass& state);
    // Takes the next state from the queue; false when there is nothing new to show.
    bool takeNextGameState();
    void showGameState();
    // Tells the ledger and the quests, in order, what they have not heard yet: up to that state, or all.
    void bookStatesUpTo(const StatePtr& last);
    void bookPlace();
    void bookAll();
    void tellPlaceOnceResultWasSeen(float dt);

    // Sending.
    bool send(MsgType type, flatbuffers::FlatBufferBuilder& builder);
    static bool sendTo(ServerConnection& target, MsgType type, flatbuffers::FlatBufferBuilder& builder);
    static bool sendClientInfo(ServerConnection& target, const ClientInfo& client);
    void requestJoinRoom(ServerConnection& target) const;

    // Receiving: on the network thread each reads its message and posts the rest.

    // The task runs on the main thread, unless the player has left by then.
    void post(std::function<void(GameManager&)> task);
    void onClientInfo(const uint8_t* body);
    void onClientList(const uint8_t* body);
    void onRoomRank(const FBSRoomRank& message);
    void onConnectionLost(MsgType type);
    void onConnectionLostForNow();
    void onServerEnds();
    void onChatMessage(const FBSChatMessage& message);
    void onChatEmoji(const FBSChatEmoji& message);
    void onInGameGift(const FBSInGameGift& message);
    void onUsersRoomStats(const FBSUsersRoomStats& message);
    void onLikes(const FBSLikeGameMessage& message);
    void onFriendRequest(const FBSFriendRequest& message);
    void onFriendRequestAccepted(const FBSFriendRequest& message);
    void handleChatTextMessages(const std::string& sender, const std::string& text, int64_t senderId,
                                int64_t suggestionId);

    // Null once the player has left. Main thread only.
    CardLayer* cardLayer;
    ConnectionStatusLayer* connectionStatusLayer;
    ScoreBoardLayer* scoreBoardLayer;
    CommonHUDLayer* commonHUDLayer;
    BaseHUDLayer* gameHUDLayer;
    // Whether the loss of the connection is told to the player.
    const bool tellsConnectionLoss;

    // Where to connect. Written before the first connect thread starts, and only read after that.
    ClientConnectionContext context;

    std::atomic<bool> isDetached{false};
    std::atomic<bool> isServerReady{false};
    // Stays set: from the first loss on every attempt is one to come back.
    std::atomic<bool> isReconnecting{false};
    // After the connection broke: what he chose meanwhile, or just before, may never have arrived.
    std::atomic<bool> isBack{false};
    // He has let a turn pass or has the app in the background: the server may let go of him for that.
    std::atomic<bool> isAway{false};
    std::atomic<bool> isInBackground{false};
    // The player knows his place in the tournament. The server lets go of him soon, while he may still look at it.
    std::atomic<bool> isOver{false};

    std::mutex connectMutex;
    std::mutex messageMutex;

    // The queue's front is the state that shows, unless nothing was shown yet.
    std::mutex queueMutex;
    std::deque<StatePtr> gameStateQueue;
    bool hasNewGameState = false;
    int shownStateCount = 0;
    // What the ledger has not heard yet, also states that are never shown.
    std::deque<StatePtr> unbookedStates;
    // The first state after a lost connection, and whether it is the next one to come.
    StatePtr firstStateBack;
    bool isNextStateBack = false;
    // Of the last state that came, and when that turn was first heard of.
    struct Turn {
        int32_t phase = -1;
        int64_t handId = 0;
        int64_t startTime = 0;
        int32_t cardSet = 0;
        bool operator==(const Turn&) const = default;
    };
    Turn lastTurn;
    int64_t turnHeardMicros = 0;
    int64_t receivedStateCount = 0;
    struct Place {
        int rank;
        int64_t prize;
        int points;
        // Of the state that decided it, and how many had come by then.
        int32_t resultPhase;
        int64_t resultNumber;
        float secondsWaited = 0;
    };
    std::optional<Place> arrivedPlace;

    ScopedConnection backgroundConnection;

    // Main thread only. The HUD hears of the place when the player has seen how he got it.
    std::optional<Place> placeToTell;
    std::unique_ptr<TableLedger> tableLedger;
    StatePtr lastBookedState;
    // Of the state that shows, counted from the first that came.
    int64_t shownStateNumber = 0;

    // Guards the three pointers, not what they point to: that never changes.
    mutable std::mutex recordMutex;
    std::shared_ptr<ServerConnection> connection;
    ClientPtr clientInfo;
    ClientListPtr clientList;
};
