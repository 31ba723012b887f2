/*
 * Plays Teen Patti rounds on a table screen by feeding it room states, then checks what the player
 * sees and hears. A test describes a state as a TeenPattiMoment, lets the first one settle with
 * settleIn, passes later ones with show and moves time on with advance. Messages, sounds, seats
 * and flying chips are read back through the rig. Many expectations concern the change from one
 * state to the next, so the order of the moments matters.
 */
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "engine/widgets/Button.h"
#include "tests/table_games/teen_patti/TeenPattiRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using Lines = std::vector<std::string>;
using Player = TeenPattiMoment::Player;

constexpr int64_t me = TeenPattiRig::me;
constexpr int64_t ann = TeenPattiRig::ann;
constexpr int64_t bob = TeenPattiRig::bob;

// True if the sound was played at least once. Other sounds in the list are ignored, so a step of a
// story only has to name the sounds it cares about.
bool heard(const Lines& sounds, const char* name) {
    return std::ranges::count(sounds, name) > 0;
}

// Shows each phase twice, since the room sends its state again whenever a player joins or leaves.
TEST(TeenPattiRound, AnnouncesEachEventOnce) {
    TeenPattiRig rig;
    rig.server.send(TableRig::clients(3));
    const Player own{.id = me, .chips = 9'900, .cards = "As Ks 9d"};
    const Player annBlind{.id = ann, .chips = 9'900, .cards = "2s 3s 5c"};
    const Player bobBlind{.id = bob, .chips = 9'900, .cards = "2h 3h 5d"};
    // Takes the player by value, so the blind hands above stay unchanged and can serve as the
    // start of several variants.
    const auto with = [](Player player, int64_t chips, bool seen, ActionType action, int64_t bet) {
        player.chips = chips;
        player.seen = seen;
        player.action = action;
        player.bet = bet;
        return player;
    };
    // The amounts follow from each other: three boots of 100 make the pot of 300, the bet of 200
    // takes ann from 9'900 to 9'700 and the pot to 500, and the win of 500 takes the player from
    // 9'900 to 10'400.
    const auto annAsks = with(annBlind, 9'700, true, ActionType::SIDE_SHOW, 200);
    // Differs from the request only in its action. That ann is the one who packed is what makes
    // the other player of the side show its winner in the message.
    const auto annLost = with(annBlind, 9'700, true, ActionType::SIDESHOW_PACK, 200);
    const auto ownSeen = with(own, 9'900, true, ActionType::NONE, 0);
    Player ownWon = ownSeen;
    ownWon.won = 500;
    ownWon.chips = 10'400;
    // A hand that lost at the end has won set to 0, while a packed hand leaves the field unset.
    Player bobLost = bobBlind;
    bobLost.won = 0;

    // The steps run in this order on one table, and each is judged against the state before it.
    // The toasts must match exactly, but the sounds are a minimum.
    const struct {
        const char* title;
        TeenPattiMoment moment;
        Lines toasts;
        Lines sounds;
    } story[] = {
        {"the deal", {.phase = TeenPattiPhase::dealt, .players = {{.id = me}, {.id = ann}, {.id = bob}}}, {}, {}},
        {"the boot",
         {.phase = TeenPattiPhase::bootCollected, .players = {own, annBlind, bobBlind}, .turn = ann, .pot = 300},
         {"Collecting Boot Amount"},
         {"chip_transfer_drag"}},
        {"the player's turn", {.players = {own, annBlind, bobBlind}, .turn = me, .pot = 300}, {}, {"your_turn"}},
        {"the player's cards are turned up",
         {.players = {{.id = me, .chips = 9'900, .seen = true, .cards = "As Ks 9d", .blinds = 4}, annBlind, bobBlind},
          .turn = me,
          .pot = 300},
         {"Blind Limit Reached!"},
         {}},
        {"a request for a side show",
         {.phase = TeenPattiPhase::sideShowAsked,
          .players = {ownSeen, annAsks, bobBlind},
          .turn = ann,
          .pot = 500,
          .sideShow = bob},
         {"Oleksandra requested for Side-Show"},
         {"chip_transfer_drag"}},
        {"the response to it",
         {.phase = TeenPattiPhase::sideShowAccepted,
          .players = {ownSeen, annAsks, bobBlind},
          .turn = ann,
          .pot = 500,
          .sideShow = bob},
         {"Side Show Accepted!"},
         {}},
        {"the comparison",
         {.phase = TeenPattiPhase::sideShowDecided,
          .players = {ownSeen, annLost, bobBlind},
          .turn = ann,
          .pot = 500,
          .sideShow = bob},
         {"Ben has won the side-show"},
         {}},
        {"a full pot",
         {.players = {ownSeen, annLost, bobBlind}, .turn = bob, .stake = 6'400, .pot = 100'001},
         {"Chaal Limit Reached!"},
         {}},
        {"the result",
         {.phase = TeenPattiPhase::result, .players = {ownWon, annLost, bobLost}, .turn = bob},
         {"High Card"},
         {"win"}},
    };
    // The manager is a singleton, so its balance may come from elsewhere. It is set before the
    // connection below exists, so this change isn't recorded as a reward.
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, 0, ECurrencySource::UNKOWN);
    Lines rewards;
    // Both connections write to rewards by reference. They must be declared after it, so that they
    // are cut before it is destroyed.
    const ScopedConnection pots = SignalManager::onPotWin.connect(
        [&](EGameId game, int64_t won) { rewards.push_back(EGameId_toString(game) + " " + std::to_string(won)); });
    const ScopedConnection xp = SignalManager::currencyBalanceChangedSignal.connect(
        [&](ECurrency currency, int64_t before, int64_t now, int, int, ECurrencySource, int64_t) {
            if (currency == ECurrency::XP)
                rewards.push_back("xp " + std::to_string(now - before));
        });
    // The first step of the story shows this same moment again, which is why it expects no
    // message.
    rig.settleIn(story[0].moment);
    for (const auto& one : story) {
        SCOPED_TRACE(one.title);
        // Gives the messages and sounds of the previous step time to end. The discarded call of
        // heard() then drops what was played meanwhile, so that the check below sees just this
        // step.
        rig.advance(5);
        TeenPattiRig::heard();
        rig.show(one.moment);
        rig.advance(0.5);
        EXPECT_EQ(TeenPattiRig::calledOut(), one.toasts);
        const Lines sounds = TeenPattiRig::heard();
        for (const std::string& sound : one.sounds)
            EXPECT_TRUE(heard(sounds, sound.c_str())) << sound;
        rig.advance(5);
        TeenPattiRig::heard();
        rig.show(one.moment);
        rig.advance(0.5);
        EXPECT_EQ(TeenPattiRig::calledOut(), Lines{}) << "a repeated state must not be announced again";
        // Stricter than the first check: here no sound at all is allowed, whether the step names
        // it or not.
        EXPECT_EQ(TeenPattiRig::heard(), Lines{}) << "a repeated state must not be announced again";
    }
    // Each reward appears once although the result was shown twice, and the XP comes before the
    // pot.
    EXPECT_EQ(rewards, (Lines{"xp 4", "TEENPATTI 500"}));
}

// Checks that a message gives way to a popup, returns when the popup closes, and isn't held back
// by a popup that leaves the table bright.
TEST(TeenPattiRound, MessagesNeverCoverAPopup) {
    TeenPattiRig rig;
    TeenPattiMoment moment{.players = {{.id = me}, {.id = ann}, {.id = bob}}, .turn = ann, .pot = 300};
    rig.settleIn(moment);
    // Goes back to a pot of 300 first, because the message belongs to the step over the limit.
    // Showing 100'001 twice in a row would be a repeated state and announce nothing.
    const auto reachPotLimit = [&] {
        moment.pot = 300;
        rig.show(moment);
        moment.pot = 100'001;
        rig.show(moment);
        rig.advance(0.5);
        return TeenPattiRig::calledOut();
    };
    const Lines message{"Pot Limit Reached!"};
    EXPECT_EQ(reachPotLimit(), message);
    rig.tap("chat_button");
    rig.advance(0.5);
    EXPECT_EQ(TeenPattiRig::calledOut(), Lines{}) << "a popup opens below the message";
    EXPECT_EQ(reachPotLimit(), Lines{}) << "the popup is open already";
    rig.topPopup()->close(false);
    rig.advance(0.5);
    // No new state was shown since the popup was open, so the message was held back rather than
    // dropped.
    EXPECT_EQ(TeenPattiRig::calledOut(), message);

    // With an opacity of 0, the background layer of this popup doesn't darken the table, so a
    // message may appear along with it.
    const auto hint = [] {
        zvui::GenericTwoButtonPopupV2::show({.text = "This leaves the table bright"})->setBGLayerOpacity(0);
    };
    hint();
    EXPECT_EQ(reachPotLimit(), message);
    // The darkening popup now lies between two hints. Looking at the topmost popup alone would
    // find a bright one and let the message through.
    zvui::GenericTwoButtonPopupV2::show({.text = "Do you want to leave the table?"});
    hint();
    EXPECT_EQ(reachPotLimit(), Lines{}) << "a hint is above the popup";
}

TEST(TeenPattiRound, TurnTimerRunsForThePlayerWhoMustAct) {
    TeenPattiRig rig;
    TeenPattiMoment moment{.players = {{.id = me, .seen = true}, {.id = ann, .seen = true}, {.id = bob}}, .turn = me};
    // Shows the current moment and returns the seats with a running timer as offsets from the
    // player's own id: "0" is the player and "1" is ann. A list also reveals two timers running at
    // once.
    const auto acting = [&rig, &moment] {
        rig.show(moment);
        Lines names;
        for (const ProfilePicSprite* seat : TeenPattiRig::cards().getProfilePics())
            if (seat->isTimerRunning)
                names.push_back(std::to_string(seat->handId - me));
        return names;
    };
    rig.settleIn(moment);
    EXPECT_EQ(acting(), Lines{"0"});
    // The turn still belongs to the player who asked, but the answer must come from the player in
    // sideShow, so the timer moves there. Once the request is accepted, nobody has to act and no
    // timer runs.
    moment.phase = TeenPattiPhase::sideShowAsked;
    moment.sideShow = ann;
    EXPECT_EQ(acting(), Lines{"1"});
    moment.phase = TeenPattiPhase::sideShowAccepted;
    EXPECT_EQ(acting(), Lines{});
}

// A bet stays in front of its player for a moment, then it goes into the pot. No bet stays on the table, whoever packs.
TEST(TeenPattiRound, ThePotGrowsWhenABetArrives) {
    TeenPattiRig rig;
    // Derives the bet from the stack: 10'000 chips mean no bet, and 9'800 mean a bet of 200, which
    // takes the pot from 600 to 800.
    const auto table = [](int64_t chips, ActionType action, int64_t turn, int64_t pot) {
        return TeenPattiMoment{.players = {{.id = me, .seen = true},
                                           {.id = ann, .chips = chips, .action = action, .bet = 10'000 - chips},
                                           {.id = bob}},
                               .turn = turn,
                               .pot = pot};
    };
    rig.settleIn(table(10'000, ActionType::NONE, ann, 600));
    const auto* bet = TeenPattiRig::cards().getBetLabelFromMap(ann, 0);
    const engine::Vec2 place = bet->position();
    // The seconds are steps, not points in time. After 0.3 s the bet lies in front of ann, after
    // 0.6 s its chips are flying and the pot is still $600, and after 1.6 s they have arrived and
    // the pot shows $800.
    const struct {
        double seconds;
        const char* bet;
        size_t flying;
        const char* pot;
    } story[] = {{0.3, "200", 0, "$600"}, {0.3, "", 1, "$600"}, {1, "", 0, "$800"}};
    rig.show(table(9'800, ActionType::CHAAL, bob, 800));
    // The stack shrinks at once, unlike the pot, which waits for the chips.
    EXPECT_EQ(TeenPattiRig::stackOf(ann), "$9,800");
    for (const auto& now : story) {
        rig.advance(now.seconds);
        EXPECT_EQ(bet->visible() ? bet->getString() : "", now.bet);
        const auto flying = TeenPattiRig::flyingChips();
        // Must be an assertion that ends the test, since the next lines read the first element.
        ASSERT_EQ(flying.size(), now.flying);
        if (now.flying > 0) {
            EXPECT_LT(flying[0]->position().distance(place), 60) << "the chips must start from the bet";
        }
        EXPECT_EQ(rig.pot(), now.pot);
    }
    // This state still carries the bet of 200, but the label must stay hidden after the pack.
    rig.show(table(9'800, ActionType::PACK, bob, 800));
    EXPECT_FALSE(bet->visible());
}

TEST(TeenPattiRound, AnnouncesADeclinedSideShowButNoTie) {
    TeenPattiRig rig;
    rig.server.send(TableRig::clients(3));
    const auto table = [](int32_t phase) {
        return TeenPattiMoment{.phase = phase,
                               .players = {{.id = me, .seen = true}, {.id = ann, .seen = true}, {.id = bob}},
                               .turn = ann,
                               .sideShow = me};
    };
    // Waits 5 seconds between the two phases, so that a message about the first one is gone and
    // the result belongs to the change alone.
    const auto toastsAfter = [&](int32_t before, int32_t phase) {
        rig.show(table(before));
        rig.advance(5);
        rig.show(table(phase));
        rig.advance(0.5);
        return TeenPattiRig::calledOut();
    };
    rig.settleIn(table(TeenPattiPhase::betting));
    // Nobody has packed although the side show is decided, which is a tie. A refusal has no phase
    // of its own: it shows as a request followed directly by betting.
    EXPECT_EQ(toastsAfter(TeenPattiPhase::sideShowAccepted, TeenPattiPhase::sideShowDecided), Lines{});
    EXPECT_EQ(toastsAfter(TeenPattiPhase::sideShowAsked, TeenPattiPhase::betting), Lines{"Side Show Declined!"});
}

// Only the two players of a side show see both hands, each on their own device.
TEST(TeenPattiRound, OnlyItsTwoPlayersSeeASideShow) {
    TeenPattiRig rig;
    // The callback returns false for every node, so the search covers the whole scene and finds
    // the card wherever it hangs.
    const auto isOpen = [&](int cardId) {
        bool open = false;
        rig.scene()->find("//.*", [&](const engine::Node* node) {
            const auto* card = dynamic_cast<const CardSprite*>(node);
            open = open || (card && card->getCardId() == cardId && card->getFinalFaceUp());
            return false;
        });
        return open;
    };
    // First ann asks the player, who may then see her cards, and then she asks bob, which leaves
    // both hands closed for the player. Bob's cards stay closed in both cases.
    for (const int64_t asked : {me, bob}) {
        TeenPattiMoment moment{.players = {{.id = me, .seen = true, .cards = "As Ks 9d"},
                                           {.id = ann, .seen = true, .cards = "2s 3s 5c"},
                                           {.id = bob, .seen = true, .cards = "2h 3h 5d"}},
                               .turn = ann,
                               .sideShow = asked};
        // The first card stands for the whole hand. Its id is read from the state because the
        // moment gives the cards as text.
        const auto state = moment.state();
        const int annsCard = state->getHandById(ann)->getCardList(0)[0]->id;
        const int bobsCard = state->getHandById(bob)->getCardList(0)[0]->id;
        rig.settleIn(moment);
        EXPECT_FALSE(isOpen(annsCard));
        moment.phase = TeenPattiPhase::sideShowAccepted;
        rig.show(moment);
        EXPECT_EQ(isOpen(annsCard), asked == me);
        EXPECT_FALSE(isOpen(bobsCard));
    }
}

// After a round, the player can tap phrases, which depend on how the round ended, and like the winners. The room
// decides who they are, since in some variations the lowest hand wins.
TEST(TeenPattiRound, OffersPhrasesAndLikesAtTheEnd) {
    // Likes are offered if somebody else won and the player didn't. In a tie, the player is a
    // winner too, so there are none. In the case of the lowest hand, won contradicts the rank of
    // the cards, and the texts must follow won.
    const struct {
        const char* title;
        Player own, other;
        const char* phrase;
        bool likes;
    } cases[] = {
        {"packed",
         {.id = me, .action = ActionType::PACK},
         {.id = ann, .cards = "2s 3s 5c", .won = 300},
         "Glad I did pack!",
         true},
        {"all others packed",
         {.id = me, .cards = "As Ks 9d", .won = 300},
         {.id = ann, .action = ActionType::PACK},
         "I was Bluffing!",
         false},
        {"won at a show",
         {.id = me, .cards = "As Ks 9d", .won = 300},
         {.id = ann, .cards = "2s 3s 5c", .won = 0},
         "That's how you play!",
         false},
        {"the lowest hand won",
         {.id = me, .cards = "As Ks 9d", .won = 0},
         {.id = ann, .cards = "2s 3s 5c", .won = 300},
         "Should've packed?",
         true},
        {"a tie",
         {.id = me, .cards = "As Ks 9d", .won = 150},
         {.id = ann, .cards = "Ah Kh 9c", .won = 150},
         "I got lucky!",
         false},
    };
    TeenPattiRig rig;
    rig.server.send(TableRig::clients(2));
    rig.settleIn({.players = {{.id = me}, {.id = ann}}, .turn = ann});
    for (const auto& one : cases) {
        SCOPED_TRACE(one.title);
        rig.show({.phase = TeenPattiPhase::settling, .players = {one.own, one.other}});
        rig.show({.phase = TeenPattiPhase::result, .players = {one.own, one.other}});
        rig.advance(5);
        Lines titles;
        // Counts just the buttons left of the right edge of the screen, since a button may exist
        // outside the visible area.
        for (const auto& child : TeenPattiRig::hud().children())
            if (const auto* button = dynamic_cast<const engine::Button*>(child.get());
                button && button->position().x < rig.size().width)
                titles.push_back(button->title());
        EXPECT_EQ(std::ranges::count(titles, one.phrase), 1);
        EXPECT_EQ(std::ranges::count(titles, "For Winners"), one.likes ? 1 : 0);
        // Ends the round and waits, so that the buttons of this case can't be counted in the next
        // one.
        rig.show({.phase = TeenPattiPhase::betweenRounds, .players = {{.id = me}, {.id = ann}}});
        rig.advance(8);
    }
}

TEST(TeenPattiRound, TwoWinnersAreAnnouncedInTurn) {
    TeenPattiRig rig;
    rig.settleIn({.players = {{.id = me}, {.id = ann}}, .turn = ann});
    rig.advance(3);
    rig.show({.phase = TeenPattiPhase::result,
              .players = {{.id = me, .cards = "As Ks 9d", .won = 150}, {.id = ann, .cards = "Ah Kh 9c", .won = 150}}});
    // Drops the sounds that came with the result itself. The next "win" must then come between 4
    // and 5 seconds later, for the second winner.
    TeenPattiRig::heard();
    rig.advance(4);
    EXPECT_EQ(std::ranges::count(TeenPattiRig::heard(), "win"), 0);
    rig.advance(1);
    EXPECT_TRUE(heard(TeenPattiRig::heard(), "win"));
}

} // namespace
