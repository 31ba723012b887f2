#pragma once

#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/server/GameRoom.h"

#include <utility>

class BlackJackHand;

// A table that plays Blackjack, round after round, and is its own dealer. The server calls periodicCheck in every
// frame; each call is at most one step through the phases of BlackJackPhase.
class BlackJackRoom : public GameRoom {
public:
    BlackJackRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
                  const ServerConfig& serverConfig, EGameVariation variation);

    std::string getBuyInMoneyRejectReason(int64_t participantId, int64_t amount) override;
    // While bets are open he plays at once.
    void onBuyInFromUser(int64_t participantId, int64_t amount) override;
    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override;
    void createGameStateOnGameStart() override;
    bool periodicCheck() override;
    void doCleanUpAndRemoveHand(int64_t participantId) override;
    bool isInStateSuitableForUserSwitching() override { return false; }

    // Applies an action, or plans it: cards move a moment later. False when it was refused.
    bool onBetActionFromClient(int64_t handId, int32_t cardSetIndex, int64_t amount, ActionType action,
                               bool fromServer);

    // The smallest and the largest buy-in of the table that suits the money.
    static std::pair<int64_t, int64_t> getBuyInLimits(int64_t buyIn);

private:
    BlackJackGameState& state() const { return static_cast<BlackJackGameState&>(*gameState); }
    std::shared_ptr<BlackJackGameState> sharedState() const {
        return std::static_pointer_cast<BlackJackGameState>(gameState);
    }
    BlackJackHand& dealer() const;

    // One for each phase. True when the state changed.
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
    // Those that the phase has shown.
    bool payResults(int32_t nextPhase);
    // True when somebody has to be told that he is broke.
    bool clearTable();
    bool prepareRound();

    bool playBot(const VADHandClass& hand, double passed);
    bool applyAction(BlackJackHand& hand, int64_t amount, ActionType action);
    bool placeBet(BlackJackHand& hand, int64_t amount, ActionType action);
    void dealWhenReady();
    bool answerInsurance(BlackJackHand& hand, bool insures);
    // The action of whoever has the turn waits in the room's queue.
    bool planTurn(BlackJackHand& hand, ActionType action);
    void carryOut(BlackJackHand& hand, int32_t set, ActionType action);
    // Moves chips from the stack to the table.
    void putIn(VADHandClass& hand, int64_t amount);

    // Face up to everybody.
    VadCardClass& drawCard(VADHandClass& hand, int32_t set);
    // The players act, from the one who has the turn on: his time begins.
    void playTurns();
    // Gives the turn to the next set that is still to be played, or to the dealer when there is none. A set that is not
    // finished keeps the turn.
    void passTurnOn();
    bool isEverybodyOut() const;
    // True when nobody is left to ask; the dealer looks at his cards then.
    bool startPeekWhenAllAnswered();
    void startPeek();

    // To the first phase from here on in which somebody has a result to see.
    bool showResultsFrom(int32_t firstPhase);
};
