/*
 * Plays the Best Five Cards game through its popup with simulated taps and simulated time, then
 * reads the result from cards, texts and credited points. A test calls start() of FiveRig first,
 * because picking cards needs the popup stored there. The cards are shown face up for a while,
 * five picked cards are scored, a new deal follows, and the points are credited when the game
 * ends. The last test plays another mini game with scenes that it writes itself.
 */
#include "Classes/cards/ScoreCalculator.h"
#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGameManager.h"
#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGamePopup.h"
#include "Classes/meta_game/unused/SelectOneMiniGamePopup.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/ZvUI.h"
#include "tests/meta_game/MiniGameRig.h"

namespace {

class FiveRig : public MiniGameRig {
public:
    // Turn 3 is the event with this game. Both seen marks must be set before a popup opens, or a
    // first-time player would get instructions instead of the table.
    explicit FiveRig(Options options = {}) : MiniGameRig(3, std::move(options)) {
        for (const int32_t seen : {FutureEventTypes::miniGameBuyInSeen, FutureEventTypes::bestFiveCardsSeen})
            event().markSeenInEvent(seen);
    }
    void start() {
        BestFiveCardsMiniGamePopup::checkAndStartGame();
        popup = dynamic_cast<BestFiveCardsMiniGamePopup*>(topPopup());
        ASSERT_TRUE(popup);
        advance(1);
        tap("start_game_button");
    }
    void pick(const std::vector<CardSprite*>& cards) const {
        for (CardSprite* card : cards) {
            engine::testing::tap(card);
            advance(0.3);
        }
    }
    // Returns two cards of the same rank and three others. Among 24 cards there is always a pair.
    std::vector<CardSprite*> pairAndMore() const {
        std::vector<CardSprite*> cards = popup->cards();
        std::ranges::stable_sort(cards, {},
                                 [](CardSprite* card) { return VadCardClass::getRankFromId(card->getCardId()); });
        // After the sort equal ranks are neighbours, so the first equal neighbours are a pair.
        // There are 13 ranks, so 24 cards must repeat one; with 13 cards or fewer this could be
        // the end iterator, which must not be dereferenced.
        const auto pair = std::ranges::adjacent_find(
            cards, {}, [](CardSprite* card) { return VadCardClass::getRankFromId(card->getCardId()); });
        std::vector<CardSprite*> five{*pair, *(pair + 1)};
        // Fills the hand with the lowest other ranks and skips the two cards already taken. From
        // the sorted ranks 1, 2, 2, 3, 4, 5 the result is 2, 2, 1, 3, 4.
        for (CardSprite* card : cards)
            if (five.size() < 5 && std::ranges::find(five, card) == five.end())
                five.push_back(card);
        return five;
    }

    engine::RefPtr<BestFiveCardsMiniGamePopup> popup;
};

// Adds the ids to list 0 of a hand and scores the same list, so both zeros must agree. The
// returned text is also part of a node name in the popup, so its spelling matters.
std::string nameOf(const std::vector<int>& ids) {
    VADHandClass hand;
    for (const int id : ids)
        hand.addCard(id, 0);
    return BestFiveCardsMiniGamePopup::getStatusTextString(ScoreCalculator::getScoreForCardList(hand.getCardList(0)));
}

} // namespace

TEST(BestFiveCards, KnowsTheRoyalFlush) {
    engine::testing::startTest();
    // Id 1 is an ace, which counts above 13 here and below 2 in the hand from 1 to 5. The royal
    // flush needs the high ace.
    EXPECT_EQ(nameOf({1, 10, 11, 12, 13}), "RoyalFlush");
    EXPECT_EQ(nameOf({9, 10, 11, 12, 13}), "StraightFlush");
    EXPECT_EQ(nameOf({1, 2, 3, 4, 5}), "StraightFlush");
    // Ids of the same rank are 13 apart: 1, 14, 27 and 40 are one rank in four suits.
    EXPECT_EQ(nameOf({1, 14, 27, 40, 5}), "fourOfAKind");
    EXPECT_EQ(nameOf({7}), "HighCard");
}

TEST(BestFiveCards, ScoresThePickedHand) {
    FiveRig game({.draws = true});
    game.start();
    game.advance(1.5);
    game.savePicture("best_five_cards_remember");
    ASSERT_EQ(game.popup->cards().size(), 24);
    // The cards are still being shown, so a tap must not pick one.
    game.pick({game.popup->cards().front()});
    EXPECT_FALSE(game.popup->cards().front()->isHighLighted());
    game.advance(5);
    const auto five = game.pairAndMore();
    // The ids are copied before the picks, because the next deal replaces the sprites and the
    // expected score is worked out after it.
    VADHandClass hand;
    for (const CardSprite* card : five)
        hand.addCard(card->getCardId(), 0);
    // The second tap on the first card must neither put it back nor count as another card: the
    // expected hand holds five different cards.
    game.pick({five[0], five[0], five[1]});
    game.savePicture("best_five_cards_picking");
    game.pick({five[2], five[3], five[4]});
    game.advance(0.8);
    game.savePicture("best_five_cards_score");
    game.advance(3);
    EXPECT_TRUE(game.popup->cards().front()->isCurrentlyFaceUp());
    EXPECT_EQ(game.node("wait_panel")->opacity(), 255) << "the player must be told to remember the new cards";
    game.savePicture("best_five_cards_remember_again");
    game.advance(1);
    const std::string name =
        BestFiveCardsMiniGamePopup::getStatusTextString(ScoreCalculator::getScoreForCardList(hand.getCardList(0)));
    // The score table has a row named after the hand, and the last text in it is the points. They
    // can't be 0, because the hand holds at least a pair.
    const engine::Node* row = game.node("panel_" + name);
    const std::string points = PlayerAtScreen::textsOn(row).back();
    EXPECT_NE(points, "0");
    EXPECT_EQ(game.text("score"), points);
    EXPECT_EQ(game.popup->cards().size(), 24) << "new cards must be dealt";
    EXPECT_EQ(game.node("cards_panel")->children().size(), 24) << "the old cards must be removed";

    game.advance(60);
    game.savePicture("best_five_cards_won");
    EXPECT_EQ(std::to_string(FiveRig::points()), points);
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_BUY_IN_POPUP), 1);
    EXPECT_EQ(game.popups(), 1);
}

TEST(BestFiveCards, ATapMaySlip) {
    FiveRig game({.draws = true});
    game.start();
    game.advance(6);
    const CardSprite* card = game.popup->cards().front();
    // The finger goes down at 30, 30 inside the card and slides by 20, 15, a distance of 25. This
    // must still count as a tap, which renames the card from table_card to picked_card.
    const engine::Vec2 from = card->toWorld({30, 30});
    engine::testing::press(0, from);
    engine::testing::step();
    engine::testing::move(0, from + engine::Vec2{20, 15});
    engine::testing::step();
    engine::testing::lift(0, from + engine::Vec2{20, 15});
    EXPECT_EQ(card->name(), "picked_card");
}

TEST(BestFiveCards, ADoubleTapOnAPopupPicksNoCardBelow) {
    FiveRig game({.draws = true});
    game.start();
    game.advance(6);
    game.tap("info_button");
    game.advance(1);
    const engine::Node* button = game.node("center_button");
    // The place is worked out while the popup is open, because the second tap must hit the same
    // spot after the first has closed it.
    const engine::Vec2 place = button->toWorld({button->size().width / 2, button->size().height / 2});
    for (const double wait : {0.25, 0.0}) {
        engine::testing::press(0, place);
        engine::testing::lift(0, place);
        game.advance(wait);
    }
    EXPECT_EQ(game.popups(), 1);
    for (const CardSprite* card : game.popup->cards())
        EXPECT_EQ(card->name(), "table_card");
}

TEST(BestFiveCards, ClearsTheTableIfTheTimeEndsDuringADeal) {
    FiveRig game({.draws = true});
    game.start();
    game.advance(6);
    const auto left = [&] { return std::stoi(game.text("timer")); };
    while (left() > 2)
        game.advance(0.1);
    // Five picks take 1.5 seconds, so the hand is complete with little time left and the clock
    // runs out while the table is changing.
    game.pick(game.pairAndMore());
    game.advance(2);
    engine::Node* panel = ZvUI::findNodeWithName(game.popup, "cards_panel");
    game.advance(2);
    EXPECT_TRUE(panel->children().empty());
    EXPECT_TRUE(game.shows("win_panel"));
}

TEST(BestFiveCards, EndsEvenIfTheQuitPopupIsOpen) {
    FiveRig game({.draws = true});
    game.start();
    game.advance(6);
    game.tap("close_button");
    game.advance(1);
    game.savePicture("best_five_cards_quit");
    game.advance(60);
    EXPECT_EQ(game.popups(), 2);
    game.tap("left_button");
    game.advance(1);
    game.savePicture("best_five_cards_lost");
    EXPECT_TRUE(game.shows("loose_panel"));
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 1);
    EXPECT_EQ(FiveRig::points(), 0);
}

TEST(BestFiveCards, GivesNoPointsAfterTheEvent) {
    FiveRig game({.draws = true});
    game.start();
    BestFiveCardsMiniGameManager::getInstance().increaseTrophyPoints(5);
    FiveRig::setServerTime(FiveRig::event().config->getEndTime() + 1);
    game.advance(62);
    EXPECT_EQ(game.text("loose_text"), "Event time is over!");
    std::vector<int64_t> told;
    const ScopedConnection connection = SignalManager::onTrophyPointsProgress.connect(
        [&](int64_t, int64_t earned, int64_t) { told.push_back(earned); });
    game.tap("center_button");
    game.advance(1);
    EXPECT_TRUE(told.empty());
}

TEST(BestFiveCards, KeepsThePointsIfTheWindowIsClosed) {
    FiveRig game;
    game.start();
    BestFiveCardsMiniGameManager::getInstance().increaseTrophyPoints(5);
    // The order matters: the app is quitting first, then the popup goes away without a result or a
    // tap on a button. The points must be credited on this path too.
    engine::quit();
    PopupManager::getInstance()->removePopup(game.popup);
    EXPECT_EQ(FiveRig::points(), 5);
}

TEST(BestFiveCards, ShowsItsInstructionsOnce) {
    // A plain rig leaves the game's seen mark unset, unlike FiveRig, so the instructions come
    // first.
    MiniGameRig game(3, {.draws = true});
    BestFiveCardsMiniGamePopup::checkAndStartGame();
    game.advance(1);
    game.savePicture("best_five_cards_how_to");
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_BEST_FIVE_CARDS_MAIN_POPOP), 1);
    EXPECT_FALSE(BestFiveCardsMiniGamePopup::isFirstTimeUser());
}

TEST(SelectOne, OnlyOneTileCanBeSelected) {
    ScreenRig screen;
    // The package has no scene files for this mini game yet, so the test writes them.
    const std::string tile =
        R"({"root":{"name":"tile","size":[100,100],"children":[{"type":"Button","name":"tile_button",
        "position":[50,50],"size":[90,90]}]},"timeline":{"animations":{"intro":[0,10],"reveal_crncy_nodelay":[20,30],
        "reveal_crncy_delay":[40,70]},"tracks":[{"node":"tile_button","opacity":[[0,0],[10,255],[70,255]]}]}})";
    ScreenRig::file("pick/tile_selectone_minigame.csb", tile);
    std::string tiles;
    // Each tile ends with a comma, which JSON allows here because two buttons follow in the same
    // list. The five tiles stand at x = 100, 250, 400, 550 and 700.
    for (int i = 0; i < 5; ++i)
        tiles += R"({"name":"FileNode_card)" + std::to_string(i) +
                 R"(","scene":"tile_selectone_minigame.csb","position":[)" + std::to_string(100 + 150 * i) + ",300]},";
    const std::string file = ScreenRig::file(
        "pick/popup.csb", R"({"root":{"name":"root","size":[1040,608],"children":[{"name":"bg","children":[)" + tiles +
                              R"({"type":"Button","name":"center_button","position":[500,80],"size":[200,80]},
        {"type":"Button","name":"close_button","position":[980,560],"size":[60,60]}]}]}})");
    const auto popup = SelectOneMiniGamePopup::show(file);
    ASSERT_TRUE(popup);
    popup->specs = std::make_shared<SelectOneMiniGamePopupSpecs>(GenericPrize::Prizes(5));
    const auto tapTile = [&](int index) {
        engine::testing::tap(
            popup->getRootNode()->descendant("bg/FileNode_card" + std::to_string(index) + "/tile_button"));
    };
    tapTile(1);
    EXPECT_EQ(popup->selectedTileIndex, -1) << "the tiles are still appearing";
    screen.advance(1);
    EXPECT_FALSE(screen.shows("center_button"));
    tapTile(2);
    tapTile(3);
    EXPECT_EQ(popup->selectedTileIndex, 2);
    screen.advance(1);
    EXPECT_TRUE(screen.shows("center_button"));
    EXPECT_FALSE(popup->specs->getPrizeAtIndex(-1));
    EXPECT_FALSE(popup->specs->getPrizeAtIndex(5));
}
