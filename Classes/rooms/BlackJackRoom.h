#pragma once

#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/server/GameRoom.h"

#include <utility>

class BlackJackHand;

// A table that plays Blackjack, round after round, and is its own dealer. The server calls periodicCheck in every
// frame. Each call makes at most one step through the phases of BlackJackPhase.
class BlackJackRoom : public GameRoom {
public:
    BlackJackRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
                  const ServerConfig& serverConfig, EGameVariation variation);

    std::string getBuyInMoneyRejectReason(int64_t participantId, int64_t amount) override;
    // Adds chips that the player buys. If the table is in the betting phase, the player also joins the current round.
    void onBuyInFromUser(int64_t participantId, int64_t amount) override;
    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override;
    void createGameStateOnGameStart() override;
    bool periodicCheck() override;
    void doCleanUpAndRemoveHand(int64_t participantId) override;
    bool isInStateSuitableForUserSwitching() override { return false; }

    // Applies an action at once, or a moment later if it belongs to the player's turn. Set `fromServer` if the room
    // acts for a player whose time has run out, so that the turn counts as missed. Returns false if the action was
    // refused.
    bool onBetActionFromClient(int64_t handId, int32_t cardSetIndex, int64_t amount, ActionType action,
                               bool fromServer);

    // Returns the smallest and the largest buy-in of the table for players who bring this many chips.
    static std::pair<int64_t, int64_t> getBuyInLimits(int64_t buyIn);

private:
    BlackJackGameState& state() const { return static_cast<BlackJackGameState&>(*gameState); }
    std::shared_ptr<BlackJackGameState> sharedState() const {
        return std::static_pointer_cast<BlackJackGameState>(gameState);
    }
    BlackJackHand& dealer() const;

    // takeStep() calls the function for the current phase, one of those below. They return true if the state changed.
    bool takeStep(double passed);
    bool goTo(int32_t phase);
    bool seatPlayers();
    bool openBetting();
    bool checkBets(double passed);
    bool closeBetting();
    bool deal();
    bool decideWhatFollowsTheDeal();
    bool checkInsuranceAnswers(double passed);
    bool peekForBlackjack();
    bool checkTurn(double passed);
    bool carryOutPlannedActions();
    bool markBusts(int32_t nextPhase);
    bool goOnAfterBust();
    bool playDealer();
    bool settle();
    // Pays the results that the current phase has shown.
    bool payResults(int32_t nextPhase);
    // Removes the cards and bets after a round. Returns true if somebody must be told that they are out of chips.
    bool clearTable();
    bool prepareRound();

    bool playBot(const VADHandClass& hand, double passed);
    bool applyAction(BlackJackHand& hand, int64_t amount, ActionType action);
    bool placeBet(BlackJackHand& hand, int64_t amount, ActionType action);
    void dealWhenReady();
    bool answerInsurance(BlackJackHand& hand, bool insures);
    // Adds the action of the player whose turn it is to the room's queue.
    bool planTurn(BlackJackHand& hand, ActionType action);
    void carryOut(BlackJackHand& hand, int32_t set, ActionType action);
    // Moves chips from the stack to the table.
    void putIn(VADHandClass& hand, int64_t amount);

    // Draws a card, face up for everybody.
    VadCardClass& drawCard(VADHandClass& hand, int32_t set);
    // Lets the players act, starting with the one whose turn it is. Their time starts now.
    void playTurns();
    // Passes the turn to the next unfinished set, or to the dealer if there is none. A set that isn't finished keeps
    // the turn.
    void passTurnOn();
    bool isEverybodyOut() const;
    // Lets the dealer check for a blackjack if nobody has to decide about insurance any more. Returns true if so.
    bool startPeekWhenAllAnswered();
    void startPeek();

    // Moves to the first phase that has a result to show, starting with `firstPhase`.
    bool showResultsFrom(int32_t firstPhase);
};
