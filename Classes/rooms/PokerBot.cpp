/*
 * Decides how a poker bot bets and how long it seems to think. getBetAction estimates the chance
 * to win, lets makeOrChangeStrategy update the plan for the hand, and then weighs a raise before a
 * check, call or fold. Random traits drawn at construction shift the chance, the aggression, the
 * bluffing and the delay, so bots with equal settings play differently. The strategy and the list
 * of discarded ones last until resetOnRoundStart.
 */
#include "Classes/rooms/PokerBot.h"

#include "Classes/cards/TableTime.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/PokerBotUtils.h"
#include "engine/core/Core.h"

namespace {

using HandPtr = std::shared_ptr<VADHandClass>;
using CardSet = VADHandClass::CardSet;

// From this minimum buy-in on, good bots play more carefully.
constexpr int64_t highStakes = 500'000'000'000;
// From this minimum buy-in on, good bots play even more carefully.
constexpr int64_t highestStakes = 1'000'000'000'000;

int32_t draw(int32_t count) {
    return engine::random31() % count;
}

// draw(100) gives 0 to 99, so 15 percent means the draws 0 to 14.
bool chance(int32_t percent) {
    return draw(100) < percent;
}

// Returns a reference, so a missing hand needs an empty set that outlives the call. Callers can
// then ask for the size without checking for null.
const CardSet& cardsOf(const HandPtr& hand) {
    static const CardSet none;
    return hand && !hand->cardSets.empty() ? hand->cardSets[0] : none;
}

} // namespace

PokerBot::PokerBot(int64_t id, int64_t botUserId, const std::string& botName, const std::string& botNameV2,
                   int64_t chips)
    : Bot(id, botUserId, botName, botNameV2, chips) {
    initializePersonality();
}

// Most traits lie between -15 and 15, and the bluff bias between -20 and 20. The delay offset runs
// from -300 to 500 ms in steps of 100.
void PokerBot::initializePersonality() {
    pessimism = draw(31) - 15;
    aggressionOffset = draw(31) - 15;
    bluffBias = draw(41) - 20;
    optimism = draw(31) - 15;
    delayOffsetMs = draw(9) * 100 - 300;
}

// Ignores its arguments. An iq of 55 is enough for slow play and bluffs, which start at 50, but
// too high for the strategies that call everything, which end at 25.
void PokerBot::setAggressionAndIQ(bool, bool, int64_t, int64_t) {
    aggression = 25;
    iq = 55;
    bluffFactor = 0.1f;
}

void PokerBot::resetOnRoundStart() {
    strategy = EPokerBotStrategy::DEFAULT;
    discardedStrategies.clear();
}

bool PokerBot::isStrategyDiscarded(EPokerBotStrategy which) const {
    return std::ranges::find(discardedStrategies, which) != discardedStrategies.end();
}

void PokerBot::discard(EPokerBotStrategy which) {
    if (!isStrategyDiscarded(which))
        discardedStrategies.push_back(which);
}

// Does nothing unless this strategy is the current one. Otherwise it also discards it for the rest
// of the hand.
void PokerBot::endStrategy(EPokerBotStrategy which) {
    if (strategy != which)
        return;
    strategy = EPokerBotStrategy::DEFAULT;
    discard(which);
}

int32_t PokerBot::getEffectiveAggression(int32_t baseAggression) const {
    return std::clamp(baseAggression + aggressionOffset, 0, 100);
}

// The traits can move the chance by at most 0.045, and a bold view by another 0.015. The result
// stays between 0.05 and 0.95, so the bot is never completely sure.
float PokerBot::getPersonalityAdjustedWinningProbability(float probability, bool bold) const {
    float adjusted = probability + static_cast<float>(optimism - pessimism) * 0.0015f;
    if (bold)
        adjusted += static_cast<float>(aggressionOffset) * 0.001f;
    return std::clamp(adjusted, 0.05f, 0.95f);
}

// Applies only to the game id POKER, so Sit-and-Go tables are left out whatever their buy-in.
bool PokerBot::shouldUseHighStakesTightening(const StatePtr& state, int32_t withAggression, int32_t withIq) const {
    return state && state->gameId == EGameId::POKER && withIq >= 75 && withAggression >= 55 &&
           state->minBuyIn >= highStakes;
}

// Lowers the chance by a caution that grows with the share of the stack and of the pot at risk.
// With an aggression below 70, a call of 30% of the stack and half the pot costs 0.045 + 0.025, so
// 0.60 becomes 0.53. At the highest stakes it becomes 0.51.
float PokerBot::getHighStakesAdjustedWinningProbability(const StatePtr& state, const HandPtr& ownHand,
                                                        const HandPtr& potHand, float probability, int64_t amount,
                                                        bool isRaise, int32_t withAggression, int32_t withIq) const {
    if (!shouldUseHighStakesTightening(state, withAggression, withIq) || !ownHand || !potHand || amount < 1)
        return probability;

    const double chips = static_cast<double>(amount);
    // An empty stack or pot counts as 1, which avoids a division by zero.
    const double ofStack = chips / static_cast<double>(std::max<int64_t>(ownHand->balance, 1));
    const double ofPot = chips / static_cast<double>(std::max<int64_t>(potHand->balance, 1));
    double caution = isRaise ? 0.03 : 0;
    caution += ofStack >= 0.7 ? 0.11 : ofStack >= 0.4 ? 0.075 : ofStack >= 0.25 ? 0.045 : 0;
    caution += ofPot >= 0.75 ? 0.045 : ofPot >= 0.35 ? 0.025 : 0;
    caution += state->minBuyIn >= highestStakes ? 0.02 : 0;
    caution += !isRaise && withAggression >= 70 ? 0.015 : 0;
    return std::clamp(probability - static_cast<float>(caution), 0.05f, 0.95f);
}

void PokerBot::setNextRandomDelay(const StatePtr& state) {
    const HandPtr board = state ? state->getHandById(VADHandClass::boardId) : nullptr;
    if (!board) {
        Bot::setNextRandomDelay(state);
    } else {
        // Before the board has cards the bot waits 700, 1200 or 1700 ms, and later 700 or 1700 ms.
        // A bet above three small blinds adds one or two seconds.
        randomDelayMs = cardsOf(board).empty() ? draw(3) * 500 + 700 : draw(2) * 1000 + 700;
        if (state->currentBet > 3 * state->smallBlindOrBoot)
            randomDelayMs += draw(2) * 1000 + 1000;
    }
    if (state && state->gameId == EGameId::SITNGO)
        randomDelayMs = static_cast<int64_t>(static_cast<float>(randomDelayMs) * 0.7f);
    // The personal offset comes after the Sit-and-Go factor, so it isn't shortened: 1700 ms become
    // 1190, and an offset of -300 leaves 890. The limit of 0 matters for short delays with a
    // negative offset.
    randomDelayMs = std::max<int64_t>(randomDelayMs + delayOffsetMs, 0);
    lastActionTime = tableSecs();
}

// Looks for hands that bet their last chips by a raise or an all-in. A player who only called with
// their last chips doesn't count.
bool PokerBot::didAnybodyGoAllInInThisRound(const StatePtr& state) const {
    return std::ranges::any_of(state->hands, [](const HandPtr& hand) {
        const ActionType action = hand->getBetState(0);
        return (action == ActionType::RAISE || action == ActionType::ALLIN) && hand->getBetAmount(0) > 0 &&
               hand->balance == 0;
    });
}

bool PokerBot::didAnybodyElseRaiseInThisRound(const StatePtr& state, int64_t) const {
    return std::ranges::any_of(state->hands, [](const HandPtr& hand) {
        const ActionType action = hand->getBetState(0);
        return action == ActionType::RAISE || action == ActionType::ALLIN;
    });
}

// Updates the strategy in a fixed order: first the plans of weak bots, then slow play, then
// bluffs. Plans that no longer fit the chance or the board are ended last. Since a new plan needs
// DEFAULT, an earlier choice blocks the later ones.
void PokerBot::makeOrChangeStrategy(const StatePtr& state, const HandPtr& ownHand, const HandPtr& potHand,
                                    const HandPtr& boardHand, float winningProbability) {
    using enum EPokerBotStrategy;
    if (!state || !ownHand)
        return;
    const float p = winningProbability;
    const CardSet& board = cardsOf(boardHand);
    const int64_t pot = potHand ? potHand->balance : 0;

    // Weak bots sometimes start to call everything.
    if (iq <= 9 && strategy == DEFAULT && board.size() == 3 && chance(15))
        strategy = DUMB_MODE_CALL_OR_BET;
    if (strategy == DEFAULT && p < 0.6f && board.empty() && iq <= 25 && iq != 10 && chance(iq <= 9 ? 20 : 10))
        strategy = DUMB_MODE_CALL_ALL;

    // Good bots sometimes hide a strong hand. If they decide against it, they don't change their mind in this hand.
    if (strategy == DEFAULT && p >= 0.8f && iq >= 50 && !isStrategyDiscarded(SLOW_PLAY)) {
        if (chance(30))
            strategy = SLOW_PLAY;
        else
            discard(SLOW_PLAY);
    }

    // Never bluff after a big bet, a raise or an all-in.
    const int64_t ownBet = ownHand->getBetAmount(0);
    const bool tightened = shouldUseHighStakesTightening(state, aggression, iq);
    const double toCall = static_cast<double>(state->currentBet - ownBet);
    // With 1000 in the pot, having to call more than 200 is a big bet, or more than 120 at high
    // stakes. An empty pot is never divided by.
    const bool bigBet = pot >= 1 && toCall / static_cast<double>(pot) > (tightened ? 0.12f : 0.2f);
    if (bigBet || (ownBet >= 1 && state->currentBet > ownBet) || didAnybodyGoAllInInThisRound(state)) {
        endStrategy(BLUFF);
        // endStrategy discards only a bluff that is under way. This call also rules out one that
        // hasn't begun, and it must come before considerBluff.
        discard(BLUFF);
    }

    considerBluff(state, *ownHand, pot, board, p, tightened);
    // Calling everything is a plan for the time before the flop, so the first board cards end it.
    // DUMB_MODE_CALL_OR_BET goes on until the hand is strong.
    if (p > 0.7f || !board.empty())
        endStrategy(DUMB_MODE_CALL_ALL);
    if (p > 0.7f)
        endStrategy(DUMB_MODE_CALL_OR_BET);
    // Don't discard this strategy, since the hand may become strong again.
    if (p < 0.8f && strategy == SLOW_PLAY)
        strategy = DEFAULT;
}

void PokerBot::considerBluff(const StatePtr& state, const VADHandClass& own, int64_t pot, const CardSet& board,
                             float winningProbability, bool tightened) {
    if (strategy != EPokerBotStrategy::DEFAULT || iq < 50 || isStrategyDiscarded(EPokerBotStrategy::BLUFF) ||
        winningProbability >= 0.7f)
        return;
    // The pot must be worth stealing, and half of the bet plus half of the pot must be less than
    // the bot's chips. Halving before adding keeps large amounts from overflowing.
    const bool worthIt = pot > 2 * state->smallBlindOrBoot && state->currentBet / 2 + pot / 2 < own.balance;
    if (!worthIt || didAnybodyElseRaiseInThisRound(state, own.id))
        return;

    float likelihood = bluffFactor * (1 + static_cast<float>(bluffBias) / 100);
    // An empty board has no such card either, so the likelihood also doubles before the flop.
    if (getNumberOfCardsAboveRank(board, 11) == 0)
        likelihood *= 2;
    if (tightened)
        likelihood *= state->minBuyIn >= highestStakes ? 0.35f : 0.5f;
    // A factor of 0.1 with a bias of 20 gives 0.12, and doubled 0.24, so the bot bluffs in about
    // 24% of the cases. The limit keeps it near 35% at most.
    if (std::clamp(likelihood, 0.0f, 0.35f) * 100 > static_cast<float>(draw(100)))
        strategy = EPokerBotStrategy::BLUFF;
}

// Returns the action and the chips for it, or NONE if the bot has no hand. The strategy is chosen
// with the bot's own aggression and iq, while the decision to pay uses the values passed in.
std::pair<VadBetActionClass::ActionType, int64_t>
PokerBot::getBetAction(const StatePtr& state, int64_t id, int32_t withAggression, int32_t withIq, float averageLevel) {
    const HandPtr own = state->getHandById(id);
    const HandPtr potHand = state->getHandById(VADHandClass::potId);
    const HandPtr boardHand = state->getHandById(VADHandClass::boardId);
    if (!own)
        return {ActionType::NONE, 0};
    const float chances = getWinningProbability(state, id);
    // Must come before the decisions below, which read the strategy.
    makeOrChangeStrategy(state, own, potHand, boardHand, chances);

    const int64_t currentBet = state->currentBet;
    const int64_t smallBlind = state->smallBlindOrBoot;
    const int64_t ownBet = own->getBetAmount(0);
    const int64_t pot = potHand ? potHand->balance : 0;
    const size_t boardCards = cardsOf(boardHand).size();
    const int64_t missing = currentBet - ownBet;
    if (missing < 0) {
        engine::log("ERROR-CONDITION-Should Not Come here");
        return {ActionType::NONE, 0};
    }

    // Calls are judged by the sober chance and raises by the bold one, so an aggressive bot raises
    // more readily without calling more.
    const float sober = getPersonalityAdjustedWinningProbability(chances, false);
    const float bold = getPersonalityAdjustedWinningProbability(chances, true);
    const int32_t effective = getEffectiveAggression(withAggression);
    const auto wantsToPay = [&](float probability, int64_t amount, bool isRaise) {
        const float adjusted = getHighStakesAdjustedWinningProbability(state, own, potHand, probability, amount,
                                                                       isRaise, effective, withIq);
        return PokerBotUtils::shouldCall(adjusted, pot, amount, ownBet, own->balance, smallBlind, currentBet,
                                         boardCards, isRaise, effective, withIq, averageLevel, strategy);
    };

    // A call would take all of the bot's chips.
    if (missing > 0 && missing >= own->balance) {
        // The bot can't pay more than it has, so the price to weigh is its balance, not the
        // missing amount.
        if (wantsToPay(sober, own->balance, false))
            return {ActionType::ALLIN, own->balance};
        return {ActionType::FOLD, 0};
    }

    // A bluff can open the betting, but never raises another player's bet.
    const bool mayRaise = own->balance > 0 && (bold > 0.5f || (missing == 0 && strategy == EPokerBotStrategy::BLUFF));
    if (mayRaise && shouldConsiderRaising(state, effective, smallBlind, boardCards, currentBet, bold)) {
        int64_t amount = getRandomRaiseAmount(state, own, potHand, bold, effective);
        checkLimitsOnRaiseAndRoundOff(state, own, amount);
        // The limits and the rounding may bring the amount down to what a call costs, which would
        // be no raise. In that case, or if the raise seems too expensive, the bot still considers
        // a check or a call.
        if (amount > missing && wantsToPay(bold, amount, true))
            return {ActionType::RAISE, amount};
    }
    // Checking is free, so the bot never folds when it owes nothing.
    if (missing == 0)
        return {ActionType::CHECK, 0};
    if (wantsToPay(sober, missing, false))
        return {ActionType::CALL, missing};
    return {ActionType::FOLD, 0};
}
