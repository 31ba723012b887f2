/*
 * Plays the Match Cards game through its popup, and checks the dealing and the points for the
 * remaining time directly. The start() method of MatchRig must run before a card is tapped: it
 * opens the popup and stores the card nodes in the order of the popup's own list. One index
 * therefore means the same card in both, so pairs() can compare ids in the popup while tapCard()
 * taps the node. Chips are compared with the amount before the game, because they are paid at its
 * end.
 */
#include "Classes/meta_game/match_cards/MatchCardsMiniGameConfig.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGameManager.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGamePopup.h"
#include "Classes/meta_game/unused/MatchCardsMiniGameUIHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/text/LocalizationManager.h"
#include "tests/meta_game/MiniGameRig.h"

#include <random>

namespace {

class MatchRig : public MiniGameRig {
public:
    explicit MatchRig(Options options = {}) : MiniGameRig(2, std::move(options)) {
        for (const int32_t seen : {FutureEventTypes::miniGameBuyInSeen, FutureEventTypes::matchCardsSeen})
            event().markSeenInEvent(seen);
    }
    void start() {
        MatchCardsMiniGamePopup::startGame();
        popup = dynamic_cast<MatchCardsMiniGamePopup*>(topPopup());
        ASSERT_TRUE(popup);
        advance(4);
        tap("start_game_button");
        // Store the cards in the order in which they were dealt.
        cards.clear();
        for (const auto& child : node("cards_panel")->children())
            cards.push_back(child.get());
        ASSERT_EQ(cards.size(), popup->cards().size());
    }
    void tapCard(size_t index) const {
        const engine::Vec2 middle =
            cards[index]->toWorld({cards[index]->size().width / 2, cards[index]->size().height / 2});
        engine::testing::press(1, middle);
        engine::testing::lift(1, middle);
        engine::testing::step();
    }
    // Returns the positions of the cards that form pairs.
    std::vector<std::pair<size_t, size_t>> pairs() const {
        std::vector<std::pair<size_t, size_t>> found;
        std::set<size_t> used;
        // Joins each free card with the first later match that is also free. If positions 0, 3, 5
        // and 9 all match each other, the result is 0 with 3 and 5 with 9, so no card is used
        // twice.
        for (size_t a = 0; a < cards.size(); ++a)
            for (size_t b = a + 1; b < cards.size(); ++b)
                if (!used.contains(a) && !used.contains(b) &&
                    MatchCardsMiniGamePopup::isAMatchingPair(popup->cards()[a]->id, popup->cards()[b]->id)) {
                    used.insert({a, b});
                    found.emplace_back(a, b);
                }
        return found;
    }
    void findPairs(size_t count) const {
        // Begins at the first pair on each call, matched or not, so a test calls this once per
        // game and takes the last pair from pairs(). The count must not exceed the number of
        // pairs.
        const auto all = pairs();
        for (size_t i = 0; i < count; ++i) {
            tapCard(all[i].first);
            // A second tap on the same card must not count as a pair.
            tapCard(all[i].first);
            advance(0.5);
            tapCard(all[i].second);
            advance(1.5);
        }
    }

    engine::RefPtr<MatchCardsMiniGamePopup> popup;
    std::vector<engine::Node*> cards;
};

} // namespace

TEST(MatchCards, DealsPairs) {
    engine::testing::startTest();
    for (const int64_t count : {2, 12, 24, 52}) {
        const auto cards = MatchCardsMiniGamePopup::dealPairs(count);
        ASSERT_EQ(std::ssize(cards), count);
        std::map<int, int> ranks;
        std::set<int> ids;
        for (const auto& card : cards) {
            ++ranks[VadCardClass::getRankFromId(card->id)];
            ids.insert(card->id);
        }
        EXPECT_EQ(std::ssize(ids), count);
        for (const auto& [rank, number] : ranks)
            EXPECT_EQ(number % 2, 0) << rank;
    }
    // An odd number of cards can't be split into pairs, so nothing is dealt.
    EXPECT_TRUE(MatchCardsMiniGamePopup::dealPairs(9).empty());
}

TEST(MatchCards, PointsDependOnTheRemainingTime) {
    MatchRig game({.draws = true});
    const MatchCardsMiniGameManager& manager = MatchCardsMiniGameManager::getInstance();
    // A range includes its lower end but not its upper one: 40 seconds give 3 points and 39 give
    // 2. At 60 and at -1 no range fits, which gives 0.
    const std::pair<int64_t, int64_t> rows[] = {{40, 3}, {39, 2}, {0, 1}, {60, 0}, {-1, 0}};
    for (const auto& [seconds, points] : rows)
        EXPECT_EQ(manager.getTrophyPointsBasedOnTime(seconds), points) << seconds;

    const int64_t before = MatchRig::chips();
    game.start();
    game.savePicture("match_cards_start");
    game.findPairs(5);
    game.savePicture("match_cards_playing");
    // This is the sum for five of six pairs at 2,000 chips each. The sixth brings it to the 12,000
    // paid below.
    EXPECT_EQ(game.text("amount_after_label"), "10000");
    EXPECT_EQ(MatchRig::chips(), before) << "the chips must be paid only at the end";
    // By the last tap about 25.5 seconds have been played: 10 for five pairs, then 15 and 0.5. The
    // remaining time then falls into the range for 2 points.
    game.advance(15);
    const auto last = game.pairs().back();
    game.tapCard(last.first);
    game.advance(0.5);
    game.tapCard(last.second);
    game.advance(5);
    game.savePicture("match_cards_won");
    EXPECT_EQ(MatchRig::chips(), before + 12'000);
    EXPECT_EQ(MatchRig::points(), 2);
    EXPECT_EQ(game.text("reward_text"), "You've earned 2 Trophy Points");
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 1);
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_BUY_IN_POPUP), 1);
}

// The last pair counts, even if the time runs out while its cards disappear.
TEST(MatchCards, CountsAPairFoundInTheLastSecond) {
    MatchRig game({.draws = true});
    game.start();
    game.findPairs(5);
    const auto last = game.pairs().back();
    // The first card is turned up early and waits, so that one tap is enough to finish the pair
    // when the timer shows 1.
    game.tapCard(last.first);
    const auto left = [&] { return std::stoi(game.text("timer")); };
    while (left() > 1)
        game.advance(0.1);
    game.tapCard(last.second);
    game.advance(5);
    EXPECT_EQ(MatchRig::points(), 1);
}

TEST(MatchCards, GivesNothingIfTheTimeIsUp) {
    MatchRig game({.draws = true});
    const int64_t before = MatchRig::chips();
    game.start();
    game.findPairs(2);
    // While the player is asked whether to leave, the result isn't shown.
    game.tap("close_button");
    // The time runs out behind the question. The 4,000 chips for the two pairs found so far must
    // not be paid.
    game.advance(70);
    game.savePicture("match_cards_quit");
    game.tap("left_button");
    game.advance(1);
    game.savePicture("match_cards_lost");
    EXPECT_TRUE(game.shows("loose_panel"));
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(MatchRig::chips(), before);
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_BUY_IN_POPUP), 1);
}

// Taps at random moments, even while cards turn over. The game must end, no card may get stuck, and each pair must pay
// once.
TEST(MatchCards, RandomTapsCannotBlockTheGame) {
    for (uint32_t seed = 1; seed <= 5; ++seed) {
        // One rig serves all five seeds, so the chips add up from game to game and the starting
        // amount is read again in each pass.
        static MatchRig game;
        // The upper end of the last range is the length of the game. 20,000 taps with at most
        // 29/60 seconds between them take about 10,000 seconds, so the time can't end the game
        // first.
        MatchRig::event().getMatchCardsMiniGameConfig()->timeRangeAndRewards.back()->maxTime = 100'000;
        const int64_t before = MatchRig::chips();
        game.start();
        std::mt19937 chance(seed);
        // The limit on taps turns a stuck card into a failed test instead of an endless loop.
        for (int taps = 0; taps < 20'000 && !game.popup->areAllPairsMatched(); ++taps) {
            game.tapCard(chance() % game.cards.size());
            game.advance(static_cast<double>(chance() % 30) / 60);
        }
        EXPECT_TRUE(game.popup->areAllPairsMatched()) << seed;
        game.advance(6);
        EXPECT_EQ(MatchRig::chips(), before + 12'000) << seed;
        game.tap("center_button");
        game.advance(6);
        // Closes what the game leaves open, one popup per pass, so that the next seed starts on an
        // empty screen.
        while (game.popups() > 0) {
            game.tap(game.shows("center_button") ? "center_button" : "close_button");
            game.advance(6);
        }
    }
}

TEST(MatchCards, ShowsItsInstructionsOnce) {
    MiniGameRig game(2, {.draws = true});
    MatchCardsMiniGamePopup::startGame();
    game.advance(4);
    for (int page = 0; page < 3; ++page) {
        game.savePicture("match_cards_first_steps_" + std::to_string(page + 1));
        game.tap("fue_button");
        game.advance(0.5);
    }
    game.advance(1);
    game.tap("info_button");
    game.advance(1);
    game.savePicture("match_cards_how_to");
    game.tap("center_button");
    game.advance(1);
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(ELanguage::SPANISH);
    game.tap("info_button");
    game.advance(1);
    EXPECT_EQ(game.text("reward_text"), "Puntos de trofeo según el tiempo:");
    game.tap("center_button");
    game.advance(1);
    game.tap("start_game_button");
    game.advance(1);
    EXPECT_FALSE(MatchCardsMiniGamePopup::isFirstTimeUser());
}

TEST(MatchCards, EntryPopupWorksOnlyDuringTheEvent) {
    MatchRig game({.draws = true});
    MatchCardsMiniGameUIHelper::getInstance().showMatchCardsMiniGameBuyInPopup();
    game.advance(1);
    // The end time itself no longer belongs to the event, so the tap must leave the popup open.
    // 100 seconds before the end the same button opens the game.
    MatchRig::setServerTime(MatchRig::event().config->getEndTime());
    game.tap("center_button");
    game.advance(0.5);
    EXPECT_EQ(game.popups(), 1) << "the event is over";
    MatchRig::setServerTime(MatchRig::event().config->getEndTime() - 100);
    game.tap("center_button");
    game.advance(0.5);
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_MATCH_CARDS_MAIN_POPOP), 1);
}
