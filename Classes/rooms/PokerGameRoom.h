#pragma once

#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/GameRoom.h"

#include <initializer_list>
#include <optional>
#include <utility>

class RCGamePlayRecord;
struct PotClaim;

// A table that plays Texas Hold'em, hand after hand. The server calls periodicCheck in every frame; each call is at
// most one step through the phases of PokerPhase. Bets come from clients, bots and actions that were chosen ahead.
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

    // Ends the betting round when everybody has acted. True when it did.
    virtual bool checkAndMakeBettingRoundComplete();
    // Called at the start of every round, for blinds that rise.
    virtual void incrementMinBetOnRoundFinish() {}

    // Applies the action of whoever has the turn; the amount is what he puts in now. False when it was refused.
    bool onBetActionFromClient(int64_t handId, int32_t cardSetIndex, int64_t amount, ActionType action);
    // Chooses an action ahead of the turn, or takes the choice back. The player says which table he saw; true when
    // everybody must get the state.
    bool onForwardBetActionFromClient(int64_t handId, int32_t code, int32_t boardCards, int64_t currentBet, bool set);
    void clearForwardBettings();
    void clearForwardBettingsOnRaise();
    // Whether nobody has to act any more, as if the hands with these ids were not there.
    bool checkBettingRoundComplete(std::initializer_list<int64_t> leftOut) const;

    // The smallest and the largest buy-in of the table that suits the money.
    static std::pair<int64_t, int64_t> getBuyInLimits(int64_t buyIn);
    int64_t calculateBotBuyIn() const;
    // Gives a new bot its level: who plays here decides how strong it may be.
    void setBotsAggressionAndIQ(const std::shared_ptr<Bot>& bot) const;
    static void setBotLevel0(const std::shared_ptr<Bot>& bot);
    static void setBotLevel1(const std::shared_ptr<Bot>& bot);
    static void setBotLevel2(const std::shared_ptr<Bot>& bot);
    static void setBotLevel3(const std::shared_ptr<Bot>& bot);
    static void setBotLevel4(const std::shared_ptr<Bot>& bot);

    // Lists the stakes and their rake on the standard output.
    void testLimits() const;

    // The record of the running hand; null unless the configuration asks for records.
    const std::shared_ptr<RCGamePlayRecord>& getGamePlayRecord() const { return gamePlayRecord; }

protected:
    PokerGameState& state() const { return static_cast<PokerGameState&>(*gameState); }
    // Puts the state in place and adds the hands of board and pot.
    void installGameState(std::shared_ptr<PokerGameState> newState);

    // They do nothing without a record. Each hand begins a new one.
    void updateRecordOnGameStart();
    void updateRecordOnCardAddedToTable();
    void updateRecordOnPlayerAction(int64_t handId, ActionType action, int64_t amount);
    void updateRecordOnPlayerWin(int64_t handId, int64_t amount);

private:
    // One for each phase, and for each way in which a turn ends. True when the state changed.
    bool checkTurn();
    bool playBotTurn(VADHandClass& hand);
    bool playForwardBet(VADHandClass& hand);
    // Whether the player sees his chips go. Where players are pinged, he has answered since his turn began.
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

    // Ends the round as checkAndMakeBettingRoundComplete does, but leaves the time of whoever has the turn as it was:
    // others must not be able to stretch it.
    bool endBettingRoundWhenComplete();

    // What the action takes from the hand; none for an action that poker does not know.
    std::optional<int64_t> getCost(const VADHandClass& hand, int64_t amount, ActionType action) const;
    // What one player has bet above all others comes back to him.
    void returnUnmatchedBet();
    void takeOutCertainShare(const VADHandClass& leaver);

    // Of those who have not folded. Each gets a score hand.
    std::vector<PotClaim> scoreRemainingHands();
    void payPots(std::vector<PotClaim> claims);
    void pay(VADHandClass& hand, int64_t amount);
    void endTournamentWhenOver();

    std::shared_ptr<RCGamePlayRecord> gamePlayRecord;
};
