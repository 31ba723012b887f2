#pragma once

#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/GameRoom.h"

#include <initializer_list>
#include <optional>
#include <utility>

class RCGamePlayRecord;
struct PotClaim;

// A table that plays Texas Hold'em, hand after hand. The server calls periodicCheck in every frame. Each call makes at
// most one step through the phases of PokerPhase. Bets come from clients, from bots, and from actions that players have
// chosen ahead of their turn.
class PokerGameRoom : public GameRoom {
public:
    PokerGameRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
                  const ServerConfig& serverConfig, EGameVariation variation);
    ~PokerGameRoom() override;

    std::string getBuyInMoneyRejectReason(int64_t participantId, int64_t amount) override;
    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override;
    void createGameStateOnGameStart() override;
    bool periodicCheck() override;
    void doCleanUpAndRemoveHand(int64_t participantId) override;
    bool isInStateSuitableForUserSwitching() override;

    // Ends the betting round if everybody has acted. Returns true if it did.
    virtual bool checkAndMakeBettingRoundComplete();
    // Called at the start of every round, so that tournaments can raise the blinds.
    virtual void incrementMinBetOnRoundFinish() {}

    // Applies the action of the player whose turn it is. `amount` is what they put in now. Returns false if it was
    // refused.
    bool onBetActionFromClient(int64_t handId, int32_t cardSetIndex, int64_t amount, ActionType action);
    // Stores the action that a player chooses ahead of their turn, or cancels it if `set` is false. `code` is the
    // action's number, see ForwardBet in PokerGameRoom.cpp. `boardCards` is the number of board cards and `currentBet`
    // the bet that the player saw when they chose. If the table has changed since then, the choice is ignored. Returns
    // true if everybody must get the state.
    bool onForwardBetActionFromClient(int64_t handId, int32_t code, int32_t boardCards, int64_t currentBet, bool set);
    void clearForwardBettings();
    void clearForwardBettingsOnRaise();
    // Returns whether nobody has to act any more. Ignores the hands with these ids.
    bool checkBettingRoundComplete(std::initializer_list<int64_t> leftOut) const;

    // Returns the smallest and the largest buy-in of the table for players who bring this many chips.
    static std::pair<int64_t, int64_t> getBuyInLimits(int64_t buyIn);
    int64_t calculateBotBuyIn() const;
    // Gives a new bot its level. It depends on the player in whose app the server runs, or otherwise on the stakes.
    void setBotsAggressionAndIQ(const std::shared_ptr<Bot>& bot) const;
    static void setBotLevel0(const std::shared_ptr<Bot>& bot);
    static void setBotLevel1(const std::shared_ptr<Bot>& bot);
    static void setBotLevel2(const std::shared_ptr<Bot>& bot);
    static void setBotLevel3(const std::shared_ptr<Bot>& bot);
    static void setBotLevel4(const std::shared_ptr<Bot>& bot);

    // Logs the stakes and their rake.
    void testLimits() const;

    // Returns the record of the current hand, or null if the configuration doesn't ask for records.
    const std::shared_ptr<RCGamePlayRecord>& getGamePlayRecord() const { return gamePlayRecord; }

protected:
    PokerGameState& state() const { return static_cast<PokerGameState&>(*gameState); }
    // Sets the state and adds the hands of the board and the pot.
    void installGameState(std::shared_ptr<PokerGameState> newState);

    // These functions record the current hand. updateRecordOnGameStart() starts a new record, the others add to it.
    // They do nothing if the configuration doesn't ask for records.
    void updateRecordOnGameStart();
    void updateRecordOnCardAddedToTable();
    void updateRecordOnPlayerAction(int64_t handId, ActionType action, int64_t amount);
    void updateRecordOnPlayerWin(int64_t handId, int64_t amount);

private:
    // One function for each phase, and for each way in which a turn ends. They return true if the state changed.
    bool checkTurn();
    bool playBotTurn(VADHandClass& hand);
    bool playForwardBet(VADHandClass& hand);
    // Returns whether the player's app is still connected, so that it's notified if their chips are bet. An app that
    // sends pings must have sent one since the turn began.
    bool isWatching(const VADHandClass& hand);
    bool foldOnTimeout(VADHandClass& hand);
    bool collectBets();
    bool dealNextStreet();
    bool startBettingRound();
    bool runOutBoard();
    bool openCards();
    bool settle();
    bool cleanUp();
    bool startRound();

    // Ends the round like checkAndMakeBettingRoundComplete, but doesn't restart the time of the current turn.
    // Otherwise, other players could give that player more time.
    bool endBettingRoundWhenComplete();

    // Returns what the action costs the hand, or nothing if poker doesn't have this action.
    std::optional<int64_t> getCost(const VADHandClass& hand, int64_t amount, ActionType action) const;
    // Gives back the part of the highest bet that nobody has matched.
    void returnUnmatchedBet();
    void takeOutCertainShare(const VADHandClass& leaver);

    // Adds the result of each player who hasn't folded to the state's scoreHands. Returns their claims to the pot.
    std::vector<PotClaim> scoreRemainingHands();
    void payPots(std::vector<PotClaim> claims);
    void pay(VADHandClass& hand, int64_t amount);
    void endTournamentWhenOver();

    std::shared_ptr<RCGamePlayRecord> gamePlayRecord;
};
