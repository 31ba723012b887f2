#pragma once

#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/server/GameRoom.h"

#include <optional>
#include <utility>

// A table that plays Teen Patti, round after round. The server calls periodicCheck in every frame. Each call makes at
// most one step through the phases of TeenPattiPhase. Some variations have their own rooms, the others differ only in
// their state.
class TeenPattiGameRoom : public GameRoom {
public:
    using HandPtr = std::shared_ptr<VADHandClass>;

    TeenPattiGameRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
                      const ServerConfig& serverConfig, EGameVariation variation);

    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override;
    void createGameStateOnGameStart() override;
    bool periodicCheck() override;
    void doCleanUpAndRemoveHand(int64_t participantId) override;
    bool isInStateSuitableForUserSwitching() override;

    // Compares the two hands of a side show. The player with the losing hand must fold. If the hands are equal, both
    // stay.
    virtual void declareWinnerOfSideShow(const HandPtr& asking, const HandPtr& asked);
    // Sorts the hands by their scores, the winners first.
    virtual void sortHandsWRTScore(std::vector<HandPtr>& hands) const;
    // Ends the betting if the pot is full, a show was called or only one player is left. Returns true if it did.
    virtual bool checkAndMakeBettingRoundComplete();

    // Applies an action. The cost depends only on the table's state, so `amount` is ignored. If `fromServer` is false,
    // the player's count of missed turns is reset. Returns false if the action was refused.
    bool onBetActionFromClient(int64_t handId, int32_t cardSetIndex, int64_t amount, ActionType action,
                               bool fromServer);
    // Chooses at random how strictly the bots play in the next round. The choice depends on the stakes.
    void setStrictModeForBots();

    // Returns the smallest and the largest buy-in of the table for players who bring this many chips.
    static std::pair<int64_t, int64_t> getBuyInLimits(int64_t buyIn);
    // Logs the stakes.
    static void testLimits();

protected:
    TeenPattiGameState& state() const { return static_cast<TeenPattiGameState&>(*gameState); }

private:
    // What an action costs, and the stake after it.
    struct Bet {
        int64_t cost;
        int64_t stake;
    };

    bool takeStep(double passed);
    // One function for each phase. They return true if the state changed.
    bool startRound();
    bool collectBoot();
    bool startBetting();
    bool checkTurn();
    bool checkSideShow();
    bool compareSideShow();
    bool resumeBetting();
    bool showCards();
    bool settle();
    bool cleanUp();

    // A bot that is almost out of chips usually brings new ones. Returns true if it did.
    bool buyInForBot(const VADHandClass& hand);
    HandPtr scoreCards(const VADHandClass& hand) const;
    // Divides the pot among the best hands.
    void payWinners(const std::vector<HandPtr>& ranked);

    bool applyAction(TeenPattiHand& hand, ActionType action);
    // Applies an action of the player whose turn it is.
    bool applyTurn(TeenPattiHand& hand, ActionType action);
    // Returns the cost of an action and the stake after it, or nothing if the action doesn't belong to a turn or isn't
    // allowed now.
    std::optional<Bet> getBet(const TeenPattiHand& hand, ActionType action) const;
    // Ends the betting or passes the turn on.
    void endTurn();
    int64_t getLimitOfPot() const;
};
