#pragma once

#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/server/GameRoom.h"

#include <optional>
#include <utility>

// A table that plays Teen Patti, round after round. The server calls periodicCheck in every frame; each call is at most
// one step through the phases of TeenPattiPhase. Some variations have rooms of their own, the others differ only in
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

    // The hand that is beaten packs; equal hands stay both.
    virtual void declareWinnerOfSideShow(const HandPtr& asking, const HandPtr& asked);
    // Winners first.
    virtual void sortHandsWRTScore(std::vector<HandPtr>& hands) const;
    // Ends the betting when the pot is full or nobody is left to bet. True when it did.
    virtual bool checkAndMakeBettingRoundComplete();

    // Applies an action; what it costs follows from the state alone. False when it was refused.
    bool onBetActionFromClient(int64_t handId, int32_t cardSetIndex, int64_t amount, ActionType action,
                               bool fromServer);
    // Draws for one round how strict the bots play. It depends on the stakes.
    void setStrictModeForBots();

    // The smallest and the largest buy-in of the table that suits the money.
    static std::pair<int64_t, int64_t> getBuyInLimits(int64_t buyIn);
    // Lists the stakes on the standard output.
    static void testLimits();

protected:
    TeenPattiGameState& state() const { return static_cast<TeenPattiGameState&>(*gameState); }

private:
    // What an action costs, and the stake afterwards.
    struct Bet {
        int64_t cost;
        int64_t stake;
    };

    bool takeStep(double passed);
    // One for each phase. True when the state changed.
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

    // A bot that is nearly broke mostly brings new chips.
    bool buyInForBot(const VADHandClass& hand);
    HandPtr scoreCards(const VADHandClass& hand) const;
    // The best hands share the pot.
    void payWinners(const std::vector<HandPtr>& ranked);

    bool applyAction(TeenPattiHand& hand, ActionType action);
    // The actions of whoever has the turn.
    bool applyTurn(TeenPattiHand& hand, ActionType action);
    // Nothing for what is no turn, or not allowed now.
    std::optional<Bet> getBet(const TeenPattiHand& hand, ActionType action) const;
    // Ends the betting, or moves the turn on.
    void endTurn();
    int64_t getLimitOfPot() const;
};
