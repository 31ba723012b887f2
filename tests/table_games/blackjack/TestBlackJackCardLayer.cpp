/*
 * Checks what the card layer of a Blackjack table shows and plays when it receives a series of
 * states. Each test describes moments of a round, shows them through a BlackJackRig and then reads
 * positions, texts, opacities, sounds or the ring's remaining time. The order of the moments
 * matters, because the layer reacts to the change from one state to the next: many checks show the
 * same state again to prove that nothing is announced twice. Time only passes for the animations
 * where a test advances it.
 */
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Text.h"
#include "tests/table_games/blackjack/BlackJackRig.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using StatusText = VADHandClass::StatusText;
using Lines = std::vector<std::string>;
using Player = BlackJackMoment::Player;

constexpr int64_t me = BlackJackRig::me;
constexpr int64_t ann = BlackJackRig::ann;
constexpr int64_t house = VADHandClass::dealerId;

// Checks the positions of the cards, relative to the middle of their row and in its scale.
TEST(BlackJackCardLayer, PlacesTheCardsInRows) {
    BlackJackRig rig;
    // The offsets also give the number of cards in the row. Three cards are 20 apart around the
    // middle, at -20, 0 and 20, and two are at -10 and 10. The dealer's two are at -20 and 0
    // instead, and the second one is raised by 20 during the peek.
    const struct {
        const char* title;
        int64_t hand;
        std::vector<BlackJackMoment::Set> sets;
        int32_t phase;
        int set;
        std::vector<engine::Vec2> cards;
    } cases[] = {
        {"three cards", me, {{"2c 3c 4c"}}, BlackJackPhase::turn, 0, {{-20, 0}, {0, 0}, {20, 0}}},
        {"the second of two sets", me, {{"2c 3c"}, {"2d 3d"}}, BlackJackPhase::turn, 1, {{-10, 0}, {10, 0}}},
        {"the dealer's", house, {{"2c"}}, BlackJackPhase::turn, 0, {{-20, 0}, {0, 0}}},
        {"the dealer looks at the second card", house, {{"2c"}}, BlackJackPhase::peek, 0, {{-20, 0}, {0, 20}}},
    };
    // The number of sets selects the node, since a split hand has other rows than a single one. A
    // new case needs an entry here, because at() throws if there is none.
    const std::map<std::pair<int64_t, size_t>, const char*> rows{{{me, 1}, "position_node_set_0_0_0"},
                                                                 {{me, 2}, "position_node_set_0_1_1"},
                                                                 {{house, 1}, "card_position_node_dealer"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.title);
        rig.show(BlackJackMoment{.phase = one.phase, .players = {{me, 10'000, one.sets}}, .dealer = "Ah Ks"});
        const auto state = BlackJackRig::table()->currentGameState;
        const auto hand = state->getHandById(one.hand);
        const engine::Node* row = rig.node(rows.at({one.hand, one.sets.size()}));
        const engine::Vec2 middle = row->parent()->toWorld(row->position());
        for (size_t i = 0; i < one.cards.size(); ++i) {
            const engine::Vec2 at =
                BlackJackRig::cards().getPositionForHand(BlackJackRig::table(), state, hand, one.set,
                                                         static_cast<int>(i), static_cast<int>(one.cards.size())) -
                middle;
            // Only the horizontal distances follow the row's scale. The raised card's 20 is
            // compared as it is.
            EXPECT_NEAR(at.x, one.cards[i].x * row->scaleX(), 0.01);
            EXPECT_NEAR(at.y, one.cards[i].y, 0.01);
        }
    }
}

// A bet is visible until its chips start to move. Only the cards of a player who has lost everything are darkened.
TEST(BlackJackCardLayer, BetsDisappearAndLostCardsAreDarkened) {
    BlackJackRig rig;
    const struct {
        StatusText result;
        // The first phase in which the bet isn't visible any more.
        int32_t gone;
    } cases[] = {{StatusText::BJ_LOSE, BlackJackPhase::losers},
                 {StatusText::BJ_WIN, BlackJackPhase::winners},
                 {StatusText::BJ_WINBYBLACKJACK, BlackJackPhase::winners},
                 {StatusText::BJ_PUSH, BlackJackPhase::pushes},
                 {StatusText::BJ_INSURANCE_RETURNED, BlackJackPhase::pushes}};
    // Only the labels of bets have this node, unlike flying chips.
    const auto isBetShown = [] {
        const auto table = BlackJackRig::table();
        const auto state = table->currentGameState;
        auto& cards = BlackJackRig::cards();
        // The layer itself is asked for the place, so the test doesn't depend on the layout's
        // coordinates.
        const engine::Vec2 place = cards.getPositionForBetLabel(table, state, state->getHandById(me), 0);
        return std::ranges::any_of(cards.children(), [&](const auto& child) {
            return child->visible() && child->position() == place && child->descendant("travel_point_holder");
        });
    };
    // The phases ascend in the order in which they are listed, which the comparison with "gone"
    // relies on. A winning bet, for example, is visible in settling and losers, and gone from
    // winners on. Each further result starts at settling again, so the layer must also bring the
    // bet back.
    for (const auto& [result, gone] : cases)
        for (const int32_t phase : {BlackJackPhase::settling, BlackJackPhase::losers, BlackJackPhase::winners,
                                    BlackJackPhase::winnersPaid, BlackJackPhase::pushes, BlackJackPhase::clearing}) {
            rig.show(BlackJackMoment{.phase = phase,
                                     .players = {{me, 9'000, {{"Ts 9s", 500, ActionType::STAND, result, 500}}}},
                                     .dealer = "Ah 8s",
                                     .open = true});
            EXPECT_EQ(isBetShown(), phase < gone) << static_cast<int>(result) << " in " << phase;
            const auto state = BlackJackRig::table()->currentGameState;
            EXPECT_EQ(BlackJackRig::cards().getOpacityForCard(state, state->getHandById(me)->cardSets[0][0], true),
                      result == StatusText::BJ_LOSE ? 100 : 255);
        }
}

// Shows the states of one round, and checks what the player sees of each.
TEST(BlackJackCardLayer, ShowsTotalsAndSignsDuringARound) {
    BlackJackRig rig;
    // Ann has a blackjack in each of these moments, so her 21 is among the totals as soon as they
    // are shown.
    const auto round = [](int32_t phase, std::vector<BlackJackMoment::Set> own, int64_t turn = -1, int set = 0) {
        return BlackJackMoment{
            .phase = phase,
            .players = {{me, 9'000, std::move(own)}, {ann, 9'000, {{"As Kd", 500, ActionType::DEAL}}}},
            .turn = turn,
            .set = set,
            .dealer = phase == BlackJackPhase::betting ? "" : "Ah Ks"};
    };
    // The totals are compared as sorted texts, not by player: "10/20" comes before "11", and
    // "9/19" after "21".
    const auto expect = [&rig](const BlackJackMoment& moment, const Lines& totals, const char* signs) {
        rig.show(moment);
        rig.advance(1.5);
        EXPECT_EQ(BlackJackRig::texts("counter_text1"), totals) << moment.phase;
        EXPECT_EQ(rig.shown({"FileNode_Layer_PlaceYourBet", "FileNode_1"}), signs) << moment.phase;
    };
    BlackJackMoment bets = round(BlackJackPhase::betting, {{"", 0}});
    // Replaces the ace and king that round() has given to Ann, since nobody has cards while the
    // bets are placed.
    bets.players[1].sets = {{}};
    expect(bets, {}, "FileNode_Layer_PlaceYourBet");
    EXPECT_EQ(rig.textsOn(rig.node("timer_counter_text")), Lines{"14"});

    // The total isn't shown while the cards are still being dealt.
    BlackJackRig::heard();
    expect(round(BlackJackPhase::dealt, {{"8s 8d", 500, ActionType::DEAL}}), {}, "");
    EXPECT_EQ(std::ranges::count(BlackJackRig::heard(), "blackjack"), 0);
    // The two eights make 16, and Ann has 21. The dealer's total is missing because the second
    // card is still closed.
    expect(round(BlackJackPhase::turn, {{"8s 8d", 500, ActionType::DEAL}}, me), {"16", "21"}, "FileNode_1");
    EXPECT_EQ(std::ranges::count(BlackJackRig::heard(), "blackjack"), 1) << "Ann's blackjack must be announced once";
    expect(round(BlackJackPhase::turn, {{"8s", 500}, {"8d", 500}}, me), {"21", "8", "8"}, "FileNode_1");
    // An ace counts as 1 or 11, so 8 and an ace are "9/19". With one more ace in the next moment
    // they are "10/20", since a second 11 would be too much.
    expect(round(BlackJackPhase::turn, {{"8s 3s", 500, ActionType::STAND}, {"8d Ad", 500}}, me, 1),
           {"11", "21", "9/19"}, "FileNode_1");
    expect(round(BlackJackPhase::turn, {{"8s 3s", 500, ActionType::STAND}, {"8d Ad Ac", 500}}, me, 1),
           {"10/20", "11", "21"}, "FileNode_1");

    // The dealer has a blackjack, too. It's announced at the dealer's own place.
    BlackJackMoment end = round(BlackJackPhase::dealerPlays, {{"8s 3s", 500, ActionType::STAND}, {"8d Ad Ac", 500}});
    end.open = true;
    BlackJackRig::heard();
    // The second 21 is the dealer's, now that both cards are open. Ann's blackjack was announced
    // before, so the only sound is for the dealer.
    expect(end, {"10/20", "11", "21", "21"}, "FileNode_1");
    EXPECT_EQ(std::ranges::count(BlackJackRig::heard(), "blackjack"), 1)
        << "the dealer's blackjack must be announced once";
    expect(bets, {}, "FileNode_Layer_PlaceYourBet FileNode_1");
}

TEST(BlackJackCardLayer, AnnouncesInsuranceOnce) {
    BlackJackRig rig;
    const auto asked = [](ActionType own, EInsuranceStatus insurance) {
        return BlackJackMoment{.phase = BlackJackPhase::insurance,
                               .players = {{me, 9'000, {{"Ts 8d", 500, own}}, insurance}},
                               .dealer = "Ah Ks"};
    };
    // The player hasn't decided yet in this state. The next one then brings the change that has to
    // be announced.
    rig.show(asked(ActionType::DEAL, EInsuranceStatus::NONE));
    BlackJackRig::heard();
    // Wait, since the same sound isn't started twice within a moment.
    rig.advance(1);
    for (int i = 0; i < 3; ++i) {
        rig.show(asked(ActionType::INSURE, EInsuranceStatus::INSURED));
        EXPECT_EQ(BlackJackRig::texts("callout_text_.*"), Lines{"Insured"});
    }
    const Lines heard = BlackJackRig::heard();
    EXPECT_EQ(std::ranges::count(heard, "stamp"), 1);
    EXPECT_EQ(std::ranges::count(heard, "chat"), 1);
}

// The room sends a result again whenever a player joins or leaves.
TEST(BlackJackCardLayer, ShowsEachResultOnce) {
    BlackJackRig rig;
    using Set = BlackJackMoment::Set;
    const auto ended = [](int32_t phase, std::vector<Set> sets) {
        return BlackJackMoment{
            .phase = phase, .players = {{me, 9'000, std::move(sets)}}, .dealer = "Ah 8s", .open = true};
    };
    const auto won = [](int64_t bet, int64_t paid) {
        return Set{"Ts 9s", bet, ActionType::STAND, StatusText::BJ_WIN, paid};
    };
    // Nothing is paid for a lost set, so the "+300" that is expected for it below can only come
    // from the bet.
    const Set lost{"Ts 7d", 300, ActionType::STAND, StatusText::BJ_LOSE, 0};
    const Set tie{"Td 9d", 300, ActionType::STAND, StatusText::BJ_PUSH, 300};
    const Set insured{"Tc 7c", 300, ActionType::STAND, StatusText::BJ_INSURANCE_RETURNED, 300};
    const struct {
        const char* title;
        int32_t phase;
        std::vector<Set> sets;
        // The amounts on the green labels, one for each set whose chips are moving.
        Lines gains;
        // The words next to the sets. Returned insurance has an amount but no word. If two sets
        // win, each has its own word, but both labels show the sum: 200 + 300 = 500.
        Lines tags;
    } cases[] = {
        {"won", BlackJackPhase::winners, {won(100, 200)}, {"+200"}, {"Won"}},
        {"both sets won", BlackJackPhase::winners, {won(100, 200), won(150, 300)}, {"+500", "+500"}, {"Won", "Won"}},
        {"one of two, winners", BlackJackPhase::winners, {won(100, 200), lost}, {"+200"}, {"Won"}},
        {"one of two, losers", BlackJackPhase::losers, {won(100, 200), lost}, {"+300"}, {"Lost"}},
        {"a tie", BlackJackPhase::pushes, {tie}, {"+300"}, {"Tie"}},
        {"insured", BlackJackPhase::pushes, {insured}, {"+300"}, {}},
        {"not its phase", BlackJackPhase::winners, {tie}, {}, {}},
        {"without a stake", BlackJackPhase::winners, {won(0, 0)}, {}, {}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.title);
        // Begins before the chips move, and waits until the labels of the previous case are gone.
        rig.show(ended(BlackJackPhase::settling, one.sets));
        rig.advance(8);
        // No time passes between the two, so a repeated announcement would show up as a second
        // label or word.
        for (int time = 0; time < 2; ++time) {
            rig.show(ended(one.phase, one.sets));
            EXPECT_EQ(BlackJackRig::texts("toss_up_amount_label"), one.gains);
            EXPECT_EQ(BlackJackRig::texts("word"), one.tags);
        }
        rig.advance(8);
        EXPECT_EQ(BlackJackRig::texts("toss_up_amount_label"), Lines{}) << "it must disappear automatically";
    }

    // The state that reports a bust no longer contains the bet.
    const auto drawn = [](int32_t phase, int64_t bet, ActionType action) {
        return BlackJackMoment{
            .phase = phase, .players = {{me, 9'000, {{"Ts 7d 8c", bet, action}}}}, .dealer = "Ah 8s"};
    };
    // This state must come first, because the layer has to remember its bet: the next one has a
    // bet of 0, yet the label must say "-700". The cards make 25, but the word only appears in the
    // next phase.
    rig.show(drawn(BlackJackPhase::bust, 700, ActionType::HIT));
    EXPECT_EQ(BlackJackRig::texts("word"), Lines{});
    for (int time = 0; time < 2; ++time) {
        rig.show(drawn(BlackJackPhase::afterBust, 0, ActionType::BUST));
        EXPECT_EQ(BlackJackRig::texts("toss_up_amount_label_red"), Lines{"-700"});
        EXPECT_EQ(BlackJackRig::texts("word"), Lines{"Bust"});
    }
}

// All players decide at the same time, although the state also names one of them as the holder of the turn.
TEST(BlackJackCardLayer, TheRingRunsOnWhenAnotherPlayerLeaves) {
    BlackJackRig rig;
    const auto show = [&](int32_t phase, int64_t turn, int64_t turnStartTime) {
        const BlackJackMoment::Set bet{"Ts 8d", 500, ActionType::DEAL};
        const Player own = phase == BlackJackPhase::insurance ? Player{.id = me, .sets = {bet}} : Player{.id = me};
        const auto state =
            BlackJackMoment{.phase = phase, .players = {own, {ann}}, .turn = turn, .dealer = "Ah Ks"}.state();
        // The holder of the turn must be one of the two players, or there would be no hand to set
        // the time on.
        state->getHandById(turn)->turnStartTime = turnStartTime;
        rig.show(state);
    };
    const auto secondsLeft = [] { return BlackJackRig::cards().getProfilePicWithHandId(me)->getSecondsLeft(); };
    for (const int32_t phase : {BlackJackPhase::betting, BlackJackPhase::insurance}) {
        // Leaves the previous phase, so that the ring starts anew in each pass.
        show(BlackJackPhase::dealing, ann, 1);
        show(phase, ann, 1);
        rig.advance(9);
        // Now the turn has another holder and a later start, as if Ann had left. The ring lasts
        // about 14 seconds, so after 9.1 of them about 5 remain. If it had started again, it would
        // still show about 14.
        show(phase, me, 2);
        rig.advance(0.1);
        EXPECT_NEAR(secondsLeft(), 5, 0.3) << phase;
    }

    // The connection is lost for so long that it can be the next round, so the ring starts again.
    std::unique_lock closed(rig.server.door);
    // The door stays locked until the clocks have moved, so that the app can't connect again too
    // early.
    rig.server.breakOff();
    ASSERT_TRUE(rig.waitFor([&] { return !rig.table()->canSend(); }));
    engine::testing::moveClocks(30);
    closed.unlock();
    ASSERT_TRUE(rig.waitFor([&] { return rig.table()->canSend(); }));
    // The phase is the same as before the break, so only the lost connection can make the ring
    // start again.
    show(BlackJackPhase::insurance, me, 3);
    rig.advance(0.1);
    EXPECT_NEAR(secondsLeft(), 14, 0.3);
}

} // namespace
