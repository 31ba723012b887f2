/*
 * Decides whether a bot wants to raise, and draws the size of the raise at random. The size comes
 * from weighted multiples of the pot, the small blind, the current bet or the stack, depending on
 * how large the pot is. The drawn amount is a total that includes the current bet and can exceed
 * the bot's chips, so it has to pass through checkLimitsOnRaiseAndRoundOff before it is used as a
 * bet. The slow play strategy can rule out a raise altogether.
 */
#include "Classes/cards/Chips.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/PokerBot.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

namespace {

using HandPtr = std::shared_ptr<VADHandClass>;

bool chance(int32_t timesInTen) {
    return engine::random31() % 10 < timesInTen;
}

// Converts an amount to whole chips. Four times the pot can exceed the largest number, so the result is limited.
int64_t chips(double amount) {
    // Converting a double that doesn't fit into int64_t is undefined, so the comparison has to
    // come first.
    constexpr auto most = std::numeric_limits<int64_t>::max() / 2;
    return amount >= static_cast<double>(most) ? most : static_cast<int64_t>(amount);
}

// A bot draws its raise from six possible ones. Shares has them as multiples of an amount, such as the pot, and Weights
// has their relative chances.
using Shares = std::array<double, 6>;
using Weights = std::array<int64_t, 6>;

// Real sets the precision of the multiplication. With float, large amounts are rounded to about
// seven digits, so another type changes the values drawn.
template <typename Real>
int64_t drawShare(int64_t amount, const Shares& shares, const Weights& weights) {
    std::vector<int64_t> values;
    for (const double share : shares)
        values.push_back(chips(static_cast<Real>(amount) * static_cast<Real>(share)));
    return Utils::getRandomInt64WithProbability(values, {weights.begin(), weights.end()});
}

// The order matches the shares of the pot in getRandomRaiseAmount, from 4 down to 0.1. The weights
// needn't add up to 100: {20, 30, 10, 20, 0, 0} adds up to 80, so four times the pot has a chance
// of 20 in 80.
Weights potWeights(int32_t aggression, bool strongOnRiver, bool isSlowPlay) {
    if (aggression >= 70)
        return strongOnRiver ? Weights{20, 30, 10, 20, 0, 0} : Weights{10, 10, 10, 40, 20, 0};
    if (aggression >= 50)
        return strongOnRiver ? Weights{10, 10, 5, 20, 0, 0} : Weights{5, 5, 10, 30, 30, 0};
    return isSlowPlay ? Weights{25, 25, 25, 25, 0, 0} : Weights{0, 0, 0, 10, 40, 40};
}

int64_t drawSmallPotRaise(int32_t aggression, int64_t balance, int64_t smallBlind, int64_t currentBet) {
    constexpr Weights weights{5, 5, 10, 20, 30, 30};
    if (aggression <= 50)
        return drawShare<double>(smallBlind, {20, 12, 8, 4, 3, 2}, {0, 0, 5, 10, 30, 30});
    // With a balance of 10,000, a current bet above 400 is the base for the raise. Up to 400, the
    // raise is 2 to 8 percent of the balance, so 200 to 800.
    if (currentBet > 0 && static_cast<float>(balance) * 0.04f < static_cast<float>(currentBet))
        return drawShare<double>(currentBet, {2, 1, 1, 0.5, 0.5, 0.25}, weights);
    return drawShare<float>(balance, {0.08, 0.07, 0.05, 0.04, 0.03, 0.02}, weights);
}

} // namespace

bool PokerBot::shouldConsiderRaising(const StatePtr&, int32_t effectiveAggression, int64_t smallBlind,
                                     uint64_t boardCards, int64_t currentBet, float boldProbability) const {
    // The remainders 51 to 99 pass, which is 49 in 100, and only while nobody has bet.
    if (strategy == EPokerBotStrategy::DUMB_MODE_CALL_OR_BET)
        return currentBet <= 0 && engine::random31() % 100 > 50;
    // Before the flop, a bet of up to two small blinds always lets the bot consider a raise,
    // without a draw.
    if (boardCards == 0 && currentBet <= 2 * smallBlind)
        return true;
    if (boardCards == 5)
        return chance(boldProbability > 0.84f ? 9 : effectiveAggression >= 50 ? 7 : 5);
    return chance(effectiveAggression >= 70 ? 4 : 3);
}

int64_t PokerBot::getRandomRaiseAmount(const StatePtr& state, const HandPtr& ownHand, const HandPtr& potHand,
                                       float boldProbability, int32_t effectiveAggression) const {
    const int64_t balance = ownHand->balance;
    const int64_t pot = potHand ? potHand->balance : 0;
    const int64_t smallBlind = state->smallBlindOrBoot;
    const int64_t currentBet = state->currentBet;
    const auto stack = static_cast<float>(balance);
    const auto potSize = static_cast<float>(pot);

    // Stays at the whole balance if neither branch applies, which means a short stack and a big
    // pot. With a small blind of 100, a pot of 3,000 and a balance of 500, the bot goes all in.
    int64_t raise = balance;
    if (stack * 0.1f > potSize || pot < 6 * smallBlind) {
        raise = drawSmallPotRaise(effectiveAggression, balance, smallBlind, currentBet);
    } else if (potSize * 0.2f <= stack || balance >= 6 * smallBlind) {
        const HandPtr board = state->getHandById(VADHandClass::boardId);
        const bool strongOnRiver = board && board->getNumCards(0) == 5 && static_cast<double>(boldProbability) > 0.7;
        raise =
            drawShare<double>(pot, {4, 2, 1, 0.5, 0.2, 0.1},
                              potWeights(effectiveAggression, strongOnRiver, strategy == EPokerBotStrategy::SLOW_PLAY));
    }

    // At the highest stakes, good bots bet about the size of the pot at most, unless they are sure to win.
    if (shouldUseHighStakesTightening(state, effectiveAggression, iq) && boldProbability < 0.84f && pot >= 1) {
        // Because of the check for a pot of at least 1, an empty pot doesn't reduce the raise to
        // 0.
        const float share = state->minBuyIn >= 1'000'000'000'000 ? 0.75f : 1.0f;
        raise = std::min(raise, chips(potSize * share));
    }
    // The inner minimum keeps the sum from overflowing.
    return std::min(raise, std::numeric_limits<int64_t>::max() - currentBet) + currentBet;
}

void PokerBot::checkLimitsOnRaiseAndRoundOff(const StatePtr& state, const HandPtr& ownHand, int64_t& amount) {
    int64_t mostOfOthers = 0;
    for (const HandPtr& hand : state->hands) {
        if (hand->id >= 1 && hand->id != ownHand->id && !hand->hasFolded())
            mostOfOthers = std::max(mostOfOthers, addChips(hand->getBetAmount(0), hand->balance));
    }
    // If everybody else has folded, this is 0, and so is the amount. If the bot can reach 1,000
    // but the richest opponent only 600, the limit is 600.
    const int64_t upper = std::min(addChips(ownHand->getBetAmount(0), ownHand->balance), mostOfOthers);
    // std::clamp requires that the lower limit doesn't exceed the upper one, so a short stack
    // lowers both.
    const int64_t lower = std::min(upper, state->currentBet + state->smallBlindOrBoot);
    amount = std::clamp(Utils::roundOffChips(amount, lower, upper), lower, upper);
}

bool PokerBot::doesStrategyAllowRaise(const StatePtr&, const HandPtr&, const HandPtr&, const HandPtr& boardHand) const {
    // Slow play holds raises back until all five board cards are out. A missing board counts as
    // too early.
    return strategy != EPokerBotStrategy::SLOW_PLAY || (boardHand && boardHand->getNumCards(0) == 5);
}
