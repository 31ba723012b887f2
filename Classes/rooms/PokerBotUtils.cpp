/*
 * Decides whether a bot goes along with a call or a raise. Strategies with a fixed answer come
 * first, then the senseless folds of weak bots, and then a random draw against a percentage. That
 * percentage comes from tables that depend on the chance of winning, the pot odds, the size of the
 * bet and the bot's aggression and iq. For a raise, a table can hand the decision over to the pot
 * odds, while a call gets several draws, of which one success is enough.
 */
#include "Classes/rooms/PokerBotUtils.h"

#include "engine/core/Core.h"

namespace {

// Chances in percent for which no random number is drawn.
constexpr int never = 0;
constexpr int always = 100;
// Used in place of a percentage if the pot odds decide.
constexpr int byPotOdds = -1;

// Expects a real percentage. With byPotOdds, which is -1, the draw would always fail, so callers
// have to replace it first.
bool chance(int percent) {
    if (percent == never || percent == always)
        return percent == always;
    return engine::random31() % 100 < percent;
}

// How often the bot pays, in percent, if its chance of winning is above `probability`. In a list of these, the first
// matching row counts. Some thresholds are written as float, such as 0.8f. Keep the suffix: 0.8f and 0.8 differ
// slightly, so a chance of exactly 0.8f would get another row.
struct Odds {
    double probability;
    int percent;
};

// A chance equal to a threshold doesn't match here, but it does in from(). The chance was a float:
// 0.8f is slightly above the double 0.8 and matches its row, while 0.7f is slightly below 0.7 and
// misses its row in both functions.
int above(double probability, std::initializer_list<Odds> rows, int otherwise) {
    for (const Odds& row : rows) {
        if (probability > row.probability)
            return row.percent;
    }
    return otherwise;
}

int from(double probability, std::initializer_list<Odds> rows, int otherwise) {
    for (const Odds& row : rows) {
        if (probability >= row.probability)
            return row.percent;
    }
    return otherwise;
}

// Everything on which a bot's decision to call or raise depends.
struct Offer {
    double probability;
    // The chips to win for each chip put in.
    float potRatio;
    // Above 1 if the amount is more than the bot has left. A balance of 0 gives infinity, which
    // fails all the tests for small shares.
    float shareOfStack;
    bool raisesOwnBet;
    int64_t smallBlind;
    int64_t currentBet;
    uint64_t boardCards;
    int32_t aggression;
    int32_t iq;
};

// The chance to call regardless of the cards. For 300 out of 10,000 chips, it is 40 percent with
// an iq of 50, 25 percent with 20, and none from 70 on.
int randomCallPercent(const Offer& offer) {
    const bool beforeRiver = offer.boardCards <= 4;
    if (offer.iq >= 70)
        return never;
    if (offer.iq > 25) {
        if (offer.shareOfStack < 0.05f)
            return 40;
        if (offer.shareOfStack < 0.5f)
            return beforeRiver ? 10 : never;
        return offer.shareOfStack < 2 && beforeRiver ? 4 : never;
    }
    if (offer.shareOfStack < 0.05f)
        return 25;
    return offer.shareOfStack < 2 && beforeRiver ? 10 : never;
}

// With a chance of 0.75, the bot raises in 50 percent of cases at aggression 80, 40 at 60 and 15
// at 30. Below aggression 50, an iq of 50 or more still leaves 5 percent for poor cards.
int openingRaisePercent(const Offer& offer) {
    const double p = offer.probability;
    if (offer.aggression >= 71)
        return above(p, {{0.8f, 70}, {0.7f, 50}, {0.52f, 15}}, never);
    if (offer.aggression >= 50)
        return above(p, {{0.8f, 70}, {0.7f, 40}, {0.52f, 15}}, never);
    return from(p, {{0.8f, 30}, {0.7f, 15}, {0.52f, 5}}, offer.iq >= 50 ? 5 : never);
}

int raisePercent(const Offer& offer) {
    const double p = offer.probability;
    const int32_t aggression = offer.aggression;
    const auto careful = [p] { return from(p, {{0.8, 50}, {0.7, 40}, {0.64, 10}}, 5); };
    const auto strong = [p] { return above(p, {{0.8, 90}, {0.7, 70}, {0.64, 5}}, byPotOdds); };

    if (offer.boardCards == 0) {
        // Covers cheap offers and pots without a serious raise yet. The rows below are for a
        // current bet above three small blinds.
        if (offer.potRatio > 7 || !offer.raisesOwnBet || offer.currentBet <= 3 * offer.smallBlind)
            return openingRaisePercent(offer);
        if (offer.potRatio <= 3) {
            if (aggression >= 71)
                return strong();
            if (aggression < 50)
                return careful();
            // With a small blind of 50, a pot of 1,000 and 400 to put in, the ratio is 2.5. At
            // aggression 60, a chance of 0.75 gives 40 percent, and 0.5 leaves it to the pot odds.
            return above(p, {{0.8, 50}, {0.7, 40}, {0.64, 5}}, byPotOdds);
        }
        if (aggression <= 50)
            return from(p, {{0.8, 30}, {0.7, 15}}, 5);
        return above(p, {{0.8, 70}, {0.7, 50}, {0.64, 15}}, byPotOdds);
    }

    if (offer.potRatio <= 3)
        return aggression <= 50 ? careful() : above(p, {{0.8, 90}, {0.7, 70}, {0.64, 20}}, byPotOdds);
    if (offer.potRatio <= 7) {
        if (aggression >= 70)
            return strong();
        if (aggression < 50)
            return above(p, {{0.8, 40}, {0.7, 30}, {0.64, 5}}, byPotOdds);
        return above(p, {{0.8, 50}, {0.7, 40}, {0.64, 5}}, byPotOdds);
    }
    // From here on, the pot is more than seven times the amount. Strong hands raise more often on
    // the river than before it.
    if (p >= 0.77) {
        const bool river = offer.boardCards == 5;
        if (aggression >= 70)
            return river ? 95 : 50;
        if (aggression >= 50)
            return river ? 70 : 40;
        return river ? 30 : 20;
    }
    return from(p, {{0.7, aggression >= 51 ? 50 : 15}}, 5);
}

int potOddsPercent(const Offer& offer) {
    const double p = offer.probability;
    const auto middle = [p] { return from(p, {{0.7, always}, {0.6, 40}}, 20); };

    if (offer.boardCards > 0) {
        if (offer.potRatio <= 3)
            return middle();
        if (offer.potRatio <= 7)
            return from(p, {{0.7, always}, {0.6, 30}}, 5);
        // A weak hand still goes along in 70 percent of cases, because the price is small compared
        // with the pot.
        return from(p, {{0.7, always}, {0.6, 90}}, 70);
    }
    // Before the flop, a big raise at poor odds makes bots more careful, the more so the higher
    // their iq. At a ratio of 3 or less and a chance of 0.4, the percentage falls from 30 to 20
    // and then to 5.
    if (offer.potRatio <= 7 && offer.raisesOwnBet && offer.currentBet > 8 * offer.smallBlind) {
        if (offer.potRatio > 3)
            return middle();
        if (offer.iq <= 49)
            return from(p, {{0.7, always}, {0.65, 80}, {0.52, 70}}, 30);
        if (offer.iq <= 69)
            return from(p, {{0.7, always}, {0.65, 80}, {0.52, 50}}, 20);
        return from(p, {{0.7, always}, {0.65, 80}, {0.6, 70}, {0.52, 40}}, 5);
    }
    return from(p, {{0.7, always}, {0.6, 90}}, offer.iq >= 41 && offer.potRatio > 7 ? 90 : 50);
}

// Returns whether the bot folds for no good reason. Weak bots sometimes fold good hands.
bool foldsWithoutReason(const Offer& offer, bool isRaise) {
    const double p = offer.probability;
    // No draw takes place here: with an iq of up to 10, a chance above the threshold always leads
    // to a fold. With five board cards this applies to calls only.
    if (offer.iq <= 10) {
        if (offer.boardCards == 5)
            return !isRaise && p > 0.65;
        return p > (offer.boardCards == 4 ? 0.84 : 0.7);
    }
    if (offer.iq <= 25 && offer.boardCards <= 3 && chance(40)) {
        engine::log("Bot:: doing random fold");
        return true;
    }
    return false;
}

} // namespace

bool PokerBotUtils::shouldCall(float probability, int64_t pot, int64_t amount, int64_t ownBet, int64_t balance,
                               int64_t smallBlind, int64_t currentBet, uint64_t boardCards, bool isRaise,
                               int32_t aggression, int32_t iq, float, EPokerBotStrategy strategy) {
    // Going along costs nothing. The return also keeps the division by the amount further down
    // from getting a zero.
    if (amount == 0)
        return true;

    // Has to come before the senseless folds, or a weak bot could drop out of its own bluff.
    switch (strategy) {
    case EPokerBotStrategy::BLUFF:
    case EPokerBotStrategy::DUMB_MODE_CALL_OR_BET:
        return true;
    case EPokerBotStrategy::DUMB_MODE_CALL_ALL:
        if (!isRaise)
            engine::log("Bot:: calling because of DUMB_MODE_CALL_ALL");
        return !isRaise;
    // A slow player raises only with five board cards, and then without a draw. Its calls are
    // decided like those of other bots.
    case EPokerBotStrategy::SLOW_PLAY:
        if (isRaise)
            return boardCards == 5;
        break;
    default:
        break;
    }

    const Offer offer{
        .probability = probability,
        .potRatio = static_cast<float>(pot) / static_cast<float>(amount),
        .shareOfStack = static_cast<float>(amount) / static_cast<float>(balance),
        .raisesOwnBet = amount > ownBet,
        .smallBlind = smallBlind,
        .currentBet = currentBet,
        .boardCards = boardCards,
        .aggression = aggression,
        .iq = iq,
    };
    // Comes before all draws for calling, so a lucky draw can't undo the fold.
    if (foldsWithoutReason(offer, isRaise))
        return false;

    if (isRaise) {
        const int percent = raisePercent(offer);
        return chance(percent == byPotOdds ? potOddsPercent(offer) : percent);
    }
    // The weakest bots sometimes call anything.
    if (iq <= 25 && chance(iq <= 10 ? 25 : 10))
        return true;
    // The two draws are independent and one success is enough. With 40 and 20 percent, the bot
    // calls in 1 - 0.6 * 0.8, or 52 percent, of cases.
    return chance(randomCallPercent(offer)) || chance(potOddsPercent(offer));
}
