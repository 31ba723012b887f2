/*
 * Shows hand-made table states in a poker scene and checks what the player then sees and hears:
 * toasts, hand names, card effects, dealer callouts and sounds. Many reactions depend on the
 * change from one state to the next, so several tests show a plain state first, and wait
 * afterwards so that old toasts do not leak into the next case. Reading the collected sounds also
 * discards them, so a bare read marks the point from which sounds count.
 */
#include "app_core/settings/AppSettings.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "tests/table_games/poker/PokerRig.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using Lines = std::vector<std::string>;

constexpr int64_t me = PokerRig::me;
constexpr int64_t ann = PokerRig::ann;
constexpr int64_t bob = PokerRig::bob;

// The board holds a pair of fours, so "Ks Kd" makes kings full of fours, "As Kd" two pair, and "Qd
// Jd" just the pair with kickers. If the board changes, the expected names must be worked out
// again.
PokerMoment result(std::vector<PokerMoment::Player> players, bool uncontested = false) {
    return {.phase = PokerPhase::result,
            .players = std::move(players),
            .board = "Kh 9s 4d 4c 2h",
            .uncontested = uncontested};
}

// Returns the state before the result, in which all players have a thousand chips.
PokerMoment before() {
    return {.players = {{.id = me, .chips = 1'000}, {.id = ann, .chips = 1'000}, {.id = bob, .chips = 1'000}}};
}

TEST(PokerResults, AnnounceTheWinningHandsOnce) {
    auto withoutResult =
        result({{.id = me, .chips = 1'400, .cards = "Ks Kd", .won = 400}, {.id = ann, .chips = 1'000}});
    // Here -1 means that the state does not say what the player won, while 0 means that they won
    // nothing. The chips have still risen to 1,400, so a gain in chips alone must announce
    // nothing.
    withoutResult.players[0].won = -1;
    // The toasts are compared in order. In the short all-in, ann's kings full beat the player's
    // nines full, so her 900 from the main pot come first and the player's 600 from the side pot
    // second. In the kicker case both have the pair of fours, and the ace decides.
    const struct {
        const char* title;
        PokerMoment moment;
        Lines toasts;
    } cases[] = {
        {"the player wins",
         result({{.id = me, .chips = 1'400, .cards = "Ks Kd", .won = 400},
                 {.id = ann, .chips = 1'000, .cards = "Qs Qd", .won = 0}}),
         {"Full House"}},
        {"the kicker decides",
         result({{.id = me, .chips = 1'000, .cards = "Qd Jd", .won = 0, .totalBet = 100},
                 {.id = ann, .chips = 1'200, .cards = "Ac 7s", .won = 200}}),
         {"Pair,  kicker:"}},
        {"all others folded",
         result({{.id = me, .chips = 1'150, .cards = "7d 8s", .won = 150},
                 {.id = ann, .chips = 0, .action = ActionType::FOLD}},
                true),
         {}},
        {"a split pot",
         result({{.id = me, .chips = 1'200, .cards = "As Kd", .won = 200},
                 {.id = ann, .chips = 1'200, .cards = "Ad Ks", .won = 200}}),
         {"Two Pair", "Two Pair"}},
        {"a short all-in wins the main pot",
         result({{.id = me, .chips = 1'600, .cards = "9h 9d", .won = 600},
                 {.id = ann, .chips = 1'900, .cards = "Ks Kd", .won = 900},
                 {.id = bob, .chips = 1'000, .cards = "Qs Qd", .won = 0}}),
         {"Full House", "900, main pot", "Full House", "600, side pot"}},
        {"a winner without a result", withoutResult, {}},
        // The player's seat still shows their chips of some hands ago.
        {"states were skipped",
         result({{.id = me, .chips = 1'300, .cards = "Js Td", .won = 0, .totalBet = 100},
                 {.id = ann, .chips = 1'600, .cards = "As Kd", .won = 600}}),
         {"Two Pair"}},
    };
    PokerRig rig;
    for (const auto& one : cases) {
        SCOPED_TRACE(one.title);
        // The case before ended with a result too. Going back to a plain state makes the next
        // result a new one.
        rig.show(before());
        rig.show(one.moment);
        rig.advance(1.5);
        EXPECT_EQ(rig.textsOn(PokerRig::scenes().getToastLayer()), one.toasts);
        // After this the first toasts are gone, so a text found below could only come from the
        // repetition.
        rig.advance(12);
        rig.show(one.moment);
        rig.advance(1.5);
        EXPECT_EQ(rig.textsOn(PokerRig::scenes().getToastLayer()), Lines{})
            << "a repeated result must not be announced again";
    }
    SessionVariables::getInstance().tournamentOverShown = true;
    PokerRig::heard();
    rig.show(before());
    rig.show(cases[0].moment);
    rig.advance(1.5);
    EXPECT_EQ(rig.textsOn(PokerRig::scenes().getToastLayer()), Lines{}) << "the player's tournament is over";
    EXPECT_EQ(PokerRig::heard(), Lines{}) << "a popup covers the others' game";
}

// The chime must not drown out the voice that names the hand.
TEST(PokerResults, ChimePlaysAfterTheVoice) {
    PokerRig rig;
    for (const bool isNamed : {true, false}) {
        AppSettings::getInstance().setInGameVoiceSoundOn(isNamed);
        rig.show(before());
        rig.advance(3);
        // Drops the sounds of the plain state, so that frame 0 below is the moment of the result.
        PokerRig::heard();
        rig.show(result({{.id = me, .chips = 1'000, .cards = "Qs Qd", .won = 0},
                         {.id = ann, .chips = 1'400, .cards = "Ks Kd", .won = 400}}));
        // Holds the first frame in which each sound was heard, because emplace ignores a name that
        // is already there. Sounds are read before the step, so one that starts together with the
        // result gets frame 0.
        std::map<std::string, int> at;
        for (int frame = 0; frame < 200; ++frame) {
            for (const std::string& sound : PokerRig::heard())
                at.emplace(sound, frame);
            engine::testing::step();
        }
        ASSERT_TRUE(at.contains("positive4"));
        EXPECT_EQ(at.contains("voice_full_house"), isNamed);
        if (isNamed) {
            // If the voice starts in frame 0, the chime may start in frames 40 to 44. Without the
            // voice, the chime must still play, but its time is not checked.
            EXPECT_NEAR(at["positive4"] - at["voice_full_house"], 42, 2);
        }
    }
}

TEST(PokerResults, DealerAnnouncesThePlayerCountAndChipLeader) {
    // Seats seven players, of whom the first "players" are still in the hand. With 0, all have
    // folded and nobody has cards. Only the second seat's chips vary, so more than 1,000 make it
    // the sole leader.
    const auto table = [](int32_t phase, const char* board, int players, int64_t annHas = 1'000) {
        PokerMoment moment{.phase = phase, .board = board};
        for (int i = 0; i < 7; ++i)
            moment.players.push_back({.id = me + i,
                                      .chips = i == 1 ? annHas : 1'000,
                                      .action = i < players ? ActionType::CALL : ActionType::FOLD,
                                      .cards = players > 0 ? "As" : ""});
        return moment;
    };
    // The steps build on each other and must keep their order. The count falls from 7 to 5 and is
    // called out, stays at 5 and is not repeated, then falls to 2. Equal stacks have no leader,
    // 5,000 chips make one, and 6,000 only confirm the same one, so the dealer stays silent.
    const struct {
        PokerMoment moment;
        const char* words;
        const char* voice;
    } story[] = {
        {table(PokerPhase::betting, "", 7), "", ""},
        {table(PokerPhase::collecting, "", 5), "5 Players", "voice_5_players"},
        {table(PokerPhase::collecting, "2h 3h 4h", 5), "", ""},
        {table(PokerPhase::collecting, "2h 3h 4h 5h", 2), "Heads Up", "voice_heads_up"},
        {table(PokerPhase::collecting, "2h 3h 4h 5h 6h", 2), "", ""},
        {table(PokerPhase::betweenHands, "", 0), "", ""},
        {table(PokerPhase::betweenHands, "", 0, 5'000), "Oleksandra is\nthe chip leader!", ""},
        {table(PokerPhase::betweenHands, "", 0, 6'000), "", ""},
    };
    PokerRig rig;
    rig.server.send(TableRig::clients(7));
    // The chip leader is called by name, which the states built here do not contain, so the client
    // list must have arrived first.
    ASSERT_TRUE(PokerRig::waitFor([] { return !PokerRig::table()->getClientList()->getClients().empty(); }));
    for (const auto& [moment, words, voice] : story) {
        PokerRig::heard();
        rig.show(moment);
        rig.advance(0.1);
        // A hidden callout becomes one empty text, to match the empty words of the silent steps.
        const auto said = rig.shows("dealer_callout") ? rig.textsOn(rig.node("dealer_callout")) : Lines{""};
        EXPECT_EQ(said, Lines{words});
        const Lines sounds = PokerRig::heard();
        EXPECT_EQ(std::ranges::count(sounds, voice), *voice ? 1 : 0) << voice;
        // Wait until no other text is shown.
        rig.advance(10);
    }
}

// The player leaves after a round has ended, but before its last state was shown. Popups and texts of the old table
// would appear in the lobby and use layers that no longer exist.
TEST(PokerResults, NothingIsAnnouncedAfterThePlayerLeft) {
    PokerRig rig;
    PokerMoment moment{.phase = PokerPhase::betting};
    for (int i = 0; i < 6; ++i)
        moment.players.push_back({.id = me + i, .chips = 1'000, .action = ActionType::CALL, .cards = "As"});
    rig.show(moment);
    moment.phase = PokerPhase::collecting;
    // Six players become five, a change that the dealer would call out if the player stayed.
    moment.players.back().action = ActionType::FOLD;
    // The next state is only received, not shown, so its arrival is recognized by the table
    // pointing to another state. If the player left earlier, nothing would be pending and the test
    // would prove nothing.
    const auto before = PokerRig::table()->currentGameState;
    PokerRig::receive(moment.state());
    ASSERT_TRUE(PokerRig::waitFor([&] { return PokerRig::table()->currentGameState != before; }));
    engine::onMainThread([] { PokerRig::scenes().changeScene(SceneEnum::MAIN_MENU); });
    rig.advance(20);
    EXPECT_FALSE(rig.shows("dealer_callout"));
}

// The player has a pair of kings and ann three nines. Bob's three kings would beat both, but he
// has folded, so ann's label must still be the winner's.
TEST(PokerResults, NameAllHandsWhileTheBoardIsDealt) {
    PokerRig rig;
    PokerMoment moment{.phase = PokerPhase::runOut,
                       .players = {{.id = me, .cards = "As Kd"},
                                   {.id = ann, .cards = "9h 9d"},
                                   {.id = bob, .action = ActionType::FOLD, .cards = "Ks Kc"}},
                       .board = "Kh 9s 4d"};
    rig.show(moment);
    rig.advance(2);
    EXPECT_EQ(rig.textsOn(rig.node("winner_bg")), Lines{"Three of a kind"});
    EXPECT_EQ(rig.textsOn(rig.node("normal_bg")), Lines{"Pair"});
    moment.phase = PokerPhase::boardComplete;
    // No time passes before the check, so the names must go with the state itself.
    rig.show(moment);
    EXPECT_FALSE(rig.shows("winner_bg") || rig.shows("normal_bg"));
}

// A king-high straight flush becomes a royal flush with the next card. Both have the same status.
TEST(PokerResults, OnlyARoyalFlushIsCalledThat) {
    // With "Kh Qh", the first board makes a straight flush from nine to king. The ace of hearts
    // then replaces the nine. Ann's three nines lose both times.
    const struct {
        const char* board;
        const char* text;
        const char* picture;
        const char* voice;
    } cases[] = {
        {"Jh Th 9h", "Straight Flush", "/straightflush.png", "voice_straight_flush"},
        {"Jh Th 9h Ah", "Royal Flush", "/royalflush.png", "voice_royal_flush"},
    };
    PokerRig rig;
    for (const auto& [board, text, picture, voice] : cases) {
        PokerMoment moment{
            .phase = PokerPhase::runOut,
            .players = {{.id = me, .chips = 1'000, .cards = "Kh Qh"}, {.id = ann, .chips = 1'000, .cards = "9d 9c"}},
            .board = board};
        rig.show(moment);
        rig.advance(4);
        EXPECT_EQ(rig.textsOn(rig.node("winner_bg")), Lines{text});
        EXPECT_TRUE(dynamic_cast<engine::ImageView*>(rig.node("hand_name"))->image().ends_with(picture));

        // Drops the sounds made while the hand was named during the deal, so that the count of one
        // below covers the result alone.
        PokerRig::heard();
        moment.phase = PokerPhase::result;
        moment.players[0].chips = 1'400;
        moment.players[0].won = 400;
        rig.show(moment);
        rig.advance(1.5);
        EXPECT_EQ(rig.textsOn(PokerRig::scenes().getToastLayer()), Lines{text});
        EXPECT_EQ(std::ranges::count(PokerRig::heard(), voice), 1) << voice;
        rig.advance(12);
    }
}

TEST(PokerResults, DimTheTwoCardsThatAreNotInTheWinningHand) {
    // Seven cards minus the best five leave two. The first three cases offer five, six and seven
    // hearts, and the best flush is ace, king, nine, seven, four in each, so surplus low hearts
    // must be dimmed too. The last one has three kings and three fours, of which the full house
    // needs only two fours.
    const struct {
        const char* board;
        const char* own;
    } cases[] = {{"Kh 9h 4h 4c 2s", "Ah 7h"},
                 {"Kh 9h 4h 2h 4c", "Ah 7h"},
                 {"Kh 9h 4h 2h 3h", "Ah 7h"},
                 {"Kh Kd 4h 4c 2s", "Ks 4s"}};
    PokerRig rig;
    for (const auto& [board, own] : cases) {
        rig.show({.players = {{.id = me, .chips = 1'000}, {.id = ann, .chips = 1'000}}});
        rig.advance(2);
        rig.show({.phase = PokerPhase::result,
                  .players = {{.id = me, .chips = 1'400, .cards = own, .won = 400},
                              {.id = ann, .chips = 1'000, .cards = "Qs Qd", .won = 0}},
                  .board = board});
        // The largest count within six seconds is kept, so the test needs no exact time and also
        // notices a third card that is dimmed only for a while.
        size_t dimmed = 0;
        for (int i = 0; i < 60; ++i) {
            rig.advance(0.1);
            std::set<int> now;
            rig.scene()->find("//.*", [&now](const engine::Node* node) {
                const auto* card = dynamic_cast<const CardSprite*>(node);
                if (card && card->opacity() < 100)
                    now.insert(card->getCardId());
                return false;
            });
            dimmed = std::max(dimmed, now.size());
        }
        EXPECT_EQ(dimmed, 2U) << board << ", " << own;
        rig.advance(10);
    }
}

TEST(PokerResults, HighlightAllEqualBestHands) {
    PokerRig rig;
    // Both players have ace high with the same kickers, so both are winners and nobody may get the
    // label of a weaker hand.
    rig.show({.phase = PokerPhase::runOut,
              .players = {{.id = me, .cards = "As Kd"}, {.id = ann, .cards = "Ah Kc"}},
              .board = "Qh 9s 4d"});
    rig.advance(3);
    EXPECT_TRUE(rig.shows("winner_bg"));
    EXPECT_FALSE(rig.shows("normal_bg"));
}

TEST(PokerResults, AreShownInThePlayersLanguage) {
    PokerRig rig;
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(ELanguage::GERMAN);
    rig.show({.phase = PokerPhase::runOut,
              .players = {{.id = me, .action = ActionType::CALL, .cards = "As Kd"}, {.id = ann, .cards = "9h 9d"}},
              .board = "Kh 9s 4d"});
    rig.advance(3);
    EXPECT_EQ(rig.textsOn(rig.node("winner_bg")), Lines{"Drilling"});
    EXPECT_EQ(rig.textsOn(rig.node("normal_bg")), Lines{"Paar"});
    // The player's pair loses to ann's three nines, yet "hand_name" shows the pair, because it
    // describes the player's own hand. The call above gives the seat an action tag.
    for (const auto& [name, picture] :
         {std::pair("hand_name", "/german/pair.png"), std::pair("bet_action_tag", "/bet_action_tag_call.png")})
        EXPECT_TRUE(dynamic_cast<engine::ImageView*>(rig.node(name))->image().ends_with(picture)) << name;
}

// A flop is dealt and turned over. Nothing may name the resulting hand before its last card is visible, even if another
// message arrives in the meantime.
TEST(PokerResults, HandsAreNamedOnlyOnceTheirCardsAreVisible) {
    PokerRig rig;
    // Yields an empty text while the picture is hidden, so a comparison also notices when it
    // appears or goes.
    const auto meterSays = [&rig] {
        return rig.shows("hand_name") ? dynamic_cast<engine::ImageView*>(rig.node("hand_name"))->image() : "";
    };
    const auto glows = [&rig] {
        int count = 0;
        rig.scene()->find("//.*", [&count](const engine::Node* node) {
            const auto* picture = dynamic_cast<const engine::Sprite*>(node);
            count += picture && picture->image().ends_with("cardhighlight.png") && picture->opacity() > 0;
            return false;
        });
        return count;
    };
    PokerMoment moment{.phase = PokerPhase::runOut,
                       .players = {{.id = me, .cards = "As Kd"}, {.id = ann, .cards = "9h 8d"}}};
    rig.show(moment);
    rig.advance(3);
    const std::string before = meterSays();
    EXPECT_EQ(rig.textsOn(rig.node("winner_bg")), Lines{"High Card"});
    moment.board = "Kh Ks 4d";
    rig.show(moment);
    const auto flop = PokerRig::table()->currentGameState->getHandById(VADHandClass::boardId)->getCardList(0);
    const auto isOpen = [&rig, &flop] {
        return std::ranges::all_of(flop, [&](const auto& card) {
            bool open = false;
            rig.scene()->find("//.*", [&](const engine::Node* node) {
                const auto* sprite = dynamic_cast<const CardSprite*>(node);
                open = open || (sprite && sprite->getCardId() == card->id && sprite->isTurned());
                return false;
            });
            return open;
        });
    };
    int frames = 0;
    // The checks run as long as at least one card of the flop is hidden. The limit keeps the test
    // from hanging if a card never opens.
    for (; !isOpen() && frames < 300; ++frames) {
        EXPECT_EQ(meterSays(), before);
        EXPECT_EQ(glows(), 0);
        EXPECT_EQ(rig.textsOn(rig.node("winner_bg")), Lines{"High Card"});
        if (frames == 20)
            rig.show(moment);
        engine::testing::step();
    }
    // This also proves that the loop got past frame 20, where the repeated message arrives.
    EXPECT_GT(frames, 30) << "the cards must not appear at once";
    engine::testing::step();
    EXPECT_NE(meterSays(), before);
    // Three highlights match the three kings, "Kd" and two from the flop. The ace and the four get
    // none.
    EXPECT_EQ(glows(), 3);
    EXPECT_EQ(rig.textsOn(rig.node("winner_bg")), Lines{"Three of a kind"});
}

// Four players share a pot. The room clears the table after five seconds and deals after another five. All winners must
// be named by then. A player who returns to the app only after that sees none of it.
TEST(PokerResults, AllWinnersAreAnnouncedBeforeTheNextDeal) {
    PokerRig rig;
    std::vector<PokerMoment::Player> players;
    const char* cards[] = {"As Kd", "Ad Ks", "Ac Kc", "Ah Qd"};
    for (int i = 0; i < 4; ++i)
        players.push_back({.id = me + i, .chips = 1'000, .cards = cards[i]});
    // Each moment copies the players as they are at that point: with 1,000 chips, then with 1,300
    // and a win of 300, then with the same chips but no cards or win. The loops in between change
    // the list, so this order must stay.
    const PokerMoment start{.players = players};
    for (PokerMoment::Player& player : players) {
        player.chips = 1'300;
        player.won = 300;
    }
    const PokerMoment won = result(players);
    for (PokerMoment::Player& player : players) {
        player.cards = "";
        player.won = -1;
    }
    const PokerMoment cleared{.phase = PokerPhase::betweenHands, .players = players};
    const auto canTalk = [&rig] {
        return std::ranges::any_of(PokerRig::hud().children(), [&rig](const auto& child) {
            const auto* button = dynamic_cast<const engine::Button*>(child.get());
            return button && button->position().x < rig.size().width;
        });
    };
    for (const bool comesBackLate : {false, true}) {
        rig.show(start);
        rig.advance(2);
        rig.show(won);
        std::set<std::string> paid;
        // Remembers everyone whose stack has read $1,300 at some time, so the winners may be paid
        // at different moments.
        const auto watch = [&](double seconds) {
            for (double passed = 0; passed < seconds; passed += 0.25) {
                rig.advance(0.25);
                for (int64_t id = me; id < me + 4; ++id)
                    if (PokerRig::stackOf(id) == "$1,300")
                        paid.insert(std::to_string(id - me));
            }
        };
        // In the first pass, the result and the cleared table get five seconds each. In the late
        // pass, the next deal comes after only two and the cleared state never does, so the
        // announcements are cut short.
        watch(comesBackLate ? 2 : 5);
        EXPECT_FALSE(rig.textsOn(PokerRig::scenes().getToastLayer()).empty());
        if (!comesBackLate) {
            rig.show(cleared);
            watch(5);
            EXPECT_EQ(paid.size(), 4U) << "all winners must have been paid";
            EXPECT_TRUE(canTalk());
        }
        // No time passes before the next two checks, so the deal itself must remove the toasts and
        // pot shares.
        rig.show(start);
        EXPECT_EQ(rig.textsOn(PokerRig::scenes().getToastLayer()), Lines{});
        EXPECT_FALSE(rig.shows("pot_share"));
        rig.advance(1);
        EXPECT_FALSE(canTalk());
    }
}

} // namespace
