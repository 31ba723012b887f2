/*
 * Shows a poker table successive states and checks what the card layer makes of them: sounds,
 * glowing cards, the amounts on labels while chips fly, and the dealer's badge. Most tests start
 * from moment(), change a few fields and pass the result to the rig. What counts is often the
 * change between two states, so the order of the calls to show and the time between them matter.
 */
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "engine/drawing/Sprite.h"
#include "tests/cards/CardLists.h"
#include "tests/table_games/poker/PokerRig.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using Lines = std::vector<std::string>;

constexpr int64_t me = PokerRig::me;
constexpr int64_t ann = PokerRig::ann;
constexpr int64_t bob = PokerRig::bob;

// The player has called 100 and Bob has bet 100, so Ann is the one who varies. Her id is filled in
// here, so callers leave it out. The turn is Bob's unless given, which keeps the sound of the
// player's own turn out of the other cases.
PokerMoment moment(PokerMoment::Player annPlays, int64_t currentBet, int64_t turn = bob) {
    annPlays.id = ann;
    return {.players = {{.id = me, .bet = 100, .action = ActionType::CALL}, annPlays, {.id = bob, .bet = 100}},
            .turn = turn,
            .currentBet = currentBet};
}

// Returns the names of the cards that glow.
std::string glowing(const engine::Node* scene) {
    // The set sorts the names by character, digits before letters, so a flush reads "2s 4s 9s As
    // Ks" and a straight "As Jc Kd Qh Ts".
    std::set<std::string> names;
    scene->find("//.*", [&names](const engine::Node* node) {
        const auto* card = dynamic_cast<const CardSprite*>(node);
        if (!card)
            return false;
        for (const auto& side : card->children()) {
            const auto* picture = dynamic_cast<const engine::Sprite*>(side.get());
            if (picture && picture->image().ends_with("cardhighlight.png") && picture->opacity() > 0)
                names.insert(VadCardClass(card->getCardId()).getStringRepresentation());
        }
        // False keeps the search going, so that it reaches the remaining cards.
        return false;
    });
    std::string all;
    for (const std::string& name : names)
        all += (all.empty() ? "" : " ") + name;
    return all;
}

TEST(PokerCardLayer, PlaysASoundForEachAction) {
    const PokerMoment before = moment({.bet = 100}, 100);
    PokerMoment collected = moment({.bet = 0}, 0, -1);
    collected.phase = PokerPhase::collecting;
    collected.players[0].bet = collected.players[2].bet = 0;
    const struct {
        const char* title;
        PokerMoment now;
        Lines sounds;
    } cases[] = {
        {"nothing", before, {}},
        {"a call", moment({.bet = 150, .action = ActionType::CALL}, 100), {"call"}},
        {"a raise", moment({.bet = 300, .action = ActionType::RAISE}, 300), {"call2"}},
        {"an all-in", moment({.chips = 0, .bet = 900, .action = ActionType::ALLIN}, 900), {"all_in"}},
        {"another within five seconds", moment({.chips = 0, .bet = 900, .action = ActionType::ALLIN}, 900), {}},
        {"a check", moment({.bet = 100, .action = ActionType::CHECK}, 100), {"double_check"}},
        {"a fold", moment({.bet = 100, .action = ActionType::FOLD}, 100), {"fold"}},
        {"the player's turn", moment({.bet = 100}, 100, me), {"your_turn2"}},
        {"the bets go into the pot, all at once", collected, {"aj_33557317_chip_transfer_drag"}},
    };
    PokerRig rig;
    rig.show(before);
    rig.advance(1);
    // The cases share one rig and none advances the clock, so their order matters: the second
    // all-in is silent because it follows the first so soon.
    for (const auto& one : cases) {
        rig.show(before);
        // Drops the sounds made by going back to the first state.
        PokerRig::heard();
        rig.show(one.now);
        EXPECT_EQ(PokerRig::heard(), one.sounds) << one.title;
    }
}

// A player who acts last in one round may be the first in the next. Both turns must be announced.
TEST(PokerCardLayer, AnnouncesEachTurnOfThePlayerOnce) {
    PokerRig rig;
    rig.show(moment({}, 100, ann));
    const auto heardAt = [&rig](int64_t begin) {
        const auto state = moment({}, 100, me).state();
        // The states are otherwise equal, so only the start time tells a new turn from a repeated
        // one.
        state->getHandById(me)->turnStartTime = begin;
        rig.advance(1);
        PokerRig::heard();
        rig.show(state);
        return std::ranges::count(PokerRig::heard(), "your_turn2");
    };
    EXPECT_EQ(heardAt(1'000), 1);
    EXPECT_EQ(heardAt(1'000), 0) << "the same turn must not be announced again";
    EXPECT_EQ(heardAt(9'000), 1);
}

// Ann has raised by more than the player can pay. The matched chips go into the pot and the rest back to her. Later the
// player wins the pot.
TEST(PokerCardLayer, AmountsChangeWhenTheChipsArrive) {
    PokerRig rig;
    PokerMoment hand{.players = {{.id = me, .chips = 1'000, .bet = 4'000, .cards = "As Kd"},
                                 {.id = ann, .chips = 500, .bet = 4'000, .cards = "Qs Qd"}},
                     .board = "Kh 9s 4d 4c 2h"};
    rig.show(hand);
    rig.advance(3);
    // Only 4'000 of this bet is matched. The other 60'100 chips go back to Ann, who then has 500 +
    // 60'100 = 60'600, and the pot gets 2 x 4'000 = 8'000.
    hand.players[1].bet = 64'100;
    rig.show(hand);
    const auto betOf = [](int64_t id) { return PokerRig::cards().getBetLabelFromMap(id, 0); };
    EXPECT_EQ(betOf(ann)->getString(), "4,000") << "the chips are still falling";
    rig.advance(0.3);
    EXPECT_EQ(betOf(ann)->getString(), "64,100");

    hand.phase = PokerPhase::beforeStreet;
    hand.players[0].bet = hand.players[1].bet = 0;
    hand.players[1].chips = 60'600;
    hand.pot = 8'000;
    // The positions are copied before the state changes, because the bets leave their places then.
    // Ann's is there twice because her chips fly in two parts, one to the pot and one back to her.
    const engine::Vec2 bets[] = {betOf(me)->position(), betOf(ann)->position(), betOf(ann)->position()};
    rig.show(hand);
    const auto flying = PokerRig::flyingChips();
    ASSERT_EQ(flying.size(), 3U);
    for (size_t i = 0; i < 3; ++i)
        EXPECT_LT(flying[i]->position().distance(bets[i]), 20) << "the chips must start from the bets";
    EXPECT_FALSE(betOf(ann)->visible());

    PokerMoment result = hand;
    result.phase = PokerPhase::result;
    result.pot = 0;
    result.players[0].chips = 9'000;
    result.players[0].won = 8'000;
    result.players[1].won = 0;
    PokerMoment cleared = result;
    cleared.phase = PokerPhase::betweenHands;
    cleared.board = "";
    for (auto& player : cleared.players) {
        player.cards = "";
        player.won = -1;
    }
    const struct {
        const char* what;
        // Null if the table keeps its state and only time passes.
        const PokerMoment* next;
        double seconds;
        const char* pot;
        const char* own;
        const char* anns;
    } story[] = {
        {"on their way", nullptr, 0.9, "$0", "$1,000", "$500"},
        {"landed", nullptr, 0.2, "$8,000", "$1,000", "$60,600"},
        {"won, and on its way", &result, 1, "8,000", "$1,000", "$60,600"},
        {"the winner has it", nullptr, 1.3, "8,000", "$9,000", "$60,600"},
        {"afterwards", &cleared, 5, "", "$9,000", "$60,600"},
    };
    // Each step continues from the one before. In the result state the pot is already 0 and the
    // player has 9'000, but the labels keep 8,000 and $1,000 until the chips arrive.
    for (const auto& one : story) {
        if (one.next)
            rig.show(*one.next);
        rig.advance(one.seconds);
        EXPECT_EQ(rig.pot(), one.pot) << one.what;
        EXPECT_EQ(PokerRig::stackOf(me), one.own) << one.what;
        EXPECT_EQ(PokerRig::stackOf(ann), one.anns) << one.what;
    }
}

TEST(PokerCardLayer, HighlightsTheCardsOfTheBestHand) {
    // Own cards, board, and the cards that must glow. Kickers don't count: two pairs light four
    // cards, three of a kind lights three, and a high card none.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"As Kd", "2h 9c 4s", ""},
        {"As Kd", "Kh 9c 4s", "Kd Kh"},
        {"As Kd", "Kh Ac 4s", "Ac As Kd Kh"},
        {"As Kd", "Kh Kc 4s", "Kc Kd Kh"},
        {"As Kd", "Qh Jc Ts", "As Jc Kd Qh Ts"},
        {"As Ks", "2s 9s 4s", "2s 4s 9s As Ks"},
        {"As Kd", "Kh Kc Ac", "Ac As Kc Kd Kh"},
        {"As Kd", "Kh Kc Ks", "Kc Kd Kh Ks"},
    };
    PokerRig rig;
    PokerMoment table = moment({.bet = 100}, 100);
    for (const auto& [own, board, glow] : cases) {
        table.players[0].cards = own;
        table.board = board;
        rig.show(table);
        rig.advance(3);
        EXPECT_EQ(glowing(rig.scene()), glow) << own << " " << board;
    }
    // The four kings of the last case are still on the table, so it's the new phase that must end
    // the glow, and at once.
    table.phase = PokerPhase::showdown;
    rig.show(table);
    EXPECT_EQ(glowing(rig.scene()), "");
}

// A player who waits alone gets the same state each time the room tries to begin a hand. They must hear the shuffling
// only once.
TEST(PokerCardLayer, ShuffleIsHeardOnceBetweenTwoHands) {
    PokerRig rig;
    for (int hand = 0; hand < 2; ++hand) {
        rig.show(moment({.bet = 100}, 100));
        PokerRig::heard();
        for (int attempt = 0; attempt < 3; ++attempt) {
            rig.show(PokerMoment{.phase = PokerPhase::betweenHands, .players = {{.id = me}}});
            // The first repeat comes after 0.3 seconds and the second 5 seconds later, so neither
            // a quick nor a late one may be heard.
            rig.advance(attempt == 0 ? 0.3 : 5);
        }
        const auto sounds = PokerRig::heard();
        EXPECT_EQ(std::ranges::count(sounds, "riffle_shuffle_v2"), 1);
    }
}

// The dealer's badge stays at their seat, even if the player loses their own seat and the table turns.
TEST(PokerCardLayer, TheBadgeStaysAtTheDealersSeat) {
    PokerRig rig;
    const auto badgeIsAt = [&rig](int64_t dealer) {
        rig.advance(0.6);
        const engine::Node* badge = rig.node("dealer_badge");
        const auto hand = PokerRig::table()->currentGameState->getHandById(dealer);
        return badge && badge->position() == PokerRig::cards().getPositionForDealerBadge(hand);
    };
    PokerMoment table = moment({.bet = 100}, 100);
    // The dealer is counted from 0 in the order of the players, so 1 is Ann and 2 is Bob.
    table.dealer = 1;
    rig.show(table);
    EXPECT_TRUE(badgeIsAt(ann));
    table.dealer = 2;
    rig.show(table);
    EXPECT_TRUE(badgeIsAt(bob));
    const auto without = table.state();
    // Bob is now the second of two players, so the number 2 no longer fits his place among them.
    // The badge must stay with him all the same.
    without->removeHandWithId(me);
    without->getHandById(ann)->tableIndex = 4;
    rig.show(without);
    EXPECT_TRUE(badgeIsAt(bob));
}

} // namespace
