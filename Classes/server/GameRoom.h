#pragma once

#include "Classes/server/IGameRoom.h"
#include "Classes/server/ParticipantAction.h"
#include "Classes/server/RoomFriendSetManager.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class RoomStats;
class UsersRoomStats;
class VADGameStateClass;
class VADHandClass;

// One table of a game server: who plays, waits, watches or is broke, the bots, and the chips in hands and client
// records. The games derive their rooms from it and bring the rules. Always owned by a shared pointer.
// There is no lock: the server's lock is held whenever anything here runs.
class GameRoom : public IGameRoom {
public:
    using ActionType = VadBetActionClass::ActionType;

    GameRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
             const ServerConfig& serverConfig, EGameVariation variation);
    GameRoom(const GameRoom&) = delete;
    GameRoom& operator=(const GameRoom&) = delete;
    ~GameRoom() override;

    std::shared_ptr<ClientInfo> getClientOfId(int64_t participantId) const override;
    int64_t getId() const override { return id; }
    ERoomType getRoomType() const override { return roomType; }
    const ServerConfig& getServerConfig() const override { return config; }
    EGameId getGameId() const override { return gameId; }
    EGameVariation getGameVariation() const override { return gameVariation; }
    bool getGSBroadCastPending() override { return gameStateBroadcastPending; }
    void setGSBroadCastPending(bool pending) override { gameStateBroadcastPending = pending; }
    bool getClListBroadcastPending() override { return clientListBroadcastPending; }
    void setClListBroadcastPending(bool pending) override { clientListBroadcastPending = pending; }
    std::string getBuyInMoneyRejectReason(int64_t participantId, int64_t amount) override;
    void onBuyInFromUser(int64_t participantId, int64_t amount) override;
    int64_t getMinBuyIn() const override { return minBuyIn; }
    int64_t getMaxBuyIn() const override { return maxBuyIn; }
    bool shouldAddBot() override;
    bool shouldRemoveBotPreemptively() override;
    void startGame() override;
    void initializeDeck() override;
    void setPositionIndexes() override;
    bool isTournamentMode() override { return false; }
    bool isGameOver() override { return false; }
    // Whether the participant of a tournament can be told his place: nothing changes it any more.
    virtual bool isPlaceFinal(int64_t) { return isGameOver(); }
    int32_t getTournamentRoomRank(int64_t) const override { return 1; }
    void setRoomRankingsAtRoundEnd() override {}
    int64_t getPrizeAmount(int64_t) override { return 0; }
    int32_t getRewardPoints(int32_t) const override { return 0; }
    bool canDeclareGameOver() override { return false; }
    void checkAndSetGameOver() override {}
    bool addPlayer(const std::shared_ptr<ClientInfo>& client) override;
    bool isLocked() override { return false; }
    bool canRemoveHighMoneyBots() override { return true; }
    int64_t getBankruptcyAmount() override;
    int64_t getMoneyLimitForUserSwitch() override;
    void beforeDestroy() override {}

    // Members. Whether there is room for them is the caller's business.
    // A waiting player is seated at the start of the next round. The friend he came with may be null.
    bool addWaitingPlayer(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<ClientInfo>& friendClient);
    bool addSpectator(const std::shared_ptr<ClientInfo>& client);
    // From the seat, not from the room. A bot leaves with it.
    void removePlayer(int64_t participantId);
    void removePlayer(const std::shared_ptr<ClientInfo>& client);
    bool removeWaitingClient(const std::shared_ptr<ClientInfo>& client);
    void removeWaitingClient(int64_t participantId);
    void removeSpectator(const std::shared_ptr<ClientInfo>& client);
    void removeBankruptClient(const std::shared_ptr<ClientInfo>& client);
    // The player leaves the room altogether. Without a record of him nothing happens.
    void removeUserFromRoom(int64_t participantId);

    // An empty name comes from the roster. The bot gets its hand at the start of the next round.
    void addBot(int64_t botId, const std::string& name);
    bool removeBot(int64_t botId);
    void removeOneBotAndItsHand();
    std::vector<int64_t> getBotIds() const;
    std::shared_ptr<Bot> getBotWithId(int64_t botId) const;

    // The table keeps the seats that it was made with, whatever a reloaded configuration says.
    int32_t getNumberOfSeats() const;
    int32_t getTotalParticipants(bool withWaiting, bool withBots, bool withBankrupt) const;
    bool isFull(bool withWaiting, bool withBots, bool withBankrupt) const;
    bool isOverFlowedWithUsers() const { return numberOfOverflowedUsers() > 0; }
    // Negative while there is room.
    int32_t numberOfOverflowedUsers() const;

    std::vector<std::shared_ptr<ClientInfo>> getClientsOfId(const std::vector<int64_t>& ids) const;
    bool hasUserWithFBId(const std::string& fbId) const;
    bool hasUserWithUserName(const std::string& name) const;
    bool hasUserWithUserId(int64_t userId) const;
    // Who is too rich for this table and came alone.
    std::vector<std::shared_ptr<ClientInfo>> getUsersWithExtraMoneyAndZeroFriends();
    // -1 without players.
    float getAverageXPLevelOfUsers() const;
    bool hasAnyFriendInRoom(int64_t userId) const { return friendSets.hasAnyFriend(userId); }
    std::shared_ptr<VADGameStateClass> getCurrentGameState() const { return gameState; }
    std::shared_ptr<UsersRoomStats> getUsersRoomStats(int64_t sid) const;

    void clientMovedCard() {}
    void chatFromClient() {}
    void gotBuyInMsgFromClient() {}

    // The start of a round: who is gone or broke leaves the table, who waits sits down, everybody gets a hand.
    void addRemoveHandsOnStart();
    bool isBankRupt(const ClientInfo& client);
    bool isClientInBankruptList(int64_t participantId) const;
    std::vector<int64_t> clearBankRuptClientVector();
    // Takes those off the table who let their turns pass. Call it between two hands.
    void kickOutIdle();

    // Changes of money that a room collects and applies later. What kind means is the room's choice.
    void addPendingDeltaAmount(int64_t participantId, int32_t kind, int64_t amount);
    void applyAllPendingDeltaAmounts();
    void applyPendingDeltaForHand(int64_t participantId, int32_t kind);
    void applyDeltaToHandAndClientInfo(int64_t participantId, int64_t amount);
    // Client actions that a room carries out later.
    void addPendingBetActionFromClient(int64_t participantId, int32_t cardSetIndex, int64_t amount, ActionType action);
    std::vector<ParticipantAction> getAllPendingBetActionFromClient() const { return pendingBetActions; }
    void clearAllPendingBetActionFromClient() { pendingBetActions.clear(); }

    // The client records take over what the hands hold.
    void syncHandMoneyToClientInfo(int64_t participantId);
    void syncHandMoneyToClienfoForAll();
    bool allReadyToDeal() const;

    const int64_t id;
    // Each game's room sets it.
    EGameId gameId = EGameId::INVALID;
    EGameVariation gameVariation;
    ERoomType roomType = ERoomType::PKR_NORMAL;
    std::shared_ptr<VADGameStateClass> gameState;
    // Milliseconds that the game waits in its current phase.
    double waitTime = 0;
    bool gameStateBroadcastPending = false;
    bool clientListBroadcastPending = false;
    // The broke are told so, or who is out of a tournament his place, right behind the next state.
    bool bankruptcyNoticePending = false;

    // Seated, in the order of sitting down; bots are not among them.
    std::vector<int64_t> players;
    std::vector<int64_t> spectators;
    std::vector<int64_t> waitingPlayers;
    std::vector<int64_t> bankruptPlayers;
    // They get one more broadcast and are dropped then.
    std::vector<int64_t> kickedIdlePlayers;
    // The records of all of them.
    std::map<int64_t, std::shared_ptr<ClientInfo>> clients;
    std::vector<std::shared_ptr<Bot>> bots;

    // Seconds since 1970.
    int64_t creationTime;
    int64_t firstPlayerJoinTime = 0;
    int64_t lastWaitingJoinTime = 0;
    int64_t playersJoinedCount = 0;
    int64_t botsJoinedCount = 0;
    // Milliseconds since 1970: the game's timers count from them.
    int64_t lastStateChangeTime = 0;
    int64_t turnStartTime = 0;

    int64_t minBuyIn;
    // Where there is no largest, as far as a number reaches.
    int64_t maxBuyIn;
    std::shared_ptr<RoomStats> roomStats;
    RoomFriendSetManager friendSets;
    // Kept by the games.
    int32_t roundCounter = -1;
    // Only flagged users are put here.
    bool isHackerRoom = false;

protected:
    // The broke, and bots that are too rich. Players are told so.
    void removeHandsThatLeave();
    // Between two starts of a round.
    void seatWhoBoughtIn();
    // While his line is down a player keeps his seat, but pays nothing, unless the chips are no money: when he never
    // comes back, his wallet holds what he last saw here.
    bool isAway(int64_t participantId);
    // At the start of a round, before the deal: who is away has folded it. Returns how many play.
    int letAwaySitOut(ActionType folded);

    // The answer of games in which only the broke buy in again. The game's name stands in the reasons.
    std::string getRejectReasonUnlessBroke(int64_t participantId, int64_t amount, const std::string& game);

    // For tournaments, which fill up slowly in one phase: whether a bot may take a seat now. It restarts the wait,
    // which counts from the given time of the last joining.
    bool isTournamentBotDue(int64_t& lastJoinTime, int32_t fillingPhase) const;
    // For tournaments whose seats are about to close: takes out everybody whose line is lost, for good. He keeps his
    // entry, since his app has not seen the seats close. True when there is room again.
    bool takeOutWhoseLineIsLost();
    // Where players are pinged: whether one of them has said nothing since the seats could close. His app may never see
    // it. He answers, or his line is lost soon.
    bool isSomebodySilent(int64_t since) const;
    // The ranks of those at the table. Who has left keeps his place behind them.
    void setRanks(std::map<int64_t, int32_t> ranks);
    // Who share a rank share the prizes of all places that they fill: added, divided evenly, rounded down. Places count
    // from 1; ranks have no gap behind a shared one.
    int64_t getShareOfPrizes(int64_t participantId, const std::function<int64_t(int32_t place)>& prizeOfPlace) const;

    // The hand's bot, when it has had more time to think than it wanted. Null for players.
    std::shared_ptr<Bot> getBotThatIsReady(const VADHandClass& hand, double milliseconds) const;

    // Milliseconds since the state last changed its phase.
    double elapsed() const;
    // Lets the phase's time count from now.
    void stamp();

    const ServerConfig& config;

private:
    struct PendingDelta {
        int64_t participantId;
        int32_t kind;
        int64_t amount;
    };

    bool hasUserWith(const std::function<bool(const ClientInfo&)>& fits) const;
    void removePlayerAndHand(int64_t participantId);
    void seatBankruptClients();
    void seatWaitingPlayers();
    void giveHandsToPlayers();
    void giveHandsToBots();

    // Of the broke: who buys in again gets his seat back when it is still free.
    std::map<int64_t, int64_t> seatsOfBroke;
    std::vector<PendingDelta> pendingDeltas;
    std::vector<ParticipantAction> pendingBetActions;
};
