/*
 * Checks which buttons a player gets on their turn, what they cost, and what a tap sends to the
 * server. The tests settle in while Ann has the turn and then show a state in which it's the
 * player's, because that change is what opens the menu. menu() turns the buttons into one line of
 * text to compare, and rig.sent() returns what was sent since it was last asked. The later tests
 * are about timing: prices that change during a press, and taps right after a popup has closed.
 */
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "Classes/table/ChatListPopup.h"
#include "engine/widgets/Button.h"
#include "tests/quests/QuestTest.h"
#include "tests/table_games/teen_patti/TeenPattiRig.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using Lines = std::vector<std::string>;

constexpr int64_t me = TeenPattiRig::me;
constexpr int64_t ann = TeenPattiRig::ann;
constexpr int64_t bob = TeenPattiRig::bob;

// Returns the titles of the visible buttons in one line. Disabled buttons are in brackets.
std::string menu(const TeenPattiRig& rig) {
    // These two are listed by their node names. The four in the loop are listed by their titles,
    // since those contain the price.
    std::string all = rig.shown({"button_see", "button_pack"});
    for (const char* name : {"button_blind", "button_chaal", "button_show", "button_sideshow"}) {
        const std::string shown = rig.shown({name});
        if (shown.empty())
            continue;
        // A title may have two lines, with the price in the second. "Chaal \n200" becomes "Chaal
        // 200": the space and the line break, two characters, are replaced by one space.
        std::string title = dynamic_cast<const engine::Button*>(rig.node(name))->title();
        if (const size_t end = title.find(" \n"); end != std::string::npos)
            title.replace(end, 2, " ");
        // shown() puts a disabled button's name in brackets, so the first character tells whether
        // the title needs them as well.
        all += (all.empty() ? "" : " ") + (shown.front() == '(' ? "(" + title + ")" : title);
    }
    const std::string doubles = rig.shown({"button_plus", "button_minus"});
    return all + (doubles.empty() ? "" : " " + doubles);
}

TEST(TeenPattiMenu, QuestsCountThePlayersActions) {
    TeenPattiRig rig;
    PlayerAtScreen::setServerTime(1'700'000'000);
    quests::start();
    QuestTaskSignalHandler::getInstance();
    quests::setBalance(ECurrency::XP, 60);
    // The first quest counts looking at the cards (200), the second counts a plain chaal (204).
    // With 99 tasks, neither can be completed during the test.
    quests::publish({{{.id = 1, .type = 15, .tasks = 99, .task = R"("betActionType":200)"},
                      {.id = 2, .type = 15, .tasks = 99, .task = R"("betActionType":204)"}}},
                    {});
    const auto count = [](int32_t id) { return quests::player().getUserQuest(id)->numTasksCompleted; };
    TeenPattiMoment table{.players = {{.id = me, .cards = "As Ks 9d"}, {.id = ann, .seen = true, .cards = "2s 3s 5c"}},
                          .turn = ann};
    rig.settleIn(table);
    // The player looks at their cards only in the first turn but bets in both. So the first quest
    // stays at 1, while the second goes from 1 to 2.
    for (const int turn : {1, 2}) {
        table.turn = me;
        table.players[0].action = ActionType::NONE;
        rig.show(table);
        if (turn == 1)
            rig.tap("button_see");
        rig.tap("button_chaal");
        // The server's response. Now it's Ann's turn.
        table.turn = ann;
        table.players[0].seen = true;
        table.players[0].action = ActionType::CHAAL;
        // This state repeats an action that the tap has already reported. It must not be counted a
        // second time.
        rig.show(table);
        EXPECT_EQ(count(1), 1) << turn;
        EXPECT_EQ(count(2), turn);
    }
}

TEST(TeenPattiMenu, ShowsPossibleActionsAndTheirPrices) {
    struct Case {
        const char* title;
        // Blind players pay the stake and others twice as much, or four times in the 4x variation:
        // at a stake of 100, that's 100, 200 or 400.
        bool seen;
        // The plus button needs chips for twice the price. With 10,000 chips a blind bet of 100
        // can become 200, but with exactly 100 chips it can't.
        int64_t chips;
        // At 6,400, the limit of the rig's table, the bet can't be doubled although 100,000 chips
        // would be enough for it.
        int64_t stake;
        // Whether Ann, who acts right before the player, has seen her cards, and whether Bob hasn't packed.
        bool annSeen, bobPlays;
        EGameVariation variation;
        const char* menu;
    };
    constexpr auto plain = EGameVariation::NONE;
    const Case cases[] = {
        {"blind", false, 10'000, 100, true, true, plain,
         "button_see button_pack Blind 100 (Side Show 200) button_plus (button_minus)"},
        {"blind, no more than the stake", false, 100, 100, true, true, plain,
         "button_see button_pack Blind 100 (Side Show 200) (button_plus) (button_minus)"},
        {"blind, less than the stake", false, 99, 100, true, false, plain,
         "button_see button_pack (100 needed) (Side Show 200) (button_plus) (button_minus)"},
        {"blind, the last two", false, 10'000, 100, true, false, plain,
         "button_see button_pack Blind 100 Show 200 (Side Show 200) button_plus (button_minus)"},
        {"blind, at the limit", false, 100'000, 6'400, true, true, plain,
         "button_see button_pack Blind 6,400 (Side Show 12,800) (button_plus) (button_minus)"},
        {"nobody may see their cards", false, 10'000, 100, false, true, EGameVariation::TPT_TOTALBLIND,
         "button_pack Blind 100 (Side Show 200) button_plus (button_minus)"},
        {"seen, after a blind player", true, 10'000, 100, false, true, plain,
         "button_pack Chaal 200 button_plus (button_minus)"},
        {"seen, after one who has seen", true, 10'000, 100, true, true, plain,
         "button_pack Chaal 200 Side Show 200 button_plus (button_minus)"},
        {"seen, the last two", true, 10'000, 100, false, false, plain,
         "button_pack Chaal 200 Show 200 button_plus (button_minus)"},
        {"seen, too few chips", true, 199, 100, true, false, plain,
         "button_pack (200 needed) (Side Show 200) (button_plus) (button_minus)"},
        {"seen, in a variation where that costs more", true, 10'000, 100, true, true, EGameVariation::TPT_4xBLIND,
         "button_pack Chaal 400 Side Show 400 button_plus (button_minus)"},
    };
    TeenPattiRig rig;
    // Players are listed in the order of their turns, so Ann, the last one, acts right before the
    // player. Bob only decides whether two or three are still playing.
    const auto table = [](const Case& one, int64_t turn) {
        return TeenPattiMoment{
            .players = {{.id = me, .chips = one.chips, .seen = one.seen},
                        {.id = bob, .action = one.bobPlays ? ActionType::BLIND : ActionType::PACK, .cards = "2h 3h 5d"},
                        {.id = ann, .seen = one.annSeen, .cards = "2s 3s 5c"}},
            .turn = turn,
            .stake = one.stake,
            .variation = one.variation};
    };
    // Give the player cards, since only hands with cards count as playing.
    for (const Case& one : cases) {
        SCOPED_TRACE(one.title);
        // Both states differ only in whose turn it is.
        TeenPattiMoment others = table(one, ann);
        TeenPattiMoment own = table(one, me);
        others.players[0].cards = own.players[0].cards = "As Ks 9d";
        rig.settleIn(others);
        // The menu of the previous case must be gone, or the comparison below could pass with old
        // buttons.
        EXPECT_FALSE(rig.shows("button_pack"));
        rig.show(own);
        EXPECT_EQ(menu(rig), one.menu);
    }
}

// Each button sends its action and ends the turn, except for the one that shows the cards.
TEST(TeenPattiMenu, EachButtonSendsItsAction) {
    // The first number that is sent is the action and the second one the chips. The stake is 100:
    // a blind bet is 202 with 100, or 203 with 200 once doubled. A chaal is 204 with 200, or 205
    // with 400. Looking (200) and packing (201) cost nothing.
    const struct {
        Lines taps;
        bool seen;
        Lines sent;
        EGameVariation variation = EGameVariation::NONE;
    } cases[] = {
        {{"button_blind"}, false, {"bet 202 100"}},
        {{"button_plus", "button_blind"}, false, {"bet 203 200"}},
        {{"button_plus", "button_minus", "button_blind"}, false, {"bet 202 100"}},
        {{"button_see", "button_chaal"}, false, {"bet 200 0", "bet 204 200"}},
        {{"button_plus", "button_chaal"}, true, {"bet 205 400"}},
        {{"button_pack"}, true, {"bet 201 0"}},
        {{"button_sideshow"}, true, {"bet 206 400"}, EGameVariation::TPT_4xBLIND},
    };
    TeenPattiRig rig;
    for (const auto& one : cases) {
        TeenPattiMoment moment{.players = {{.id = me, .chips = 5'000, .seen = one.seen, .cards = "As Ks 9d"},
                                           {.id = bob, .cards = "2h 3h 5d"},
                                           {.id = ann, .seen = true, .cards = "2s 3s 5c"}},
                               .turn = ann,
                               .variation = one.variation};
        // All cases share one rig. Giving the turn to Ann first ends the player's previous turn,
        // so a doubled bet can't carry over into the next case.
        rig.settleIn(moment);
        moment.turn = me;
        rig.show(moment);
        for (const std::string& button : one.taps)
            rig.tap(button);
        EXPECT_EQ(rig.sent(), one.sent);
        // The menu has to disappear right after the tap, before any response from the server, so
        // that the player can't act twice.
        EXPECT_FALSE(rig.shows("button_pack")) << one.taps.back();
    }
}

// A player who doubles a blind bet and then looks at their cards may have too few chips for the higher price. If the
// menu still offered the doubled bet, the room would refuse it, and the player would pack when their time is up.
TEST(TeenPattiMenu, SeeingCardsCancelsADoubleThatCostsTooMuch) {
    TeenPattiRig rig;
    // With 300 chips, the doubled blind bet of 200 is affordable. After looking, the simple price
    // is 200 and the doubled one would be 400, so the bet must fall back to 200.
    TeenPattiMoment moment{.players = {{.id = me, .chips = 300, .cards = "As Ks 9d"},
                                       {.id = ann, .cards = "2s 3s 5c"},
                                       {.id = bob, .cards = "2h 3h 5d"}},
                           .turn = ann};
    rig.settleIn(moment);
    moment.turn = me;
    rig.show(moment);
    rig.tap("button_plus");
    rig.tap("button_see");
    // The minus button is disabled again, which shows that the bet is no longer doubled.
    EXPECT_EQ(menu(rig), "button_pack Chaal 200 (button_plus) (button_minus)");
    rig.tap("button_chaal");
    EXPECT_EQ(rig.sent(), (Lines{"bet 200 0", "bet 204 200"}));
}

// After a frozen connection, the player's next turn follows immediately, or after a state that they can't have seen.
TEST(TeenPattiMenu, ThePriceDoesNotChangeUnderTheFinger) {
    TeenPattiRig rig;
    TeenPattiMoment table{.players = {{.id = me, .seen = true, .cards = "As Ks 9d"},
                                      {.id = ann, .cards = "2s 3s 5c"},
                                      {.id = bob, .cards = "2h 3h 5d"}},
                          .turn = ann};
    rig.settleIn(table);
    int64_t start = 0;
    const auto showTurn = [&](int64_t holder, int64_t stake) {
        table.turn = holder;
        table.stake = stake;
        const auto state = table.state();
        // If the player has two turns in a row, the holder is the same in both states. The start
        // time is what tells the second turn from the first.
        state->getHandById(holder)->turnStartTime = ++start;
        rig.show(state);
    };
    // The first pass goes from one turn of the player directly to their next. The second shows
    // Ann's turn in between, but no time passes before the player's turn returns.
    for (const bool seesOthers : {false, true}) {
        showTurn(me, 100);
        rig.advance(1);
        rig.tap("button_plus");
        // The point is kept in world coordinates, so the finger stays in the same place whatever
        // happens to the button.
        const engine::Vec2 place = rig.node("button_chaal")->toWorld({20, 20});
        // At this moment the button offers the doubled chaal for 400. The finger stays down while
        // the states change.
        engine::testing::press(0, place);
        if (seesOthers)
            showTurn(ann, 100);
        // The price under the finger is now 1,600, twice the new stake.
        showTurn(me, 800);
        rig.advance(0.2);
        engine::testing::lift(0, place);
        // This press begins only 0.2 after the change, which is still too soon. Holding it for
        // longer doesn't help, since it counts when the press began.
        engine::testing::press(0, place);
        rig.advance(1);
        engine::testing::lift(0, place);
        EXPECT_EQ(rig.sent(), Lines{}) << seesOthers;
        // A fresh tap pays 1,600 as a plain chaal. If the plus from the previous turn had
        // survived, it would be action 205 with 3,200.
        rig.tap("button_chaal");
        EXPECT_EQ(rig.sent(), Lines{"bet 204 1600"}) << "the bet must not stay doubled";
        rig.advance(1);
        showTurn(ann, 800);
        rig.advance(1);
    }
}

TEST(TeenPattiMenu, ATapThatWasMeantForAPopupPaysNothing) {
    TeenPattiRig rig;
    TeenPattiMoment table{.players = {{.id = me, .seen = true, .cards = "As Ks 9d"},
                                      {.id = ann, .cards = "2s 3s 5c"},
                                      {.id = bob, .cards = "2h 3h 5d"}},
                          .turn = ann};
    rig.settleIn(table);
    PopupManager::open(ChatListPopup::create(), PopupIDs::CHAT_POPUP);
    rig.advance(1);
    table.turn = me;
    rig.show(table.state());
    // The popup has closed by itself because the player's turn began. A finger that was aiming at
    // it would now hit the menu.
    EXPECT_EQ(rig.popups(), 0);
    rig.tap("button_chaal");
    EXPECT_EQ(rig.sent(), Lines{});
    // After this short wait the same tap counts, so the buttons are blocked only for a moment.
    rig.advance(0.4);
    rig.tap("button_chaal");
    EXPECT_EQ(rig.sent(), Lines{"bet 204 200"});
}

} // namespace
