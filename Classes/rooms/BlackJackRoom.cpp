/*
 * Runs the table through its rounds as a state machine. periodicCheck() passes the elapsed time to
 * takeStep(), which calls the method for the current phase once its wait is over. A method that
 * changes something returns true, and that restarts the clock. Phases of variable length wait for
 * waitTime, which an earlier step has to set. settle() works out all payments at once but only
 * queues them, and the result phases then pay them group by group, until clearTable() pays the
 * rest.
 */
#include "Classes/rooms/BlackJackRoom.h"

#include "Classes/cards/TableTime.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/BlackjackBot.h"
#include "Classes/rooms/BlackjackGameStateUtils.h"
#include "Classes/rooms/Stakes.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerConfig.h"

namespace {

using StatusText = VADHandClass::StatusText;

// How long the phases last, in milliseconds.
constexpr double beforeSeating = 1000;
constexpr double beforeBets = 2000;
constexpr double beforeDealing = 1000;
constexpr double dealTime = 2500;
constexpr double dealTimeForEach = 1150;
constexpr double beforeAnswers = 1000;
constexpr double peekTime = 2000;
constexpr double bustTime = 2000;
constexpr double afterBustTime = 3000;
constexpr double dealerCardTime = 2000;
constexpr double dealerTimeAfterBust = 0.5;
// Time before the dealer plays if all players have a blackjack, so that nobody has a turn.
constexpr double beforeDealerPlays = 500;
constexpr double dealerBustTime = 2000;
constexpr double beforeSettling = 3000;
constexpr double losersTime = 3000;
constexpr double winnersTime = 4000;
constexpr double winnersPaidTime = 2000;
constexpr double pushesTime = 2000;
constexpr double clearingTime = 2000;
// Time until the next round is prepared, counted from the start of the clearing phase, or from when a player is
// notified that they are out of chips.
constexpr double clearedTime = 3000;
// If all players are out of the round, the table is cleared after this time, without waiting for the dealer.
constexpr double whenEverybodyIsOut = 2000;

constexpr int64_t buyInLimits[] = {1'000, 10'000'000'000, 10'000'000'000'000, 100'000'000'000'000'000};
constexpr int64_t minimumBet = 100;

// A bot brings leastBotChips, plus moreBotChips multiplied by a random number from 0 to 9.
constexpr int64_t leastBotChips = 50'000;
// With a factor from 0 to 9, a bot brings 50,000 to 4,505,000 chips, in steps of 495,000.
constexpr int64_t moreBotChips = 495'000;

// A 17 with an ace counted as eleven is enough, since playDealer() compares getBestSum().
constexpr int dealerStandsFrom = 17;

BlackJackHand& asBlackJack(const std::shared_ptr<VADHandClass>& hand) {
    return static_cast<BlackJackHand&>(*hand);
}

} // namespace

BlackJackRoom::BlackJackRoom(int32_t roomId, bool joinExistingRoom, int64_t minimumBuyIn, int64_t maximumBuyIn,
                             const ServerConfig& serverConfig, EGameVariation variation)
    : GameRoom(roomId, joinExistingRoom, minimumBuyIn, maximumBuyIn, serverConfig, variation) {
    gameId = EGameId::BLACKJACK;
}

// A negative amount gives the range from 0 to -1, which contains nothing.
std::pair<int64_t, int64_t> BlackJackRoom::getBuyInLimits(int64_t buyIn) {
    return buyIn < 0 ? std::pair<int64_t, int64_t>{0, -1} : buyInBand(buyInLimits, buyIn);
}

std::string BlackJackRoom::getBuyInMoneyRejectReason(int64_t participantId, int64_t amount) {
    return getRejectReasonUnlessBroke(participantId, amount, "blackjack");
}

std::shared_ptr<Bot> BlackJackRoom::createNewBot(int64_t botId, int64_t userId, const std::string& name) {
    return std::make_shared<BlackjackBot>(botId, userId, name, leastBotChips + engine::random31() % 10 * moreBotChips);
}

void BlackJackRoom::createGameStateOnGameStart() {
    gameState = std::make_shared<BlackJackGameState>(config.max_players_in_room, minimumBet, minBuyIn, maxBuyIn,
                                                     config.bet_timout);
    gameState->phase = BlackJackPhase::created;
}

BlackJackHand& BlackJackRoom::dealer() const {
    return static_cast<BlackJackHand&>(*gameState->getHandById(VADHandClass::dealerId));
}

// While a step returns false the clock keeps running, so the wait adds up across calls until one
// of them changes the state.
bool BlackJackRoom::periodicCheck() {
    if (!gameState || !takeStep(elapsed()))
        return false;
    stamp();
    return true;
}

bool BlackJackRoom::takeStep(double passed) {
    const int32_t phase = state().phase;
    // The clearing phase must be excepted. Its own wait is also 2000 milliseconds, so this branch
    // would restart it each time before clearTable() could run.
    if (passed >= whenEverybodyIsOut && phase != BlackJackPhase::clearing && phase != BlackJackPhase::cleared &&
        isEverybodyOut()) {
        state().phase = BlackJackPhase::clearing;
        return true;
    }
    switch (phase) {
    case BlackJackPhase::created:
        return passed >= beforeSeating && seatPlayers();
    case BlackJackPhase::seated:
        return openBetting();
    case BlackJackPhase::betting:
        return passed >= beforeBets && checkBets(passed);
    case BlackJackPhase::dealing:
        return passed >= waitTime && deal();
    case BlackJackPhase::dealt:
        return passed >= waitTime && decideWhatFollowsTheDeal();
    case BlackJackPhase::turn:
        return checkTurn(passed);
    case BlackJackPhase::action:
        return passed >= waitTime && carryOutPlannedActions();
    case BlackJackPhase::bust:
        return passed >= bustTime && markBusts(BlackJackPhase::afterBust);
    case BlackJackPhase::afterBust:
        return passed >= afterBustTime && goOnAfterBust();
    case BlackJackPhase::insurance:
        return passed >= beforeAnswers && checkInsuranceAnswers(passed);
    case BlackJackPhase::peek:
        return passed >= peekTime && peekForBlackjack();
    case BlackJackPhase::dealerPlays:
        return passed >= waitTime && playDealer();
    case BlackJackPhase::dealerBust:
        return passed >= dealerBustTime && markBusts(BlackJackPhase::afterDealerBust);
    case BlackJackPhase::afterDealerBust:
        return passed >= dealerBustTime && goTo(BlackJackPhase::settling);
    case BlackJackPhase::settling:
        return passed >= beforeSettling && settle();
    case BlackJackPhase::losers:
        return passed >= losersTime && showResultsFrom(BlackJackPhase::winners);
    case BlackJackPhase::winners:
        return passed >= winnersTime && payResults(BlackJackPhase::winnersPaid);
    case BlackJackPhase::winnersPaid:
        return passed >= winnersPaidTime && showResultsFrom(BlackJackPhase::pushes);
    case BlackJackPhase::pushes:
        return passed >= pushesTime && payResults(BlackJackPhase::clearing);
    case BlackJackPhase::clearing:
        return passed >= clearingTime && clearTable();
    case BlackJackPhase::cleared:
        return passed >= clearedTime && prepareRound();
    default:
        return false;
    }
}

bool BlackJackRoom::goTo(int32_t phase) {
    state().phase = phase;
    return true;
}

bool BlackJackRoom::seatPlayers() {
    addRemoveHandsOnStart();
    return goTo(BlackJackPhase::seated);
}

bool BlackJackRoom::openBetting() {
    turnStartTime = tableMillis();
    // Tell clients that join or reconnect during the betting when it began.
    dealer().turnStartTime = turnStartTime;
    return goTo(BlackJackPhase::betting);
}

bool BlackJackRoom::checkBets(double passed) {
    // The limit counts from turnStartTime, which is set once when the betting opens. The elapsed
    // time in passed starts again with each confirmed bet, so it would let the betting drag on.
    if (tableMillis() - turnStartTime >= state().betTimeout)
        return closeBetting();
    bool changed = false;
    for (const auto& hand : state().hands) {
        // playBot() stands before changed, so that one bot's move doesn't keep the other bots from
        // being asked in the same step.
        if (hand->getBetState(0) == ActionType::NONE)
            changed = playBot(*hand, passed) || changed;
    }
    return changed;
}

bool BlackJackRoom::closeBetting() {
    for (const auto& hand : state().hands) {
        if (hand->id < 1 || hand->betStates[0] != ActionType::NONE)
            continue;
        // Chips on the table count as a bet, even if the player didn't confirm it.
        if (hand->betAmounts[0] > 0) {
            hand->betStates[0] = ActionType::DEAL;
        } else {
            hand->betStates[0] = ActionType::SIT_OUT;
            ++hand->timeoutCount;
        }
    }
    // Comes after the loop, so that the deadline just missed already counts, and because removing
    // hands would disturb the iteration.
    kickOutIdle();
    state().setCurrentTurnToFirstPlayer(false);
    return goTo(BlackJackPhase::dealing);
}

VadCardClass& BlackJackRoom::drawCard(VADHandClass& hand, int32_t set) {
    const auto deck = state().getHandById(VADHandClass::deckId);
    if (deck->getNumCards(0) == 0)
        deck->initializeHandWithFullDeck(true, 0);
    VadCardClass& card = hand.drawFrom(*deck, set);
    card.setFaceUpPublic(true);
    return card;
}

bool BlackJackRoom::deal() {
    for (const auto& hand : state().hands) {
        const bool isDealer = hand->id == VADHandClass::dealerId;
        if (!isDealer && (hand->id < 1 || hand->getBetState(0) == ActionType::SIT_OUT))
            continue;
        drawCard(*hand, 0);
        drawCard(*hand, 0).setFaceUpPublic(!isDealer);
    }
    // With three participants the wait is 3 * 1150 + 2500 = 5950 milliseconds.
    waitTime = static_cast<double>(players.size() + bots.size()) * dealTimeForEach + dealTime;
    return goTo(BlackJackPhase::dealt);
}

bool BlackJackRoom::decideWhatFollowsTheDeal() {
    // A face-up ten or face card can still belong to a blackjack, so the dealer peeks before
    // anybody acts. With a face-up ace, players first decide about insurance. With any other card
    // no blackjack is possible, so the turns begin.
    const bool dealerMayHaveBlackjack = VadCardClass::getRank10FromId(dealer().cardSets[0].at(0)->id) == 10;
    if (state().isInsuranceAvailableForCurrentHand())
        state().phase = BlackJackPhase::insurance;
    else
        state().phase = dealerMayHaveBlackjack ? BlackJackPhase::peek : BlackJackPhase::turn;
    state().setCurrentTurnToFirstPlayer(false);
    // passTurnOn() also matters before insurance and peeking. If all players in the round have a
    // blackjack, it replaces the phase with dealerPlays, because nobody has anything to decide.
    if (state().phase == BlackJackPhase::turn)
        playTurns();
    else
        passTurnOn();
    waitTime = beforeDealerPlays;
    return true;
}

bool BlackJackRoom::checkInsuranceAnswers(double passed) {
    bool changed = false;
    for (const auto& hand : state().hands) {
        if (!asBlackJack(hand).isAskedForInsurance())
            continue;
        // Whoever hasn't answered in time declines. The time starts again with each answer, so the
        // limit counts from the last one.
        if (passed >= static_cast<double>(state().betTimeout))
            asBlackJack(hand).setInsuranceStatus(EInsuranceStatus::DECLINED, 0);
        else if (!playBot(*hand, passed))
            continue;
        changed = true;
    }
    // The call stands first so that it runs even if changed is true. It also moves the table on if
    // the last undecided player has left.
    return startPeekWhenAllAnswered() || changed;
}

bool BlackJackRoom::startPeekWhenAllAnswered() {
    if (state().phase != BlackJackPhase::insurance ||
        std::ranges::any_of(state().hands, [](const auto& hand) { return asBlackJack(hand).isAskedForInsurance(); }))
        return false;
    startPeek();
    return true;
}

void BlackJackRoom::startPeek() {
    state().phase = BlackJackPhase::peek;
    state().setCurrentTurnToFirstPlayer(false);
}

bool BlackJackRoom::peekForBlackjack() {
    waitTime = dealerCardTime;
    // With a blackjack the players get no turns. The dealer shows the hidden card, has 21, and the
    // table settles.
    if (dealer().isBlackjackAtSetIndex(0))
        return goTo(BlackJackPhase::dealerPlays);
    playTurns();
    return true;
}

// Has to run before the turn passes on, since a set busted by a hit still has the state HIT, which
// doesn't count as finished.
bool BlackJackRoom::markBusts(int32_t nextPhase) {
    BlackjackGameStateUtils::checkAndMarkAllBustSets(sharedState());
    return goTo(nextPhase);
}

bool BlackJackRoom::goOnAfterBust() {
    waitTime = dealerTimeAfterBust;
    playTurns();
    return true;
}

// Each call shows one card, and the phase stays until the dealer has finished. With a ten and a
// hidden six, the first call turns the six for 16. The next, 2000 milliseconds later, draws, and a
// five gives 21 and ends the drawing.
bool BlackJackRoom::playDealer() {
    BlackJackHand& hand = dealer();
    const auto& cards = hand.cardSets[0];
    if (cards.size() == 2 && !cards[1]->faceUpPublic)
        cards[1]->setFaceUpPublic(true);
    else
        drawCard(hand, 0);

    // Checked before the stand limit, because a busted total such as 24 also reaches 17 and would
    // skip the bust phases.
    if (hand.isBusted(0))
        return goTo(BlackJackPhase::dealerBust);
    if (hand.getBestSum(0) >= dealerStandsFrom)
        return goTo(BlackJackPhase::settling);
    waitTime = dealerCardTime;
    return true;
}

// Stores each set's outcome and amount in a score hand and queues the amount under its set index.
// After a split with bets of 100 each, against a dealer's 19, a set of 20 queues 200 and one of 18
// queues 0.
bool BlackJackRoom::settle() {
    roomStats->onRoundOver();
    for (const auto& hand : state().hands) {
        if (hand->id < 1)
            continue;
        const auto scoreHand = state().addScoreHand(hand->id);
        const auto sets = static_cast<int32_t>(hand->cardSets.size());
        scoreHand->setNumberOfCardSets(sets);
        for (int32_t set = 0; set < sets; ++set) {
            const auto [outcome, amount] =
                asBlackJack(hand).getResult(set, dealer().getBestSum(0), dealer().isBlackjackAtSetIndex(0));
            const auto index = static_cast<size_t>(set);
            scoreHand->betAmounts[index] = amount;
            scoreHand->betStates[index] = static_cast<ActionType>(outcome);
            scoreHand->statusText = outcome;
            addPendingDeltaAmount(hand->id, set, amount);
        }
    }
    roomStats->onMoneyDistributionComplete(*this, gameState);
    return showResultsFrom(BlackJackPhase::losers);
}

// Relies on the phase numbers rising from losers to winners to pushes. If there are only pushes, a
// call with winners goes straight to them. With nothing left to show, the clearing starts.
bool BlackJackRoom::showResultsFrom(int32_t firstPhase) {
    constexpr std::pair<int32_t, bool (*)(const BlackjackGameStateUtils::StatePtr&)> results[] = {
        {BlackJackPhase::losers, BlackjackGameStateUtils::isThereAnyLoser},
        {BlackJackPhase::winners, BlackjackGameStateUtils::isThereAnyWinner},
        {BlackJackPhase::pushes, BlackjackGameStateUtils::isThereAnyPushedState},
    };
    for (const auto& [phase, hasResults] : results) {
        if (phase >= firstPhase && hasResults(sharedState()))
            return goTo(phase);
    }
    return goTo(BlackJackPhase::clearing);
}

// Compares outcomes with the current phase, so the phase may change only after the loop. Set
// indices match those under which settle() queued the amounts.
bool BlackJackRoom::payResults(int32_t nextPhase) {
    for (const auto& scoreHand : state().scoreHands) {
        for (size_t set = 0; set < scoreHand->betStates.size(); ++set) {
            const auto outcome = static_cast<StatusText>(scoreHand->betStates[set]);
            if (BlackJackHand::getPhaseOfOutcome(outcome) == state().phase)
                applyPendingDeltaForHand(scoreHand->id, static_cast<int32_t>(set));
        }
    }
    return goTo(nextPhase);
}

bool BlackJackRoom::clearTable() {
    // Pay the results that haven't been paid yet.
    applyAllPendingDeltaAmounts();
    clearAllPendingBetActionFromClient();
    for (const auto& hand : state().hands) {
        if (hand->id >= 1 || hand->id == VADHandClass::dealerId)
            hand->clearAll();
    }
    state().phase = BlackJackPhase::cleared;
    // If a player has run out of chips, return true to notify them now, since they can buy in until the next deal.
    // Otherwise, clients get the empty table together with the next round.
    const size_t broke = bankruptPlayers.size();
    // The count is taken beforehand because this call can add to bankruptPlayers. If the method
    // returns false, the clock runs on, so the next round is prepared at 3000 milliseconds, 1000
    // after the clearing at 2000.
    removeHandsThatLeave();
    return bankruptPlayers.size() > broke;
}

void BlackJackRoom::onBuyInFromUser(int64_t participantId, int64_t amount) {
    GameRoom::onBuyInFromUser(participantId, amount);
    if (gameState && state().phase == BlackJackPhase::betting)
        seatWhoBoughtIn();
}

bool BlackJackRoom::prepareRound() {
    state().removeAllScoreHands();
    for (const auto& hand : state().hands) {
        hand->clearAll();
        hand->totalBet = 0;
    }
    state().collectAllToDeckAndFlush();
    addRemoveHandsOnStart();
    // Follows the change of hands, because the first player may be a new one.
    state().setCurrentTurnToFirstPlayer(false);
    // This wait is for the dealing phase. The betting in between doesn't use waitTime.
    waitTime = beforeDealing;
    return openBetting();
}
