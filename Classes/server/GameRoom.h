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

// One table of a game server: its players, spectators and bots, and their chips. Each game derives its own room with
// the game's rules. Always owned by a shared pointer, and guarded by the server's lock.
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
    // Returns whether the participant's place in the tournament can't change any more, so that they can be notified.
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

    // Adding and removing participants (callers must check first whether there is a free seat)

    // Adds a player who gets a seat at the start of the next round. friendClient is the friend whom they joined, or
    // null.
    bool addWaitingPlayer(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<ClientInfo>& friendClient);
    bool addSpectator(const std::shared_ptr<ClientInfo>& client);
    // Removes a participant from their seat. A player stays in the room, but a bot leaves it.
    void removePlayer(int64_t participantId);
    void removePlayer(const std::shared_ptr<ClientInfo>& client);
    bool removeWaitingClient(const std::shared_ptr<ClientInfo>& client);
    void removeWaitingClient(int64_t participantId);
    void removeSpectator(const std::shared_ptr<ClientInfo>& client);
    void removeBankruptClient(const std::shared_ptr<ClientInfo>& client);
    // Removes a player from the room completely. Does nothing if they aren't in it.
    void removeUserFromRoom(int64_t participantId);

    // Adds a bot, which gets its hand at the start of the next round. If the name is empty, it's taken from BotDetails.
    void addBot(int64_t botId, const std::string& name);
    bool removeBot(int64_t botId);
    // Removes the last bot in `bots`, for instance to make room for a player.
    void removeOneBotAndItsHand();
    // Lets bots with this picture leave before the next round, but not the one with this user id. Call it if somebody
    // with that picture joins.
    void replaceLookalike(int64_t picture, int64_t keptUserId);
    // Lets all other bots leave before the one with this user id. Returns false if it isn't at the table.
    bool keepBot(int64_t userId);
    std::vector<int64_t> getBotIds() const;
    std::shared_ptr<Bot> getBotWithId(int64_t botId) const;

    // The number of seats never changes, even if the configuration is reloaded.
    int32_t getNumberOfSeats() const;
    int32_t getTotalParticipants(bool withWaiting, bool withBots, bool withBankrupt) const;
    bool isFull(bool withWaiting, bool withBots, bool withBankrupt) const;
    bool isOverFlowedWithUsers() const { return numberOfOverflowedUsers() > 0; }
    // Returns how many players have no seat. Negative if there are free seats.
    int32_t numberOfOverflowedUsers() const;

    std::vector<std::shared_ptr<ClientInfo>> getClientsOfId(const std::vector<int64_t>& ids) const;
    bool hasUserWithFBId(const std::string& fbId) const;
    bool hasUserWithUserName(const std::string& name) const;
    bool hasUserWithUserId(int64_t userId) const;
    // Returns the players who have too many chips for this table and no friends in the room.
    std::vector<std::shared_ptr<ClientInfo>> getUsersWithExtraMoneyAndZeroFriends();
    // Returns -1 if there are no players.
    float getAverageXPLevelOfUsers() const;
    bool hasAnyFriendInRoom(int64_t userId) const { return friendSets.hasAnyFriend(userId); }
    std::shared_ptr<VADGameStateClass> getCurrentGameState() const { return gameState; }
    std::shared_ptr<UsersRoomStats> getUsersRoomStats(int64_t sid) const;

    void clientMovedCard() {}
    void chatFromClient() {}
    void gotBuyInMsgFromClient() {}

    // Prepares the start of a round. Removes participants without enough chips, seats waiting players and gives
    // everybody a hand.
    void addRemoveHandsOnStart();
    bool isBankRupt(const ClientInfo& client);
    bool isClientInBankruptList(int64_t participantId) const;
    std::vector<int64_t> clearBankRuptClientVector();
    // Removes participants who missed too many turns. Turns that a player misses while their seat is kept for a
    // reconnect don't count.
    void kickOutIdle();
    // Returns whether a player who decided something knew the present round or, with `isForTurn`, the present turn.
    // Otherwise the network has held their message back, and it must not count. `newestTurn` is the start of the newest
    // turn that they had seen, or 0 from older apps, whose messages always count.
    bool isUpToDate(int64_t newestTurn, bool isForTurn) const;

    // These functions collect changes to participants' chips, and apply them later. What `kind` means depends on the
    // game.
    void addPendingDeltaAmount(int64_t participantId, int32_t kind, int64_t amount);
    void applyAllPendingDeltaAmounts();
    void applyPendingDeltaForHand(int64_t participantId, int32_t kind);
    void applyDeltaToHandAndClientInfo(int64_t participantId, int64_t amount);
    // These functions collect clients' actions, which the room executes later.
    void addPendingBetActionFromClient(int64_t participantId, int32_t cardSetIndex, int64_t amount, ActionType action);
    std::vector<ParticipantAction> getAllPendingBetActionFromClient() const { return pendingBetActions; }
    void clearAllPendingBetActionFromClient() { pendingBetActions.clear(); }

    // Copy the balances of the hands to the client records.
    void syncHandMoneyToClientInfo(int64_t participantId);
    void syncHandMoneyToClienfoForAll();
    bool allReadyToDeal() const;

    const int64_t id;
    // The game and its variation. Set by the derived classes.
    EGameId gameId = EGameId::INVALID;
    EGameVariation gameVariation;
    ERoomType roomType = ERoomType::PKR_NORMAL;
    std::shared_ptr<VADGameStateClass> gameState;
    // How long the game waits in its current phase, in milliseconds.
    double waitTime = 0;
    bool gameStateBroadcastPending = false;
    bool clientListBroadcastPending = false;
    // If set, the server sends bankruptcy notices or final tournament places, after the state that explains them.
    bool bankruptcyNoticePending = false;

    // Seated players in the order in which they sat down, without bots.
    std::vector<int64_t> players;
    std::vector<int64_t> spectators;
    std::vector<int64_t> waitingPlayers;
    std::vector<int64_t> bankruptPlayers;
    // Players who missed too many turns. They are disconnected after the next broadcast.
    std::vector<int64_t> kickedIdlePlayers;
    // The records of all players in the room, by their client id.
    std::map<int64_t, std::shared_ptr<ClientInfo>> clients;
    std::vector<std::shared_ptr<Bot>> bots;

    // Seconds since 1970.
    int64_t creationTime;
    int64_t firstPlayerJoinTime = 0;
    int64_t lastWaitingJoinTime = 0;
    int64_t playersJoinedCount = 0;
    int64_t botsJoinedCount = 0;
    // Start of the current phase and of the current turn, in milliseconds since 1970.
    int64_t lastStateChangeTime = 0;
    int64_t turnStartTime = 0;

    int64_t minBuyIn;
    // The most chips that a player may bring, or the largest possible number if there is no limit.
    int64_t maxBuyIn;
    std::shared_ptr<RoomStats> roomStats;
    RoomFriendSetManager friendSets;
    // Number of the current hand, starting with 0. Only poker rooms count their hands.
    int32_t roundCounter = -1;
    // True if only hackers are seated here (see ClientInfo::isHacker).
    bool isHackerRoom = false;

protected:
    // Removes participants who are out of chips, and bots that have too many. The players are notified.
    void removeHandsThatLeave();
    // Seats players who have bought in again, without waiting for the start of the next round.
    void seatWhoBoughtIn();
    // Returns whether a player is disconnected and must sit out. They keep their seat but must not lose chips: if they
    // never return, their wallet keeps the last balance that their app received. Always false in tournaments, whose
    // chips aren't worth anything.
    bool isAway(int64_t participantId);
    // Folds the hands of disconnected players. Call it at the start of a round, before the deal. Returns how many
    // participants play.
    int letAwaySitOut(ActionType folded);

    // Implements getBuyInMoneyRejectReason() for games in which only players without chips may buy in again. The
    // reasons contain the game's name.
    std::string getRejectReasonUnlessBroke(int64_t participantId, int64_t amount, const std::string& game);

    // For tournaments, which add bots one by one while they wait for players. Returns whether the next bot may join
    // now, and if so, sets lastJoinTime to the current time.
    bool isTournamentBotDue(int64_t& lastJoinTime, int32_t fillingPhase) const;
    // Call this before a tournament locks its room and starts. Removes all players who are disconnected, and returns
    // whether there were any. They can't return, but don't lose their entry fee, since their apps only take it once
    // they see that the room is locked.
    bool takeOutWhoseLineIsLost();
    // Returns whether a player's app has sent no ping since this time, in milliseconds since 1970. If so, wait before
    // locking a tournament's room, since the app might not be notified. It will soon either respond or be disconnected.
    // Ignores apps that never send pings, and returns false if pings are disabled.
    bool isSomebodySilent(int64_t since) const;
    // Call this when a tournament's table is full. Returns true once the players have had enough time to respond since
    // the first call. Then lock the room without waiting any longer, since unresponsive players who leave and come back
    // could delay the start forever.
    bool isLockOverdue();
    // Sets the ranks of the participants at the table. Those who have left rank behind them in the same order as
    // before, and never move up.
    void setRanks(std::map<int64_t, int32_t> ranks);
    // Returns the participant's prize. Participants with the same rank share the prizes of all places that they occupy,
    // rounded down. For example, two winners share the prizes of places 1 and 2. The next rank is 2, since ranks have
    // no gaps.
    int64_t getShareOfPrizes(int64_t participantId, const std::function<int64_t(int32_t place)>& prizeOfPlace) const;

    // Returns the bot that plays this hand, or null if it wants to think longer than this time. Always null for
    // players.
    std::shared_ptr<Bot> getBotThatIsReady(const VADHandClass& hand, double milliseconds) const;

    // Returns the milliseconds since the current phase began.
    double elapsed() const;
    // Restarts the timer of the current phase.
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

    // When the table of a tournament was full for the first time, in milliseconds since 1970, or 0.
    int64_t firstFullTime = 0;
    // The seats of players who are out of chips. They get them back after buying in again, if they are still free.
    std::map<int64_t, int64_t> seatsOfBroke;
    // See replaceLookalike().
    std::vector<int64_t> leavingBots;
    std::vector<PendingDelta> pendingDeltas;
    std::vector<ParticipantAction> pendingBetActions;
};
