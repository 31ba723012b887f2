#include "app_core/ui_core/UpperEdge.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/table_games/chaadar/ChaadarRig.h"

namespace {

using Lines = std::vector<std::string>;

constexpr int64_t me = ChaadarRig::me;
constexpr int64_t ann = ChaadarRig::ann;

TEST(ChaadarCardLayer, PlacesTheCardsOfBoardAndPlayer) {
    const ChaadarRig rig;
    rig.show({.board = {{0, "2h"}, {39, "3h"}}});
    const float s = 0.58f;
    const auto expectAt = [&](const char* name, engine::Vec2 place) {
        EXPECT_NEAR(rig.card(name)->position().x, place.x, 0.1) << name;
        EXPECT_NEAR(rig.card(name)->position().y, place.y, 0.1) << name;
    };
    expectAt("2h", {0.46f * 1040 - 3.5f * (116 * s + 12), 304 + 2 * (159 * s + 9)});
    expectAt("3h", {0.46f * 1040 + 3.5f * (116 * s + 12), 304 - 2 * (159 * s + 9)});
    expectAt("As", {936 - 31.9f, 91.2f - 43.725f});
    expectAt("Kh", {936 + 31.9f, 91.2f + 43.725f});
}

TEST(ChaadarCardLayer, CardsCanBeDroppedOnlyOnFreeCells) {
    struct Case {
        const char* what;
        engine::Vec2 to;
        int cell;
    };
    ChaadarRig rig;
    const int ace = cardsFromText("As").front()->id;
    const engine::Vec2 beside = (ChaadarRig::cell(20) + ChaadarRig::cell(21)) * 0.5f;
    for (const Case& c : {Case{"a taken cell", ChaadarRig::cell(19), -1}, Case{"the gap", beside, -1},
                          Case{"off the board", {20, 20}, -1}, Case{"a tap", {}, -1},
                          Case{"the lower edge of the last cell", ChaadarRig::cell(39) - engine::Vec2{30, 44}, 39}}) {
        rig.show({});
        const engine::Vec2 home = rig.card("As")->position();
        engine::testing::sounds().clear();
        rig.drag("As", c.to == engine::Vec2{} ? home + engine::Vec2{5, 5} : c.to);
        EXPECT_EQ(ChaadarRig::placeOf("As"), c.cell) << c.what;
        EXPECT_EQ(rig.sent(), c.cell < 0 ? Lines{} : Lines{std::to_string(ace) + " to " + std::to_string(c.cell)})
            << c.what;
        EXPECT_EQ(std::ranges::count(engine::testing::sounds(), "sounds/03_card_move.mp3",
                                     &engine::testing::PlayedSound::path),
                  c.cell < 0 ? 0 : 1)
            << c.what;
        rig.advance(1);
        const engine::Vec2 end = c.cell < 0 ? home : ChaadarRig::cell(c.cell);
        EXPECT_LT(rig.card("As")->position().distance(end), 1) << c.what;
    }
    EXPECT_EQ(ChaadarRig::now().phase, ChaadarPhase::scoring);
    EXPECT_EQ(ChaadarRig::now().getHandById(me)->getNumCards(0), 3) << "the next card isn't known yet";
}

TEST(ChaadarCardLayer, CardsCanBeMovedOnlyInThePlayersTurn) {
    ChaadarRig rig;
    rig.show({.turn = ann});
    rig.drag("As", ChaadarRig::cell(20));
    EXPECT_EQ(ChaadarRig::placeOf("As"), -1);

    // The turn ends while the player is dragging the card.
    rig.show({});
    const engine::Vec2 from = rig.card("As")->position();
    engine::testing::press(0, from);
    engine::testing::move(0, ChaadarRig::cell(20));
    engine::testing::step();
    ChaadarRig::now().turnHandId = ann;
    engine::testing::lift(0, ChaadarRig::cell(20));
    engine::testing::step();
    EXPECT_EQ(ChaadarRig::placeOf("As"), -1);

    // Without a connection, the card returns immediately.
    rig.show({});
    const engine::Vec2 home = rig.card("As")->position();
    rig.server.manners = ScriptedServer::EManners::SILENT;
    ChaadarRig::receive(MsgType::vadDisconnectedRetrying);
    rig.drag("As", ChaadarRig::cell(20));
    EXPECT_EQ(ChaadarRig::placeOf("As"), -1);
    rig.advance(1);
    EXPECT_LT(rig.card("As")->position().distance(home), 1);
}

TEST(ChaadarCardLayer, MarksTheCellOnWhichTheCardWouldLand) {
    const ChaadarRig rig;
    rig.show({});
    const auto moveTo = [&](engine::Vec2 to) {
        engine::testing::move(0, to);
        engine::testing::step();
        return rig.shows("landing_mark");
    };
    // The player has gripped the card at its edge. Its middle counts, not the finger.
    const engine::Vec2 grip{25, 0};
    engine::testing::press(0, rig.card("As")->position() + grip);
    EXPECT_TRUE(moveTo(ChaadarRig::cell(20) + grip * 2));
    EXPECT_EQ(rig.node("landing_mark")->position(), ChaadarRig::cell(20));
    EXPECT_FALSE(moveTo(ChaadarRig::cell(19) + grip)) << "a taken cell";
    EXPECT_TRUE(moveTo(ChaadarRig::cell(21) + grip));
    // For instance by a phone call.
    engine::testing::cancel(0);
    engine::testing::step();
    EXPECT_FALSE(rig.shows("landing_mark"));
}

// A thumb rests on the card, or touches it later, while another finger drags it.
TEST(ChaadarCardLayer, OnlyTheFirstFingerMovesACard) {
    ChaadarRig rig;
    rig.show({});
    const engine::Vec2 home = rig.card("As")->position();
    const engine::Vec2 goal = ChaadarRig::cell(20);
    engine::testing::press(0, home);
    engine::testing::move(0, goal);
    engine::testing::step();
    engine::testing::press(1, goal);
    engine::testing::move(1, ChaadarRig::cell(0));
    engine::testing::step();
    engine::testing::lift(1, ChaadarRig::cell(0));
    EXPECT_EQ(ChaadarRig::placeOf("As"), -1);
    engine::testing::lift(0, goal);
    EXPECT_EQ(ChaadarRig::placeOf("As"), 20);
}

// The player has dropped the card on a taken cell, or their finger has lost it for a moment.
TEST(ChaadarCardLayer, ACardThatFliesBackCanBeGrabbed) {
    for (const double pause : {0.0, 0.1, 0.3}) {
        ChaadarRig rig;
        rig.show({});
        const CardSprite* card = rig.card("As");
        engine::testing::press(0, card->position());
        engine::testing::move(0, ChaadarRig::cell(19));
        engine::testing::step();
        engine::testing::lift(0, ChaadarRig::cell(19));
        rig.advance(pause);
        engine::testing::press(0, card->position());
        rig.advance(0.2);
        engine::testing::move(0, ChaadarRig::cell(20));
        engine::testing::step();
        engine::testing::lift(0, ChaadarRig::cell(20));
        EXPECT_EQ(ChaadarRig::placeOf("As"), 20) << pause;
    }
}

TEST(ChaadarCardLayer, ADragGoesOnAfterALostConnection) {
    ChaadarRig rig;
    rig.show({});
    const engine::Vec2 from = rig.card("As")->position();
    const engine::Vec2 to = ChaadarRig::cell(20);
    engine::testing::press(0, from);
    engine::testing::move(0, (from + to) * 0.5f);
    rig.server.breakOff();
    ASSERT_TRUE(TableRig::waitFor([] { return !TableRig::table()->canSend(); }));
    ASSERT_TRUE(TableRig::waitFor([] { return TableRig::table()->canSend(); }));
    ChaadarRig::see(ChaadarMoment{}.state());
    engine::testing::lift(0, to);
    engine::testing::step();
    EXPECT_EQ(ChaadarRig::placeOf("As"), 20);
}

// A phone call comes in while the player holds a card above the board.
TEST(ChaadarCardLayer, ACancelledDragPlacesNothing) {
    ChaadarRig rig;
    rig.show({});
    const engine::Vec2 home = rig.card("As")->position();
    engine::testing::press(0, home);
    for (const float left : {5.f, 0.f}) {
        engine::testing::move(0, ChaadarRig::cell(20) + engine::Vec2{left, 0});
        engine::testing::step();
    }
    engine::testing::cancel(0);
    rig.advance(1);
    EXPECT_EQ(ChaadarRig::placeOf("As"), -1);
    EXPECT_LT(rig.card("As")->position().distance(home), 1);
}

// The lines are announced one after the other, each while its cells light up. The card is placed on cell 20, next to
// others in one or both directions.
TEST(ChaadarCardLayer, AnnouncesTheLinesOfAMoveInOrder) {
    struct Case {
        std::map<int8_t, const char*> board;
        int8_t cell;
        // The visible texts, by the second after the move.
        std::map<int, Lines> told;
        int64_t xp;
    };
    const Case cases[] = {
        {{{18, "2h"}, {19, "7c"}, {20, "Kd"}}, 20, {{1, {}}, {3, {}}, {5, {}}}, 0},
        {{{18, "4h"}, {19, "4c"}, {20, "4d"}}, 20, {{1, {"Trio +100"}}, {3, {"Trio +100"}}, {5, {}}}, 0},
        {{{18, "4h"}, {19, "4c"}, {20, "4d"}, {4, "9d"}, {12, "8d"}},
         20,
         {{1, {"Trio +100"}}, {3, {"Same Suit +20"}}, {5, {"Combo +120"}}, {7, {"Combo +120", "Total: 240"}}, {12, {}}},
         2},
    };
    for (const Case& c : cases) {
        ChaadarRig rig;
        UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
        wallet.setUserBalance(ECurrency::XP, 5, ECurrencySource::UNKOWN);
        rig.show({});
        rig.advance(8);
        ChaadarMoment move{.phase = ChaadarPhase::scoring, .turn = ann, .board = c.board, .mover = me, .cell = c.cell};
        ChaadarRig::see(move.state());
        // The room sends its state again when a player leaves. It may be the next one's turn then.
        move.turn = ann + 1;
        ChaadarRig::see(move.state());
        rig.advance(0.5);
        int second = 0;
        for (const auto& [at, lines] : c.told) {
            rig.advance(at - second);
            second = at;
            Lines told = rig.toastsNow();
            std::erase(told, "+ 2 XP");
            EXPECT_EQ(told, lines) << c.told.size() << " after " << at;
        }
        EXPECT_EQ(wallet.getUserBalance(ECurrency::XP), 5 + c.xp);
    }
}

// It's above the board, next to the banner of a quest that the same line has advanced. The next player is quick.
TEST(ChaadarCardLayer, ALoneLineReplacesTheLastOneButNoBanner) {
    ChaadarRig rig;
    rig.show({});
    rig.advance(8);
    const auto banner = engine::Node::create();
    banner->setVisible(false);
    ChaadarRig::cards().addChild(banner);
    ChaadarMoment move{.phase = ChaadarPhase::scoring,
                       .turn = ann,
                       .board = {{18, "4h"}, {19, "4c"}, {20, "4d"}},
                       .mover = me,
                       .cell = 20};
    ChaadarRig::see(move.state());
    UpperEdge::whenFree(banner, UpperEdge::QUEST, 4, [&] { UpperEdge::hideBelowPopups(*banner); });
    rig.advance(3);
    EXPECT_EQ(rig.toastsNow(), Lines{"Trio +100"});
    move.board.insert({{2, "9s"}, {3, "8s"}, {4, "5s"}});
    move.turn = ann + 1;
    move.mover = ann;
    move.cell = 4;
    ChaadarRig::see(move.state());
    rig.advance(0.7);
    EXPECT_EQ(rig.toastsNow(), Lines{"Same Suit +20"});
    EXPECT_TRUE(banner->visible());
}

// The lines one by one would last into the next turn.
TEST(ChaadarCardLayer, AnnouncesTheTotalOfAMoveThatWasHeldBack) {
    ChaadarRig rig;
    rig.show({});
    ChaadarRig::receive(MsgType::vadPing);
    rig.advance(8);
    const ChaadarMoment move{.phase = ChaadarPhase::scoring,
                             .turn = ann,
                             .board = {{18, "4h"}, {19, "4c"}, {20, "4d"}, {4, "9d"}, {12, "8d"}},
                             .mover = me,
                             .cell = 20};
    for (const bool isRepeated : {false, true}) {
        ChaadarRig::receive(move.state());
        rig.advance(1.5);
        EXPECT_EQ(rig.toastsNow(), Lines{"Total: 240"}) << isRepeated;
    }
    rig.advance(2);
    EXPECT_EQ(rig.toastsNow(), Lines{});
}

// After the move, the player uses another app, or the network holds messages back.
TEST(ChaadarCardLayer, LinesOfEarlierMovesAreNotAnnouncedLater) {
    for (const bool isOutage : {false, true}) {
        ChaadarRig rig;
        rig.show({});
        rig.advance(8);
        ChaadarRig::see(ChaadarMoment{.phase = ChaadarPhase::scoring,
                                      .turn = ann,
                                      .board = {{18, "4h"}, {19, "4c"}, {20, "4d"}, {4, "9d"}, {12, "8d"}},
                                      .mover = me,
                                      .cell = 20}
                            .state());
        if (isOutage) {
            ChaadarRig::receive(MsgType::vadPing);
            rig.advance(4);
            ChaadarRig::receive(ChaadarMoment{.turn = ann}.state());
            ChaadarRig::receive(ChaadarMoment{.turn = me}.state());
        } else {
            rig.advance(1);
            ChaadarRig::leaveApp();
            engine::testing::moveClocks(20);
            ChaadarRig::comeBack();
        }
        for (int second = 0; second < 8; ++second) {
            rig.advance(1);
            EXPECT_EQ(rig.toastsNow(), Lines{}) << (isOutage ? "outage, " : "absence, ") << second;
        }
    }
}

// The winner glows before the players are notified of their places.
TEST(ChaadarCardLayer, TheWinnerGlowsAtTheEnd) {
    const ChaadarRig rig;
    const auto glows = [](int64_t id) {
        const engine::Node* glow = ChaadarRig::cards().getProfilePicWithHandId(id)->child("user_winner_animation_node");
        return glow && glow->visible();
    };
    rig.show({});
    const auto state = ChaadarMoment{.phase = ChaadarPhase::ending}.state();
    state->getHandById(me)->scores = {40};
    state->getHandById(ann)->scores = {120};
    ChaadarRig::see(state);
    rig.advance(0.5);
    EXPECT_TRUE(glows(ann));
    EXPECT_FALSE(glows(me));
}

TEST(ChaadarCardLayer, EachHintShowsTheBestCardOnItsCell) {
    const ChaadarRig rig;
    rig.show({.turn = ann, .cards = "As 4h 9c Kc"});
    rig.tap("hint_button");
    rig.tap("hint_button");
    int hints = 0;
    rig.scene()->find("//match3_hint", [&](const engine::Node* hint) {
        ++hints;
        EXPECT_TRUE(hint->position() == ChaadarRig::cell(9) || hint->position() == ChaadarRig::cell(12));
        return false;
    });
    EXPECT_EQ(hints, 2);
    rig.advance(5);
    EXPECT_FALSE(rig.shows("match3_hint"));
}

} // namespace
