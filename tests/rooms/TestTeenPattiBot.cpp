/*
 * Checks how the Teen Patti bot rates its cards and what it does with that rating. makeTable
 * builds a state in which it's the bot's turn, and the random numbers of the bot are scripted, so
 * that each decision can be predicted. Another test deals random rounds in each variation and
 * compares the estimates with the hands that really win. The last one covers the answer to a side
 * show, which the bot gives through the same method as its bets.
 */
#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/cards/TeenPattiScoreCalculator.h"
#include "Classes/rooms/TeenPattiBot.h"
#include "tests/rooms/TeenPattiTable.h"
#include "tests/rooms/Variations.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t botId = 66100;
using State = std::shared_ptr<TeenPattiGameState>;

// Creates a table with the bot and others who haven't packed, with a boot of 200 and a pot of 1000.
State makeTable(EGameVariation variation, const std::string& cards, int players) {
    auto state = std::make_shared<TeenPattiGameState>(5, 15'000, 200, 0, 0, 4, 12'800, 300'000);
    state->gameVariation = variation;
    state->phase = TeenPattiPhase::betting;
    state->currentBet = 200;
    state->turnHandId = botId;
    // These ids are used in the card texts too: "Ac Ad 7000" is a pair of aces with a joker.
    state->jokerCardIds = {7000, 7001};
    state->addHand(VADHandClass::potId, false)->balance = 1000;
    // The bot comes first and the others get the ids after it. All hold the same cards.
    for (int i = 0; i < players; ++i) {
        const auto hand = state->addHand(botId + i, true);
        hand->cardSets[0] = cardsFromText(cards);
        hand->balance = 10'000;
    }
    return state;
}

} // namespace

TEST(TeenPattiBot, EstimatesItsWinningProbability) {
    constexpr auto none = EGameVariation::NONE;
    constexpr auto joker = EGameVariation::TPT_JOKER;
    constexpr auto muflis = EGameVariation::TPT_MUFLIS;
    constexpr auto highCards = EGameVariation::TPT_TJQKA;
    // Without a variation the estimate falls from three of a kind over sequences, colors and pairs
    // to high cards. In TPT_MUFLIS the order is reversed: three twos have 0.05 and 5-3-2 has 0.90.
    // The values are compared exactly, so they must be written as floats.
    struct {
        EGameVariation variation;
        const char* cards;
        float expected;
    } const cases[] = {
        {none, "2c 2d 2h", 0.99f},      {none, "4c 5c 6c", 0.95f},      {none, "4c 5c 6d", 0.90f},
        {none, "2c 5c 9c", 0.85f},      {none, "Qc Qd 3h", 0.70f},      {none, "Jc Jd 3h", 0.67f},
        {none, "Tc Td 3h", 0.66f},      {none, "8c 8d 3h", 0.60f},      {none, "Ac 9d 3h", 0.46f},
        {none, "Tc 8d 3h", 0.40f},      {none, "7c 5d 3h", 0.15f},      {EGameVariation::TPT_999, "Qc 8d 3h", 0.30f},
        {joker, "Ac Ad 7000", 0.999f},  {joker, "Jc Jd 7000", 0.90f},   {joker, "9c Tc 7000", 0.85f},
        {joker, "4c 5c 7000", 0.81f},   {joker, "4c 5d 7000", 0.67f},   {joker, "2c 9c 7000", 0.49f},
        {joker, "Qc 2d 7000", 0.42f},   {joker, "3c Ad 9h", 0.20f},     {highCards, "Tc Jc Qc", 0.65f},
        {highCards, "Tc Jc Qd", 0.53f}, {highCards, "Kc Kd Tc", 0.42f}, {muflis, "2c 2d 2h", 0.05f},
        {muflis, "4c 5c 6c", 0.15f},    {muflis, "Tc 8d 3h", 0.45f},    {muflis, "5c 3d 2h", 0.90f},
    };
    RoomRig rig("teenpatti");
    for (const auto& c : cases)
        EXPECT_EQ(TeenPattiBot::getWinningProbability(makeTable(c.variation, c.cards, 2), botId), c.expected)
            << c.cards << " in variation " << static_cast<int>(c.variation);
    // Nobody at the table has the id 5, and the estimate for a missing hand is 0.3.
    EXPECT_EQ(TeenPattiBot::getWinningProbability(makeTable(none, "2c 2d 2h", 2), 5), 0.3f);
}

// Deals random rounds for two players. Bots must be more confident with the better hand, but not too confident.
TEST(TeenPattiBot, KnowsTheChancesOfEveryVariation) {
    std::vector<EGameVariation> variations = allVariations();
    variations.push_back(EGameVariation::NONE);
    for (const EGameVariation variation : variations) {
        SCOPED_TRACE(EGameVariation_toString(variation));
        const TeenPattiTable table({10'000, 10'000}, variation);
        const auto state = std::static_pointer_cast<TeenPattiGameState>(table.room->gameState);
        constexpr int rounds = 500;
        double better = 0;
        double worse = 0;
        for (int round = 0; round < rounds; ++round) {
            state->collectAllToDeckAndFlush();
            const auto& deck = state->getHandById(VADHandClass::deckId)->cardSets.at(0);
            const auto isJoker = [&](const auto& card) {
                return std::ranges::count(state->jokerCardIds, card->id) > 0;
            };
            // The deck is searched before the deal, while it still holds all the cards. Variations
            // without jokers have an empty list and pass.
            ASSERT_TRUE(state->jokerCardIds.empty() || std::ranges::any_of(deck, isJoker)) << "the deck has no joker";
            state->distribute3Each();
            std::array<int64_t, 2> scores{};
            std::array<double, 2> chances{};
            for (size_t i = 0; i < 2; ++i) {
                scores[i] =
                    TeenPattiScoreCalculator::getScoreForCardList(table.hand(i).cardSets[0], state)->getScore(0);
                chances[i] = TeenPattiBot::getWinningProbability(state, table.players[i]->sid);
            }
            // The result of the comparison serves as an index: 1 if the second player beats the
            // first, otherwise 0, which also covers ties. The state compares the scores, so that
            // variations in which low hands win are judged by their own rules.
            const size_t winner = state->beats(scores[1], scores[0]);
            // Adding a fraction for each round makes these sums averages after the last one.
            better += chances[winner] / rounds;
            worse += chances[1 - winner] / rounds;
        }
        EXPECT_GT(better, worse);
        // The average over both players must lie between 0.30 and 0.60.
        EXPECT_NEAR((better + worse) / 2, 0.45, 0.15);
    }
}

TEST(TeenPattiBot, ChoosesActionsByItsCards) {
    // From worst to best, the hands are poor, weak, medium, good and strong: a ten high, a queen
    // high, a pair of fours, a pair of tens and a color.
    constexpr const char* weak = "Qc 8d 5h";
    constexpr const char* poor = "Tc 8d 5h";
    constexpr const char* medium = "4c 4d 9h";
    constexpr const char* good = "Tc Td 4h";
    constexpr const char* strong = "2c 5c 9c";
    struct Case {
        const char* cards;
        // Whether the bot itself and the others have seen their cards.
        bool seen;
        bool othersSeen;
        // This includes the bot. With two players it can ask for a show, with three for a side
        // show, and for that the others must have seen their cards.
        int players;
        // A higher value makes the bot pack more readily. With the weak hand and several others, a
        // draw of 30 is enough to stay in at 0, while 79 still packs at 4 and 99 at 10.
        int32_t strictMode;
        // The bot packs if it can't pay the lowest bet, for instance with 199 at a stake of 200.
        // Being able to pay for a raise isn't enough to make one: with 400 it still bets 200
        // blind.
        int64_t balance;
        // A bot that has seen its cards pays twice this amount, or four times in TPT_4xBLIND, and
        // raising doubles that again.
        int64_t stake;
        // Random numbers from 0 to 99, one for each random decision of the bot.
        std::vector<int32_t> draws;
        const char* expected;
        EGameVariation variation = EGameVariation::NONE;
    };
    // Many rows come in pairs on both sides of a limit. With strict mode 4 and a draw of 4 the bot
    // looks at its cards, with 5 it doesn't. The next draw decides on raising: 19 raises and 20
    // doesn't. In TPT_TOTALBLIND the bot can't look, so its first draw already decides on raising,
    // and 0 gives BLIND_DOUBLE instead of SEE.
    const Case cases[] = {
        // The bot hasn't seen its cards
        {weak, false, false, 3, 4, 199, 200, {}, "PACK 0"},
        {weak, false, false, 3, 4, 10'000, 200, {4}, "SEE 0"},
        {weak, false, false, 3, 4, 10'000, 200, {5, 19}, "BLIND_DOUBLE 400"},
        {weak, false, false, 3, 4, 10'000, 200, {5, 20}, "BLIND 200"},
        {weak, false, false, 3, 4, 400, 200, {5, 0}, "BLIND 200"},
        {weak, false, false, 3, 7, 10'000, 200, {14}, "SEE 0"},
        {weak, false, true, 3, 4, 10'000, 200, {39}, "SEE 0"},
        {weak, false, true, 3, 4, 10'000, 200, {40, 50}, "BLIND 200"},
        {weak, false, false, 3, 4, 10'000, 3'200, {49}, "SEE 0"},
        {weak, false, true, 3, 4, 10'000, 3'200, {90, 0}, "BLIND_DOUBLE 6400"},
        {weak, false, false, 3, 4, 10'000, 200, {0}, "BLIND_DOUBLE 400", EGameVariation::TPT_TOTALBLIND},
        // The bot has seen its cards, and several others play
        {strong, true, true, 3, 4, 399, 200, {}, "PACK 0"},
        {strong, true, true, 3, 4, 799, 200, {}, "PACK 0", EGameVariation::TPT_4xBLIND},
        {weak, true, true, 3, 0, 10'000, 200, {29}, "PACK 0"},
        {weak, true, true, 3, 4, 10'000, 200, {79}, "PACK 0"},
        {weak, true, true, 3, 10, 10'000, 200, {99}, "PACK 0"},
        {weak, true, true, 3, 0, 10'000, 200, {30, 89}, "SIDE SHOW 400"},
        {weak, true, false, 3, 0, 10'000, 200, {30, 0, 0}, "CHAAL 400"},
        {poor, true, true, 3, 0, 10'000, 200, {79}, "PACK 0"},
        {poor, true, true, 3, 10, 10'000, 200, {80, 30, 0}, "CHAAL 400"},
        {medium, true, true, 3, 7, 10'000, 200, {14}, "PACK 0"},
        {medium, true, true, 3, 7, 10'000, 200, {15, 30, 29}, "CHAAL_DOUBLE 800"},
        {medium, true, true, 3, 7, 1'599, 200, {15, 30, 0}, "CHAAL 400"},
        {good, true, true, 3, 4, 10'000, 200, {10, 10, 49}, "CHAAL_DOUBLE 800"},
        {strong, true, true, 3, 10, 10'000, 200, {0, 4}, "SIDE SHOW 400"},
        {strong, true, true, 3, 10, 10'000, 200, {0, 5, 60}, "CHAAL 400"},
        {strong, true, true, 3, 10, 10'000, 200, {0, 5, 60}, "CHAAL 800", EGameVariation::TPT_4xBLIND},
        // This hand wins with a probability of exactly 0.45. The bot acts as if it were lower.
        {poor, true, true, 3, 10, 10'000, 200, {79}, "PACK 0", EGameVariation::TPT_MUFLIS},
        // The bot has seen its cards, and only one other plays
        {weak, true, true, 2, 4, 10'000, 200, {89}, "SHOW 400"},
        {weak, true, true, 2, 4, 500, 200, {90}, "CHAAL 400"},
        {poor, true, true, 2, 4, 799, 200, {99}, "SHOW 400"},
        {medium, true, true, 2, 4, 10'000, 200, {60, 30}, "CHAAL 400"},
        {strong, true, true, 2, 4, 10'000, 200, {0}, "SHOW 400"},
        {strong, true, true, 2, 4, 10'000, 200, {1, 59}, "CHAAL_DOUBLE 800"},
    };
    for (const Case& c : cases) {
        RoomRig rig("teenpatti");
        const State state = makeTable(c.variation, c.cards, c.players);
        state->currentBet = c.stake;
        for (const auto& hand : state->getPlayerHandList())
            static_cast<TeenPattiHand&>(*hand).cardsSeen = hand->id == botId ? c.seen : c.othersSeen;
        state->getHandById(botId)->balance = c.balance;
        TeenPattiBot bot(botId, 0, "", 10'000);
        bot.setStrictMode(c.strictMode);
        // The draws are used up in this order, so a new random decision in the bot shifts the
        // meaning of those after it, and the rows must be adapted.
        rig.random.script.assign(c.draws.begin(), c.draws.end());
        const auto turn = bot.playTurnAndReturnAction(state);
        // The distance from the start of the array is the number of the failing row, counted from
        // 0.
        EXPECT_EQ(VadBetActionClass::getStringForActionType(turn.action) + " " + std::to_string(turn.amount),
                  c.expected)
            << "row " << &c - cases;
    }
}

TEST(TeenPattiBot, AcceptsSideShowsByItsCards) {
    // Better cards make the bot accept less often. With strict mode 4, the pair of fours accepts
    // up to a draw of 89, but the color only up to 39. A higher strict mode lowers these limits:
    // the pair declines at 70 with strict mode 10.
    struct {
        const char* cards;
        int32_t strictMode;
        int32_t draw;
        bool accepts;
    } const cases[] = {
        {"Tc 8d 5h", 10, 99, true}, {"4c 4d 9h", 4, 89, true},  {"4c 4d 9h", 4, 90, false}, {"4c 4d 9h", 10, 70, false},
        {"2c 5c 9c", 4, 39, true},  {"2c 5c 9c", 4, 40, false}, {"2c 5c 9c", 7, 30, false}, {"2c 5c 9c", 10, 19, true},
    };
    RoomRig rig("teenpatti");
    TeenPattiBot bot(botId, 0, "", 10'000);
    for (const auto& c : cases) {
        const State state = makeTable(EGameVariation::NONE, c.cards, 3);
        // In this phase the bot has to answer the request instead of betting, and it takes a
        // single draw for that.
        state->phase = TeenPattiPhase::sideShowAsked;
        bot.setStrictMode(c.strictMode);
        rig.random.script = {c.draw};
        EXPECT_EQ(bot.playTurnAndReturnAction(state).action,
                  c.accepts ? Bot::ActionType::SIDE_SHOW_ACCEPT : Bot::ActionType::SIDE_SHOW_DECLINE)
            << c.cards;
    }
}
