#pragma once

#include "Classes/cards/VADHandClass.h"
#include "Classes/rooms/EPokerBotStrategy.h"
#include "Classes/server/Bot.h"

#include <vector>

class VADGameStateClass;

// Plays poker. Each bot has a random character. Within a hand it follows one strategy at a time, and remembers which
// ones it has given up.
// Players see their chance of winning and the score of their hand too, so the functions for them are static.
class PokerBot : public Bot {
public:
    using CardSet = VADHandClass::CardSet;
    using CardGroups = std::vector<CardSet>;
    using StatePtr = std::shared_ptr<VADGameStateClass>;
    using HandPtr = std::shared_ptr<VADHandClass>;

    PokerBot(int64_t id, int64_t botUserId, const std::string& botName, const std::string& botNameV2, int64_t chips);

    void resetOnRoundStart() override;
    void setNextRandomDelay(const StatePtr& state) override;
    // Ignores its arguments: every poker bot starts with the levels for tournaments.
    void setAggressionAndIQ(bool flag1, bool flag2, int64_t value1, int64_t value2) override;
    // Returns the action, and the chips to put in now.
    std::pair<ActionType, int64_t> getBetAction(const StatePtr& state, int64_t id, int32_t withAggression,
                                                int32_t withIq, float averageLevel) override;
    void makeOrChangeStrategy(const StatePtr& state, const HandPtr& ownHand, const HandPtr& potHand,
                              const HandPtr& boardHand, float winningProbability) override;

    void initializePersonality();
    bool isStrategyDiscarded(EPokerBotStrategy which) const;
    int32_t getEffectiveAggression(int32_t baseAggression) const;
    // Returns the chance of winning as the bot sees it, depending on its character. Set `bold` for raises, to take the
    // bot's aggression into account too.
    float getPersonalityAdjustedWinningProbability(float probability, bool bold) const;
    // Returns whether the bot plays more carefully, as the best ones do at the highest stakes.
    bool shouldUseHighStakesTightening(const StatePtr& state, int32_t withAggression, int32_t withIq) const;
    float getHighStakesAdjustedWinningProbability(const StatePtr& state, const HandPtr& ownHand, const HandPtr& potHand,
                                                  float probability, int64_t amount, bool isRaise,
                                                  int32_t withAggression, int32_t withIq) const;
    bool didAnybodyGoAllInInThisRound(const StatePtr& state) const;
    bool didAnybodyElseRaiseInThisRound(const StatePtr& state, int64_t id) const;

    // Returns the chance of winning from 0 to 1, based on the cards that the hand's player sees, or 0.5 without any.
    static float getWinningProbability(const StatePtr& state, int64_t handId);
    // Returns the value for the player's strength meter, at least 0.1.
    static float getHandStrengthToShow(const StatePtr& state, int64_t handId);
    // Returns the best hand from the player's cards and the board, or null if there is no hand or no card.
    static HandPtr getScoreHandForHandID(const StatePtr& state, int64_t handId);
    // Returns whether a pair or better uses one of the player's cards, and no board card has a higher rank.
    static bool hasTopPair(const StatePtr& state, int64_t handId, const CardSet& holeCards, const CardSet& board,
                           const CardSet& all);
    static void adjustProbabilityForTableFlush(const CardSet& holeCards, int64_t score, int64_t boardScore,
                                               float& probability, bool hasTwoPair, const CardGroups& boardSuits,
                                               const CardGroups& allSuits);
    // Returns the highest rank that `cards` has in one suit, or -1 if it has none. The suit is that of the first group
    // in `groups`, which are cards grouped by suit.
    static int32_t highestRankOfColorBatch(const CardGroups& groups, const CardSet& cards);
    static int getNumberOfCardsAboveRank(const CardSet& cards, int rank);

    bool shouldConsiderRaising(const StatePtr& state, int32_t effectiveAggression, int64_t smallBlind,
                               uint64_t boardCards, int64_t currentBet, float boldProbability) const;
    int64_t getRandomRaiseAmount(const StatePtr& state, const HandPtr& ownHand, const HandPtr& potHand,
                                 float boldProbability, int32_t effectiveAggression) const;
    // Limits a raise to what the bot has and the others can match.
    static void checkLimitsOnRaiseAndRoundOff(const StatePtr& state, const HandPtr& ownHand, int64_t& amount);
    bool doesStrategyAllowRaise(const StatePtr& state, const HandPtr& ownHand, const HandPtr& potHand,
                                const HandPtr& boardHand) const;

    EPokerBotStrategy strategy = EPokerBotStrategy::DEFAULT;
    // Strategies that the bot has given up. It doesn't use them again in the current hand.
    std::vector<EPokerBotStrategy> discardedStrategies;

    // The numbers from here to delayOffsetMs are the bot's character, drawn at random. Its optimism minus its pessimism
    // changes the chance of winning that it assumes.
    int32_t pessimism = 0;
    int32_t aggressionOffset = 0;
    // Percent added to the chance of a bluff.
    int32_t bluffBias = 0;
    int32_t optimism = 0;
    int32_t delayOffsetMs = 0;

private:
    void discard(EPokerBotStrategy which);
    void endStrategy(EPokerBotStrategy which);
    void considerBluff(const StatePtr& state, const VADHandClass& own, int64_t pot, const CardSet& board,
                       float winningProbability, bool tightened);
};
