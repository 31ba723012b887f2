#include "Classes/rooms/TeenPattiBot.h"

#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/cards/TeenPattiScoreCalculator.h"
#include "Classes/rooms/Stakes.h"
#include "engine/core/Core.h"

namespace {

using StatePtr = std::shared_ptr<VADGameStateClass>;

// The chance of winning with at least this score. Each table runs from the best cards down to a row for the rest.
struct Chance {
    int64_t score;
    float probability;
};
constexpr int64_t rest = std::numeric_limits<int64_t>::min();

constexpr Chance plainChances[] = {
    // Trio, pure sequence, run, same colour.
    {0x10000000, 0.99f},
    {0x1000000, 0.95f},
    {0x100000, 0.90f},
    {0x10000, 0.85f},
    // Pairs, from the queens down.
    {0x20c0, 0.70f},
    {0x20b0, 0.67f},
    {0x20a0, 0.66f},
    {0x2090, 0.66f},
    {0x2000, 0.60f},
    // High cards, from the ace down.
    {0xe00, 0.47f},
    {0xd00, 0.35f},
    {0xc00, 0.30f},
    {0xb00, 0.30f},
    {0xa00, 0.40f},
    {0x900, 0.35f},
    {0x800, 0.30f},
    {rest, 0.15f},
};
// The lowest score of a hand that has an ace but no pair.
constexpr int64_t highCardAce = 0xe00;
// The lowest score of a pair.
constexpr int64_t anyPair = 0x2000;
// The chance of winning with an ace but no pair, if the state has more than two hands. A room's states always do, since
// the board, the pot and the deck count as hands too.
constexpr float aceAmongOthers = 0.46f;

constexpr std::array jokerChances{
    Chance{0x1000000e, 0.999f},
    Chance{0x1000000d, 0.95f},
    Chance{0x1000000c, 0.92f},
    Chance{0x1000000b, 0.90f},
    Chance{0x10000000, 0.88f},
    // Pure sequences, then runs.
    Chance{0x1000a00, 0.85f},
    Chance{0x1000000, 0.81f},
    Chance{0x100b00, 0.67f},
    Chance{0x100000, 0.67f},
    Chance{0x10000, 0.49f},
    Chance{0x20c0, 0.42f},
    Chance{0x2090, 0.41f},
    Chance{0x2000, 0.40f},
    Chance{0xe00, 0.20f},
    Chance{0xd00, 0.22f},
    Chance{rest, 0.15f},
};

// For the variations with only high cards or with sixteen jokers, in which runs are common.
constexpr auto manySequencesChances = [] {
    auto chances = jokerChances;
    chances[5].probability = 0.65f;
    chances[6].probability = 0.62f;
    chances[7].probability = 0.53f;
    chances[8].probability = 0.52f;
    return chances;
}();

// In Muflis, the weakest hand wins.
constexpr Chance muflisChances[] = {
    {0x10000000, 0.05f}, {0x1000000, 0.15f}, {0x100000, 0.15f}, {0x10000, 0.15f}, {0x2000, 0.30f}, {0xe00, 0.40f},
    {0xd00, 0.42f},      {0xc00, 0.40f},     {0xb00, 0.42f},    {0xa00, 0.45f},   {0x900, 0.50f},  {0x800, 0.55f},
    {0x700, 0.60f},      {0x600, 0.65f},     {0x500, 0.90f},    {rest, 0.15f},
};

std::span<const Chance> chancesOf(EGameVariation variation) {
    switch (variation) {
    case EGameVariation::TPT_JOKER:
        return jokerChances;
    case EGameVariation::TPT_MUFLIS:
        return muflisChances;
    case EGameVariation::TPT_TJQKA:
    case EGameVariation::TPT_AK47:
        return manySequencesChances;
    default:
        return plainChances;
    }
}

// Percentages for the four levels of strictness, the least strict first.
using ByStrictness = std::array<int32_t, 4>;

constexpr ByStrictness seeWhenNobodyHas{5, 5, 15, 10};
constexpr ByStrictness seeWhenSomebodyHas{40, 40, 50, 50};
// The chance in percent that a bot looks at its cards at high stakes. It depends on whether another player has looked
// at theirs, but not on the bot's strictness.
constexpr int32_t seeHighStakesWhenNobodyHas = 50;
constexpr int32_t seeHighStakesWhenSomebodyHas = 90;
constexpr int32_t doubleBlind = 20;

constexpr ByStrictness acceptWithMediumCards{90, 90, 70, 70};
constexpr ByStrictness acceptWithGoodCards{40, 40, 30, 20};

// How a bot plays after it has seen its cards, if its chance of winning is below `bound`. The other numbers are the
// chances of each action, in percent.
struct Manner {
    double bound;
    // Against one opponent: the chance of asking for a show, and whether a bot with few chips always does.
    int32_t show;
    bool showsWhenPoor;
    // Against several opponents: the chances of folding and of asking for a side show.
    ByStrictness pack;
    int32_t sideShow;
    int32_t doubleChaal;
};
constexpr Manner manners[] = {
    {0.32f, 90, false, {30, 80, 90, 100}, 90, 0}, {0.45, 90, true, {80, 80, 80, 80}, 30, 0},
    {0.65, 60, true, {5, 10, 15, 90}, 30, 30},    {0.8, 10, true, {30, 10, 10, 25}, 10, 50},
    {2, 1, true, {30, 20, 5, 0}, 5, 60},
};

bool happens(int32_t percent) {
    return engine::random31() % 100 < percent;
}

} // namespace

TeenPattiBot::TeenPattiBot(int64_t id, int64_t botUserId, const std::string& botName, int64_t chips)
    : Bot(id, botUserId, botName, "", chips) {}

size_t TeenPattiBot::getStrictness() const {
    return strictMode < 1 ? 0 : strictMode < 5 ? 1 : strictMode < 10 ? 2 : 3;
}

float TeenPattiBot::getWinningProbability(const StatePtr& state, int64_t handId) {
    const auto hand = state->getHandById(handId);
    if (!hand)
        return 0.3f;
    const int64_t score = TeenPattiScoreCalculator::getScoreForCardList(
                              hand->cardSets.at(0), std::static_pointer_cast<TeenPattiGameState>(state))
                              ->getScore(0);
    const auto chances = chancesOf(state->gameVariation);
    if (chances.data() == plainChances && score >= highCardAce && score < anyPair && state->hands.size() > 2)
        return aceAmongOthers;
    return std::ranges::find_if(chances, [score](const Chance& row) { return score >= row.score; })->probability;
}

ParticipantAction TeenPattiBot::playTurnAndReturnAction(const StatePtr& state) {
    ParticipantAction turn{botId};
    const auto hand = std::static_pointer_cast<TeenPattiHand>(state->getHandById(botId));
    if (!hand)
        return turn;
    const auto& table = static_cast<const TeenPattiGameState&>(*state);
    if (table.phase == TeenPattiPhase::betting) {
        std::tie(turn.action, turn.amount) =
            hand->cardsSeen ? playSeen(table, *hand, getWinningProbability(state, botId)) : playBlind(table, *hand);
        setNextRandomDelay(1, 6);
    } else if (table.phase == TeenPattiPhase::sideShowAsked) {
        turn.action = answerSideShow(getWinningProbability(state, botId));
    }
    return turn;
}

TeenPattiBot::Decision TeenPattiBot::playBlind(const TeenPattiGameState& state, const TeenPattiHand& hand) const {
    const int64_t stake = state.currentBet;
    if (hand.balance < stake)
        return {ActionType::PACK, 0};

    const int64_t pot = state.getHandById(VADHandClass::potId)->balance;
    const bool lowStakes = stake < 16 * state.smallBlindOrBoot && pot < 32 * state.smallBlindOrBoot;
    const bool somebodyHasSeen = state.getNumberOfPlayersWithCardsSeen(false) > 0;
    const int32_t atLowStakes = (somebodyHasSeen ? seeWhenSomebodyHas : seeWhenNobodyHas)[getStrictness()];
    const int32_t atHighStakes = somebodyHasSeen ? seeHighStakesWhenSomebodyHas : seeHighStakesWhenNobodyHas;
    // If looking isn't allowed, asking again and again would only use up the bot's time.
    const bool maySee = state.gameVariation != EGameVariation::TPT_TOTALBLIND;
    if (maySee && happens(lowStakes ? atLowStakes : atHighStakes))
        return {ActionType::SEE, 0};

    if (hand.balance > 2 * stake && state.canHandDouble(botId) && happens(doubleBlind))
        return {ActionType::BLIND_DOUBLE, 2 * stake};
    return {ActionType::BLIND, stake};
}

TeenPattiBot::Decision TeenPattiBot::playSeen(const TeenPattiGameState& state, const TeenPattiHand& hand,
                                              float probability) const {
    const int64_t stake = state.currentBet;
    const int64_t chaal = stake * state.getSeenFactor();
    if (hand.balance < chaal)
        return {ActionType::PACK, 0};

    const Manner& manner =
        *std::ranges::find_if(manners, [probability](const Manner& each) { return probability < each.bound; });
    if (state.getNumberOfNonFoldedHands() <= 2) {
        if ((manner.showsWhenPoor && hand.balance < 4 * stake) || happens(manner.show))
            return {ActionType::SHOW, chaal};
    } else {
        if (happens(manner.pack[getStrictness()]))
            return {ActionType::PACK, 0};
        if (state.canCallSideShow(botId) && happens(manner.sideShow))
            return {ActionType::SIDE_SHOW, chaal};
    }
    if (manner.doubleChaal > 0 && state.canHandDouble(botId) && hand.balance >= 8 * stake &&
        happens(manner.doubleChaal))
        return {ActionType::CHAAL_DOUBLE, 2 * chaal};
    return {ActionType::CHAAL, chaal};
}

Bot::ActionType TeenPattiBot::answerSideShow(float probability) const {
    const auto& accepts = probability < 0.75f ? acceptWithMediumCards : acceptWithGoodCards;
    return probability < 0.45f || happens(accepts[getStrictness()]) ? ActionType::SIDE_SHOW_ACCEPT
                                                                    : ActionType::SIDE_SHOW_DECLINE;
}

int64_t TeenPattiBot::getRandomBetAmount(const StatePtr& state) const {
    return randomStake(state->smallBlindOrBoot, state->getHandById(botId)->balance);
}
