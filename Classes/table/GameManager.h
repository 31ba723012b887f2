#pragma once

#include "Classes/cards/FlatBuffers.h"
#include "Classes/cards/VadBetActionClass.h"
#include "Classes/server/ServerResponseHandler.h"
#include "Classes/table/MessageInbox.h"
#include "Classes/table/StateQueue.h"
#include "Classes/table/TableCatchUp.h"
#include "Classes/table/TurnClock.h"
#include "app_core/events/Signal.h"
#include "app_core/settings/ClientConnectionContext.h"

#include <deque>
#include <functional>
#include <memory>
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
struct FBSClientInfo;
struct FBSClientList;
struct FBSChatMessage;
struct FBSFriendRequest;
struct FBSInGameGift;
struct FBSLikeGameMessage;
struct FBSRoomRank;
struct FBSUsersRoomStats;
struct TableVisit;

// The client side of a table. It connects to the game server, reconnects if the connection is lost, passes the game
// states to the layers, at most one per frame, and sends the player's actions.
//
// The ledger and the quests process a state when the table shows it. Otherwise the player's chips would reveal a result
// before its cards. In the background nothing is shown, and the system may end the app at any moment, so there they
// process each state when it arrives. When the player returns, the table catches up with everything that they missed,
// as if it had been on the screen all the time. So animations needn't care about that.
//
// Main thread only, except OnServerResponse. Create it with std::make_shared. When the player leaves the table, call
// unregisterAllEvents, then closeConnectionUserTriggerred. Layers and tasks may keep the object alive after that.
class GameManager : public ServerResponseHandler, public std::enable_shared_from_this<GameManager> {
public:
    using ActionType = VadBetActionClass::ActionType;
    using StatePtr = std::shared_ptr<VADGameStateClass>;
    using ClientPtr = std::shared_ptr<ClientInfo>;
    using ClientListPtr = std::shared_ptr<const VADClientListClass>;

    // Runs on network threads. Puts the message into the inbox, which the main thread empties.
    void OnServerResponse(MsgType type, Bytes body) override;
    // Returns the state in the body of a state message, as an object of the game's own class.
    virtual StatePtr deserializeGameStateFromServer(const uint8_t* body) const = 0;
    // Copies what the player has chosen in the previous state to the current one, which the server may have sent before
    // it received the choice.
    virtual void mergeLocalChangesInGameState(const StatePtr& previous, const StatePtr& current) const;
    // Returns the game whose rules apply: POKER at a Sit-and-Go table. The table's own game is `gameId`.
    virtual EGameId getGameId() const = 0;
    ~GameManager() override;

    // Returns the ledger that credits the player's chips, prizes and points at this table.
    TableLedger& ledger();

    // Connection

    // Starts to connect, and returns immediately. The scene manager and the configuration determine the server.
    void triggerConnectionAsync();
    // Stops receiving, and credits everything that has arrived by now. The layers aren't used any more after this.
    void unregisterAllEvents();
    void closeConnectionUserTriggerred();
    void applicationWillEnterForeground();

    // Returns whether the server's message that is being handled may be old. Show old messages only if they still
    // matter.
    bool mayBeLate() const { return isHeldBack || catchUp.mayBeLate(); }
    // Returns whether messages that the network has held back are still arriving. Until then, the table may show an old
    // state.
    bool isWaitingForMore() const { return inbox.isInBurst(); }
    // Shows something that the player must not miss: now or, if the table is catching up, right after that. Does
    // nothing if the player has left the table by then.
    void showToPlayer(std::function<void()> show);

    // Returns whether the server has responded and the connection isn't lost.
    bool isConnected() const { return isServerReady && !isDetached; }
    // Returns whether the player should know that the server can't be reached at the moment.
    bool isCutOff() const;
    // Returns whether the player's actions can reach the server now, and are based on the newest state.
    bool canSend() const { return isConnected() && !catchUp.isRunning() && (states.isEmpty() || !inbox.isInBurst()); }

    // The player's actions. Nothing is sent until the server has responded, while the connection is lost, or while the
    // table catches up.

    void SendBetActionToServer(int64_t amount, ActionType action);
    // Sends an action that the player chooses for their next turn, or deselects again (`selected` is false). The server
    // accepts it only while the board still has `boardCardCount` cards.
    void sendForwardBetActionToServer(ActionType action, int64_t amount, int boardCardCount, bool selected);
    // Sends a buy-in, and records the chips in the ledger. Returns false if the message couldn't be sent.
    bool sendBuyInMessage(int64_t amount);
    // Sends a chat message. `receiver` is -1 for the whole table. If the player chose a suggested text, `suggestionId`
    // lets the other players' apps suggest replies. Otherwise it's -1.
    void sendChatMsg(const std::string& text, int64_t receiver, int64_t suggestionId);
    void sendChatEmojiMsg(int64_t emojiId, int64_t suggestionId);
    void sendCardMoveAction(const CardMoveAction& move);
    void sendGameLikeMsg(const std::vector<int64_t>& clientIds);
    void sendUsersRoomStatsRequest(int64_t clientId);
    // These two notify a user that the player has sent them a friend request, or accepted theirs. They do nothing if
    // the user isn't at this table.
    void sendFriendRequestNotification(int64_t userId);
    void sendFriendRequestAcceptNotification(int64_t userId);
    void sendReportAbuseMsg(int64_t clientId, int64_t userId);
    // Sends a gift and shows it immediately. The target is -1 for everybody. Returns false if it couldn't be sent.
    bool sendInGameGift(const std::shared_ptr<InGameGift>& gift, int64_t targetClientId);
    // Introduces the player to the server, which responds with their record. Works even before canSend() is true.
    void requestClientInfo(const ClientInfo& client) const;

    void downloadFBPicsForClientList();

    // Returns the player's record from the server, or their own data until it arrives. Its sid is the id of their hand.
    // A new record replaces the object and doesn't change it.
    ClientPtr getClientInfo() const { return clientInfo; }
    // Returns the players in the room. Never null. A new list replaces the object.
    ClientListPtr getClientList() const { return clientList; }

    // The state that the table shows, and the one before it. Null until there is one. A HUD writes the player's action
    // into the current state before the server confirms it.
    StatePtr currentGameState;
    StatePtr previousGameState;
    // The player's seat, or -1 if they haven't had one yet. It's kept while they have none.
    int ownSeat = -1;
    const EGameId gameId;

    // The player's bet action was sent.
    Signal<void(ActionType)> onUserActionSent;
    // The player has changed their bet, but the server hasn't received it yet.
    Signal<void()> onLocalBetChanged;
    // The meter for the strength of the player's poker hand has appeared, and the hand is strong.
    Signal<void()> onHandStrengthRefreshed;
    // The ledger has processed this state. Each state is reported once, even if the table never shows it.
    Signal<void(const StatePtr&)> onStateBooked;
    // The last card of the state has been turned over. From now on, texts may reveal the cards.
    Signal<void()> onCardsLieOpen;

protected:
    // Each layer may be null.
    GameManager(EGameId game, CardLayer* cards, ConnectionStatusLayer* connectionStatus, ScoreBoardLayer* scoreBoard,
                CommonHUDLayer* commonHUD, BaseHUDLayer* gameHUD);

    // Creates the game's own ledger. Called once, when it's first needed.
    virtual std::unique_ptr<TableLedger> createLedger() const;
    // Describes this table for the ledger: its game, variation, connection mode and buy-in.
    TableVisit describeVisit() const;

    // For simulated players (see Test_GameManager), who have no layers

    // Reads from the scene manager and the configuration where to connect.
    void takeConnectionSettings();
    // Starts a thread that connects. Call takeConnectionSettings first.
    void connectThread();
    // Replaces the player's own data. Call it before connecting.
    void playAs(ClientPtr somebody) { clientInfo = std::move(somebody); }
    // Removes all waiting states, so that the ledger and the quests don't process them. Returns the newest one, or null
    // if none has arrived since the last call.
    StatePtr takeNewestGameState();

private:
    void init();
    // Shows the next state, unless it's the newest one and `keepNewest` is true.
    void update(float dt, bool keepNewest = false);
    // Sends the player's data and, unless they are returning, the request to join. Does nothing if `connected` is no
    // longer the current connection.
    void introduce(const std::shared_ptr<ServerConnection>& connected);
    void onBackground();
    // If several late states are waiting, only the newest still matters. Runs the table through the others before the
    // next frame is drawn, so that the player doesn't see or hear what they announce.
    void passOverLateStates();
    void skipSleep();
    void showGameState(const StateQueue::Entry& next);
    // Lets the ledger and the quests process the waiting states in order, up to and including `last`, or all of them if
    // it's null.
    void bookStatesUpTo(const StatePtr& last);
    void showPlaceAfterResult(float dt);

    // Sending

    // Returns false if the message wasn't sent, for example because the server hasn't responded yet.
    bool send(MsgType type, flatbuffers::FlatBufferBuilder& builder);
    // Like send(), but also works before the server has responded.
    bool sendNow(MsgType type, flatbuffers::FlatBufferBuilder& builder) const;
    bool sendNow(MsgType type, Bytes body) const;
    // Sends a bet or a move, and repeats it if the connection is lost before the next state.
    void sendAction(MsgType type, flatbuffers::FlatBufferBuilder& builder);
    // Sends a chat line or an emoji, or tells the player that they have to repeat it.
    void sendChat(MsgType type, flatbuffers::FlatBufferBuilder& builder);
    static void tellThatChatIsLost();
    void requestJoinRoom() const;

    // Receiving

    // Handles all messages in the inbox.
    void receiveAll();
    void receive(const MessageInbox::Message& message);
    void pushGameStateToQueue(const StatePtr& state, const MessageInbox::Message& message);
    void onClientInfo(const FBSClientInfo& message);
    void onClientList(const FBSClientList& message);
    void onRoomRank(const FBSRoomRank& message);
    void onConnectionLost(MsgType type);
    // Opens the main menu and shows the reason.
    void showConnectionLoss(MsgType type);
    void onConnectionLostForNow();
    void onServerEnds();
    void onChatMessage(const FBSChatMessage& message);
    void onChatEmoji(const FBSChatEmoji& message);
    void onInGameGift(const FBSInGameGift& message);
    void onUsersRoomStats(const FBSUsersRoomStats& message);
    void onLikes(const FBSLikeGameMessage& message);
    void onFriendRequest(const FBSFriendRequest& message);
    void tellAboutFriendRequest(const ClientPtr& sender);
    void onFriendRequestAccepted(const FBSFriendRequest& message);

    // The layers are null once the player has left.
    CardLayer* cardLayer;
    ConnectionStatusLayer* connectionStatusLayer;
    ScoreBoardLayer* scoreBoardLayer;
    CommonHUDLayer* commonHUDLayer;
    BaseHUDLayer* gameHUDLayer;
    // Whether to show a popup if the connection is lost. False for simulated players.
    const bool showsConnectionLoss;

    // The table that the player wants to join.
    ClientConnectionContext context;
    std::shared_ptr<ServerConnection> connection;

    // The player has left the table.
    bool isDetached = false;
    // The server has responded on the current connection.
    bool isServerReady = false;
    // Never reset: after the first connection loss, every attempt is a reconnect.
    bool isReconnecting = false;
    // The player has missed too many turns, switched to another app or lost all chips. The server may disconnect them
    // for that.
    bool isAway = false;
    // When the player last had a hand, they had missed their latest turn.
    bool hasMissedTurn = false;
    TableCatchUp catchUp;
    // The player has returned from another app, and the table hasn't announced yet whether they have the turn.
    bool mustAnnounceTurn = false;
    // The network has held back the message that is being handled.
    bool isHeldBack = false;
    // Types and bodies of the player's bets and moves since the last state. If the connection was lost, the server may
    // not have received them.
    std::vector<std::pair<MsgType, std::vector<uint8_t>>> unansweredActions;
    // When the player sent a chat line or an emoji that the server hasn't passed on yet, from Clock::awakeMicros.
    std::optional<int64_t> unansweredChatTime;

    MessageInbox inbox;
    StateQueue states;
    // States that the ledger and the quests haven't processed, including those that are never shown.
    std::deque<StatePtr> unbookedStates;
    StatePtr lastBookedState;
    // The first state after the last reconnect. `isNextStateBack` is true until it arrives.
    StatePtr firstStateBack;
    bool isNextStateBack = false;

    TurnClock turnClock;

    // The player's place in a tournament.
    struct Place {
        int rank;
        int64_t prize;
        int points;
        // Phase and number of the last state that arrived before the server reported the place.
        int32_t resultPhase;
        int64_t resultNumber;
        float secondsWaited = 0;
        bool wasResultSeen = false;
    };
    // Set until the HUD shows the place, which it does after the player has seen the result.
    std::optional<Place> placeToShow;

    ScopedConnection backgroundConnection;
    std::unique_ptr<TableLedger> tableLedger;
    ClientPtr clientInfo;
    ClientListPtr clientList;
};
