#include "Classes/server/ChatMessage.h"
#include "Classes/table/PokerInfoPopup.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/UpperEdge.h"
#include "tests/table_games/blackjack/BlackJackRig.h"
#include "tests/table_games/poker/PokerRig.h"
#include "tests/table_games/teen_patti/TeenPattiRig.h"

// What players see who come back from another app, or join while others play.

namespace {

constexpr int64_t me = GameTableRig::me;
constexpr int64_t ann = GameTableRig::ann;
constexpr int64_t bob = GameTableRig::bob;

using StatusText = VADHandClass::StatusText;

bool showsText(const engine::Node* where, const std::string& text) {
    return Utils::join(PlayerAtScreen::textsOn(where), "|").find(text) != std::string::npos;
}

TEST(MissedStates, TheNewCardsLieOpenAtOnce) {
    PokerRig rig;
    const auto moment = [](int32_t phase, const char* cards) {
        return PokerMoment{.phase = phase, .players = {{.id = me, .cards = cards}, {.id = ann}}, .turn = me}.state();
    };
    const auto next = moment(PokerPhase::betting, "As Ah");
    next->getHandById(me)->turnStartTime = 2;
    rig.show(moment(PokerPhase::betting, "Ks Kd"));
    rig.leaveApp();
    engine::testing::moveClocks(20);
    for (const int32_t phase : {PokerPhase::collecting, PokerPhase::showdown, PokerPhase::result})
        rig.receive(moment(phase, "Ks Kd"));
    rig.receive(moment(PokerPhase::betweenHands, ""));
    rig.receive(next);
    rig.comeBack();
    GameTableRig::heard();
    for (int frame = 0; frame < 5; ++frame)
        engine::testing::step(0.01);
    const auto state = rig.table()->currentGameState;
    const auto hand = state->getHandById(me);
    ASSERT_EQ(hand->getNumCards(0), 2);
    for (int i = 0; i < 2; ++i) {
        bool isOpen = false;
        rig.cards().find("//.*", [&](engine::Node* node) {
            const auto* card = dynamic_cast<const CardSprite*>(node);
            if (card && card->tag() == hand->cardSets[0][static_cast<size_t>(i)]->id)
                isOpen =
                    card->isCurrentlyFaceUp() &&
                    card->position().distance(rig.cards().getPositionForHand(rig.table(), state, hand, 0, i, 2)) < 1;
            return false;
        });
        EXPECT_TRUE(isOpen) << i;
    }
    EXPECT_EQ(std::ranges::count(GameTableRig::heard(), "your_turn2"), 1);
}

TEST(MissedStates, ChatLinesDoNotPileUp) {
    PokerRig rig;
    rig.show(PokerMoment{.players = {{.id = me}, {.id = ann}}});
    const size_t before = rig.cards().children().size();
    rig.leaveApp();
    for (int i = 0; i < 5; ++i) {
        flatbuffers::FlatBufferBuilder line;
        ChatMessage::create("Nice Hand", ann, -1, -1)->serializeToFlatBuffer(line);
        rig.receive(MsgType::vadChatMessage, line);
    }
    rig.comeBack();
    engine::testing::step();
    EXPECT_EQ(rig.cards().children().size(), before);
}

TEST(MissedStates, TheLastHandIsTheOneThatEndedMeanwhile) {
    PokerRig rig;
    const auto end = [](const char* cards, int64_t winner) {
        return PokerMoment{
            .phase = PokerPhase::result,
            .players = {{.id = me, .cards = "As Ks", .won = 0}, {.id = winner, .cards = cards, .won = 100}},
            .board = "Kh 9s 4d 4c 2h"}
            .state();
    };
    const auto play = [](int32_t phase) {
        return PokerMoment{.phase = phase, .players = {{.id = me}, {.id = ann}}}.state();
    };
    rig.server.send(TableRig::clients(2));
    rig.show(end("9h 9d", ann));
    rig.show(play(PokerPhase::betting));
    rig.leaveApp();
    rig.receive(play(PokerPhase::betting));
    // The winner has sat down while the player was away.
    rig.receive(TableRig::clients(3));
    rig.receive(end("4h 4s", bob));
    for (int i = 0; i < 8; ++i)
        rig.receive(play(PokerPhase::betting));
    rig.comeBack();
    rig.advance(1);
    rig.tap("history_button");
    rig.advance(1);
    EXPECT_EQ(rig.text("hand_name"), "Four of a kind");
    EXPECT_TRUE(showsText(rig.popupLayer(), "Ben"));
}

TEST(MissedStates, TheBlackjackBannerCountsTheTimeThatIsLeft) {
    BlackJackRig rig;
    const auto moment = [](int32_t phase) { return BlackJackMoment{.phase = phase, .players = {{me}, {ann}}}.state(); };
    // The second time, the banner was visible when the player left.
    for (const int32_t phase : {BlackJackPhase::clearing, BlackJackPhase::betting}) {
        rig.show(moment(phase));
        rig.leaveApp();
        engine::testing::moveClocks(5);
        rig.receive(moment(BlackJackPhase::clearing));
        rig.receive(moment(BlackJackPhase::betting));
        engine::testing::moveClocks(9);
        rig.comeBack();
        rig.advance(0.3);
        EXPECT_NEAR(std::stoi(rig.text("timer_counter_text")),
                    rig.cards().getProfilePicWithHandId(me)->getSecondsLeft(), 1.5)
            << phase;
    }
}

// A total usually changes when the new card has landed. Here, the card is at its place already.
TEST(MissedStates, ABlackjackTotalMatchesTheCards) {
    BlackJackRig rig;
    const auto moment = [](const char* cards) {
        return BlackJackMoment{.phase = BlackJackPhase::turn, .players = {{me, 9'000, {{cards, 500}}}}, .turn = me}
            .state();
    };
    rig.show(moment("2s 3s"));
    rig.advance(1);
    rig.leaveApp();
    engine::testing::moveClocks(5);
    rig.receive(moment("2s 3s 4s"));
    rig.comeBack();
    rig.advance(0.1);
    EXPECT_EQ(BlackJackRig::texts("counter_text1"), std::vector<std::string>{"9"});
}

TEST(MissedStates, ATeenPattiRoundCanBeWatchedAtOnce) {
    TeenPattiRig rig;
    rig.advance(3);
    EXPECT_TRUE(showsText(rig.popupLayer(), "Finding other players"));
    rig.show(TeenPattiMoment{.players = {{.id = ann}, {.id = ann + 1}}, .turn = ann});
    rig.advance(1);
    EXPECT_FALSE(showsText(rig.popupLayer(), "Finding other players"));
}

TEST(MissedStates, TheNextTeenPattiRoundRemovesTheWinner) {
    TeenPattiRig rig;
    const TeenPattiMoment round{.players = {{.id = me, .cards = "As Ks 9d"}, {.id = ann, .cards = "2s 3s 5c"}},
                                .turn = ann};
    rig.settleIn(round);
    rig.show(TeenPattiMoment{
        .phase = TeenPattiPhase::result,
        .players = {{.id = me, .cards = "As Ks 9d", .won = 500}, {.id = ann, .cards = "2s 3s 5c", .won = 0}}});
    rig.advance(0.5);
    EXPECT_EQ(TeenPattiRig::calledOut(), std::vector<std::string>{"High Card"});
    rig.leaveApp();
    rig.receive(round.state());
    rig.comeBack();
    rig.advance(0.3);
    EXPECT_EQ(TeenPattiRig::calledOut(), std::vector<std::string>{});
}

// The server repeats the result when a player leaves. The player has just returned from another app.
TEST(MissedStates, AResultIsShownOnce) {
    TeenPattiRig teenPatti;
    const auto result = TeenPattiMoment{
        .phase = TeenPattiPhase::result,
        .players = {{.id = me, .cards = "As Ks 9d", .won = 500}, {.id = ann, .cards = "2s 3s 5c", .won = 0}}};
    teenPatti.settleIn({.players = {{.id = me, .cards = "As Ks 9d"}, {.id = ann, .cards = "2s 3s 5c"}}, .turn = ann});
    teenPatti.show(result);
    teenPatti.advance(5);
    EXPECT_EQ(TeenPattiRig::calledOut(), std::vector<std::string>{});
    teenPatti.leaveApp();
    engine::testing::moveClocks(1);
    teenPatti.receive(result.state());
    teenPatti.comeBack();
    teenPatti.advance(0.5);
    EXPECT_EQ(TeenPattiRig::calledOut(), std::vector<std::string>{});
    EXPECT_FALSE(teenPatti.shows("pot_share"));
}

// The result came and went while the player was in another app. Somebody leaves right after the player's return.
TEST(MissedStates, AResultDuringAnAbsenceIsOver) {
    TeenPattiRig teenPatti;
    const auto moment = [](int32_t phase, int64_t won) {
        return TeenPattiMoment{.phase = phase, .players = {{.id = me, .cards = "As Ks 9d", .won = won}}};
    };
    teenPatti.settleIn(moment(TeenPattiPhase::betting, -1));
    teenPatti.leaveApp();
    engine::testing::moveClocks(3);
    teenPatti.receive(moment(TeenPattiPhase::result, 500).state());
    engine::testing::moveClocks(6);
    teenPatti.comeBack();
    teenPatti.receive(moment(TeenPattiPhase::result, 500).state());
    teenPatti.advance(0.5);
    EXPECT_FALSE(teenPatti.shows("pot_share"));
}

// The player was in another app between two rounds. The next one ends at once, since Ann leaves in the first turn.
TEST(MissedStates, TheResultOfAShortRoundIsShown) {
    TeenPattiRig teenPatti;
    const auto moment = [](int32_t phase) {
        return TeenPattiMoment{
            .phase = phase,
            .players = {{.id = me, .cards = "As Ks 9d", .won = phase == TeenPattiPhase::result ? 500 : -1}}};
    };
    teenPatti.settleIn(moment(TeenPattiPhase::betting));
    teenPatti.show(moment(TeenPattiPhase::result));
    teenPatti.advance(5);
    teenPatti.leaveApp();
    engine::testing::moveClocks(8);
    teenPatti.receive(moment(TeenPattiPhase::betting).state());
    engine::testing::moveClocks(0.1);
    teenPatti.comeBack();
    teenPatti.advance(1);
    EXPECT_FALSE(teenPatti.shows("pot_share"));
    teenPatti.show(moment(TeenPattiPhase::result));
    teenPatti.advance(0.5);
    EXPECT_TRUE(teenPatti.shows("pot_share"));
}

// The player pays in the store's window for longer than messages usually stay.
TEST(MissedStates, MessagesFromTheBackgroundAreSeen) {
    PokerRig rig;
    const PokerMoment table{.players = {{.id = me}, {.id = ann}}};
    rig.server.send(TableRig::clients(2));
    rig.show(table);
    SignalManager::onPurchaseFlowStarted("");
    rig.leaveApp();
    flatbuffers::FlatBufferBuilder request;
    request.Finish(CreateFBSFriendRequest(request, ann, me));
    rig.receive(MsgType::vadFriendRequest, request);
    engine::testing::moveClocks(20);
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, 5'000, ECurrencySource::RAGULAR_INAPP);
    rig.receive(table.state());
    rig.comeBack();
    rig.advance(1);
    EXPECT_TRUE(showsText(rig.popupLayer(), "Processing..."));
    EXPECT_TRUE(showsText(PokerRig::scenes().getToastLayer(), "CHIPS ADDED"));
    rig.advance(4);
    EXPECT_FALSE(showsText(PokerRig::scenes().getToastLayer(), "CHIPS ADDED"));
    PopupManager::getInstance()->getTopPopup()->close(false);
    rig.advance(1);
    EXPECT_TRUE(showsText(PokerRig::scenes().getToastLayer(), "You received a friend request from Oleksandra"));
}

// The banner of a quest has just appeared when the player leaves the app. Meanwhile, a hand ends, and its winning cards
// are named.
TEST(MissedStates, AQuestBannerGoesOnAfterTheReturn) {
    const auto moment = [](int32_t phase, int64_t won) {
        return PokerMoment{.phase = phase,
                           .players = {{.id = me, .cards = "Qs Qd", .won = 0},
                                       {.id = ann, .chips = 10'000 + won, .cards = "Ks Kd", .won = won}},
                           .board = "Kh 9s 4d 4c 2h"};
    };
    PokerRig rig;
    rig.show(moment(PokerPhase::showdown, 0));
    rig.advance(10);
    engine::Node* toasts = PokerRig::scenes().getToastLayer();
    const auto banner = engine::Node::create();
    UpperEdge::whenFree(toasts, UpperEdge::QUEST, 4, [&] {
        toasts->addChild(banner);
        UpperEdge::hideBelowPopups(*banner);
    });
    rig.advance(0.5);
    ASSERT_TRUE(banner->isRunning());
    rig.leaveApp();
    rig.receive(moment(PokerPhase::result, 400).state());
    engine::testing::moveClocks(20);
    rig.comeBack();
    rig.advance(0.1);
    EXPECT_FALSE(showsText(toasts, "Full House"));
    EXPECT_TRUE(banner->visible());
}

// The player returns to tap a button that they remember, and another player has asked them for a side show.
TEST(MissedStates, ATapJustAfterTheReturnAcceptsNoSideShow) {
    const auto moment = [](int32_t phase, int64_t asked) {
        return TeenPattiMoment{.phase = phase,
                               .players = {{.id = me, .seen = true, .cards = "As Ks 9d"},
                                           {.id = ann, .seen = true, .cards = "2s 3s 5c"},
                                           {.id = bob, .seen = true, .cards = "2h 3h 5d"}},
                               .turn = ann,
                               .sideShow = asked};
    };
    TeenPattiRig rig;
    rig.settleIn(moment(TeenPattiPhase::betting, -1));
    rig.leaveApp();
    engine::testing::moveClocks(5);
    rig.receive(moment(TeenPattiPhase::sideShowAsked, me).state());
    engine::testing::moveClocks(3);
    rig.comeBack();
    rig.advance(0.2);
    ASSERT_EQ(rig.popups(), 1);
    rig.tap("left_button");
    EXPECT_EQ(rig.sent(), std::vector<std::string>{});
    rig.advance(0.3);
    rig.tap("left_button");
    EXPECT_EQ(rig.sent(), std::vector<std::string>{"bet 207 0"});
}

// Passes several messages to the table at once, as a network does after it has held them back.
void receiveTogether(const std::vector<TableRig::AnyStatePtr>& states) {
    for (const auto& state : states) {
        flatbuffers::FlatBufferBuilder builder;
        state->serializeToFlatBufferFinal(builder);
        TableRig::table()->OnServerResponse(MsgType::vadGameState, finishedBody(builder));
    }
    engine::runMainThreadTasks();
}

// The player's turn begins twice: while they are at the table, and while they use another app.
template <typename Rig, typename Moment>
void expectSoundAndVibration(int32_t phase) {
    Rig rig;
    int64_t start = 1'000;
    const auto passTurnTo = [&](int64_t holder) {
        Moment moment{.phase = phase, .players = {{me}, {ann}}};
        moment.turn = holder;
        const auto state = moment.state();
        state->getHandById(holder)->turnStartTime = start += 2'000;
        engine::testing::moveClocks(2);
        rig.receive(state);
    };
    for (const bool looksAway : {false, true}) {
        passTurnTo(ann);
        rig.advance(1);
        GameTableRig::heard();
        engine::testing::vibrations().clear();
        if (looksAway)
            rig.leaveApp();
        passTurnTo(me);
        if (looksAway) {
            engine::testing::moveClocks(2);
            rig.comeBack();
        }
        rig.advance(1);
        const auto sounds = GameTableRig::heard();
        EXPECT_EQ(std::ranges::count_if(sounds, [](const auto& name) { return name.starts_with("your_turn"); }), 1)
            << looksAway;
        EXPECT_EQ(engine::testing::vibrations().size(), 1U) << looksAway;
    }
}

TEST(MissedStates, APokerTurnIsAnnounced) {
    expectSoundAndVibration<PokerRig, PokerMoment>(PokerPhase::betting);
}

TEST(MissedStates, ATeenPattiTurnIsAnnounced) {
    expectSoundAndVibration<TeenPattiRig, TeenPattiMoment>(TeenPattiPhase::betting);
}

TEST(MissedStates, ABlackjackTurnIsAnnounced) {
    expectSoundAndVibration<BlackJackRig, BlackJackMoment>(BlackJackPhase::turn);
}

// Lets the player miss the states in another app. Returns how often their turn is announced when they return.
auto countTurns(GameTableRig& rig, const std::vector<TableRig::AnyStatePtr>& missed) {
    rig.leaveApp();
    for (const auto& state : missed) {
        engine::testing::moveClocks(2);
        rig.receive(state);
    }
    engine::testing::moveClocks(2);
    rig.comeBack();
    rig.advance(1);
    return std::ranges::count(GameTableRig::heard(), "your_turn");
}

TEST(MissedStates, ABlackjackTurnIsAnnouncedOnce) {
    BlackJackRig rig;
    const auto moment = [](int64_t turn, const char* cards, int32_t phase = BlackJackPhase::turn) {
        return BlackJackMoment{.phase = phase, .players = {{me, 9'000, {{cards, 500}}}, {ann}}, .turn = turn}.state();
    };
    const auto lookAway = [&](const std::vector<TableRig::AnyStatePtr>& missed) { return countTurns(rig, missed); };
    rig.show(moment(ann, "2s 3s"));
    EXPECT_EQ(lookAway({moment(me, "2s 3s")}), 1);
    EXPECT_EQ(lookAway({}), 0) << "the player has heard of this turn";
    EXPECT_EQ(lookAway({moment(me, "2s 3s 4s")}), 0) << "a new card doesn't begin a new turn";
    EXPECT_EQ(lookAway({moment(ann, "2s 3s 4s")}), 0);
    EXPECT_EQ(lookAway({moment(me, "5s 3s"), moment(ann, "5s 3s")}), 0) << "this turn is over";
    EXPECT_EQ(lookAway({moment(me, "6s 3s", BlackJackPhase::action)}), 0) << "the last choice is being carried out";
    EXPECT_EQ(lookAway({moment(me, "6s 3s 4s")}), 1) << "the player can choose again";
}

// Players who are asked for a side show have to decide, although another player holds the turn.
TEST(MissedStates, AQuestionForASideShowIsAnnouncedOnce) {
    TeenPattiRig rig;
    const auto moment = [](int32_t phase, int64_t turn, int64_t start) {
        const auto state = TeenPattiMoment{.phase = phase,
                                           .players = {{.id = me, .seen = true}, {.id = ann, .seen = true}, {bob}},
                                           .turn = turn,
                                           .sideShow = me}
                               .state();
        state->getHandById(turn)->turnStartTime = start;
        return state;
    };
    const auto lookAway = [&](const std::vector<TableRig::AnyStatePtr>& missed) { return countTurns(rig, missed); };
    constexpr int32_t asked = TeenPattiPhase::sideShowAsked;
    rig.show(moment(TeenPattiPhase::betting, ann, 1'000));
    EXPECT_EQ(lookAway({moment(asked, ann, 2'000)}), 1);
    EXPECT_EQ(lookAway({}), 0);
    EXPECT_EQ(lookAway({moment(TeenPattiPhase::betting, bob, 4'000)}), 0);
    EXPECT_EQ(lookAway({moment(asked, ann, 6'000), moment(TeenPattiPhase::betting, bob, 8'000)}), 0);
    EXPECT_EQ(lookAway({moment(asked, ann, 9'000), moment(TeenPattiPhase::betting, me, 10'000)}), 1);
}

// The table opens after a response from the backend, which can arrive in the background.
TEST(MissedStates, ATableThatOpensInTheBackgroundShowsTheCurrentRound) {
    PokerRig rig;
    rig.leaveApp();
    rig.sitDown(2, PokerMoment{.phase = PokerPhase::result,
                               .players = {{.id = me, .cards = "As Ks", .won = 0}, {.id = ann, .won = 100}},
                               .board = "Kh 9s 4d 4c 2h"}
                       .state());
    engine::testing::moveClocks(5);
    rig.receive(PokerMoment{.players = {{.id = me, .cards = "Ts Td"}, {.id = ann}}, .turn = me}.state());
    engine::testing::moveClocks(5);
    rig.comeBack();
    GameTableRig::heard();
    for (int frame = 0; frame < 5; ++frame)
        engine::testing::step(0.01);
    EXPECT_TRUE(GameTableRig::flyingChips().empty());
    // The notice about the stakes opens, too.
    EXPECT_EQ(GameTableRig::heard(), (std::vector<std::string>{"tap2", "your_turn2"}));
}

// Something that the player misses can make them leave the table. Another table may open immediately.
TEST(MissedStates, TheTableCanBeReplacedWhileItCatchesUp) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    ScopedConnection leaving = TableRig::table()->onCardsLieOpen.connect([&] {
        TableRig::table()->SendBetActionToServer(0, VadBetActionClass::ActionType::FOLD);
        leaving.disconnect();
        rig.open();
    });
    rig.leaveApp();
    engine::testing::moveClocks(3);
    rig.receive(TableRig::state(2, PokerPhase::result));
    engine::testing::moveClocks(3);
    rig.comeBack();
    const auto fresh = TableRig::state(2);
    rig.see(fresh);
    ASSERT_NE(TableRig::table()->currentGameState, nullptr);
    EXPECT_EQ(TableRig::table()->currentGameState->phase, fresh->phase);
}

// Some seconds after a table has opened, it checks whether the server has responded. The player may be away then.
TEST(MissedStates, AGoodConnectionIsNotCalledLost) {
    PokerRig rig;
    rig.show(PokerMoment{.players = {{.id = me}, {.id = ann}}});
    rig.leaveApp();
    engine::testing::moveClocks(60);
    rig.comeBack();
    rig.advance(0.1);
    EXPECT_FALSE(rig.shows("reconnection_node"));
}

TEST(MissedStates, ThePotIsVisibleInTheMiddleOfARound) {
    TeenPattiRig rig;
    rig.show(TeenPattiMoment{.phase = TeenPattiPhase::show, .players = {{.id = ann}, {.id = bob}}, .pot = 5'000});
    rig.advance(1);
    EXPECT_EQ(rig.pot(), "$5,000");
}

// In a tunnel, the network can hold back messages without losing the connection. The server's clock runs on.
TEST(MissedStates, ALateTurnShowsTheTimeThatIsLeft) {
    PokerRig rig;
    const auto show = [&](int64_t holder, int64_t start) {
        const auto state = PokerMoment{.players = {{.id = me}, {.id = ann}}, .turn = holder}.state();
        state->getHandById(holder)->turnStartTime = start;
        rig.show(state);
    };
    show(me, 1'000'000);
    rig.advance(2);
    show(ann, 1'002'000);
    rig.advance(9);
    show(me, 1'004'000);
    rig.advance(0.1);
    EXPECT_NEAR(rig.cards().getProfilePicWithHandId(me)->getSecondsLeft(), 15 - 1 - 7, 0.3);
}

// The server sends a ping every second, so nothing has come through for some seconds.
TEST(MissedStates, BetsOfAHandThatIsOverDoNotFly) {
    PokerRig rig;
    const auto moment = [](int32_t phase, int64_t bet) {
        return PokerMoment{.phase = phase, .players = {{.id = me, .bet = bet}, {.id = ann, .bet = bet}}, .turn = ann}
            .state();
    };
    rig.show(moment(PokerPhase::betting, 500));
    rig.show(moment(PokerPhase::betting, 500));
    rig.advance(2);
    TableRig::table()->OnServerResponse(MsgType::vadPing, {});
    rig.advance(5);
    receiveTogether({moment(PokerPhase::collecting, 0), moment(PokerPhase::betweenHands, 0)});
    rig.advance(0.3);
    EXPECT_FALSE(TableRig::table()->canSend()) << "a tap would count for a turn that the player doesn't see yet";
    receiveTogether({moment(PokerPhase::betting, 0)});
    rig.advance(0.3);
    EXPECT_TRUE(TableRig::table()->canSend());
    EXPECT_TRUE(GameTableRig::flyingChips().empty());
}

// While the table waits for players, the player looks at another app, or the network holds messages back.
TEST(MissedStates, TheEntryFeeOfATournamentIsAnnounced) {
    for (const bool isInOtherApp : {false, true}) {
        PokerRig rig(EGameId::SITNGO);
        UserCurrencyManager::getInstance().initializeInGameCurrency(ECurrency::COIN, 10'000);
        const auto moment = [](int32_t phase) {
            return PokerMoment{.phase = phase, .players = {{.id = me}, {.id = ann}}}.state();
        };
        rig.show(moment(PokerPhase::filling));
        TableRig::table()->OnServerResponse(MsgType::vadPing, {});
        if (isInOtherApp)
            rig.leaveApp();
        engine::testing::moveClocks(5);
        receiveTogether({moment(PokerPhase::locked), moment(PokerPhase::betting)});
        if (isInOtherApp) {
            engine::testing::moveClocks(8);
            rig.comeBack();
        }
        rig.advance(2);
        const auto& toasts = PokerRig::scenes().getToastLayer()->children();
        ASSERT_EQ(toasts.size(), 1U) << isInOtherApp;
        EXPECT_TRUE(showsText(toasts.front(), "10K chips go into the prize pool"));
        EXPECT_EQ(toasts.front()->opacity(), 255) << isInOtherApp;
    }
}

// A frozen app continues when the player returns, and then receives its messages in groups. According to the first one,
// it's the player's turn.
TEST(MissedStates, ATurnThatIsOverIsNotAnnounced) {
    PokerRig rig;
    const auto turn = [](int64_t holder, int64_t start) {
        const auto state = PokerMoment{.players = {{.id = me}, {.id = ann}}, .turn = holder}.state();
        state->getHandById(holder)->turnStartTime = start;
        return state;
    };
    rig.show(turn(ann, 1'000));
    rig.topPopup()->stash();
    TableRig::table()->OnServerResponse(MsgType::vadPing, {});
    for (const bool isOver : {true, false}) {
        const int64_t start = isOver ? 20'000 : 40'000;
        PokerInfoPopup::show();
        rig.leaveApp();
        engine::testing::moveClocks(20);
        receiveTogether({turn(me, start)});
        engine::testing::moveClocks(0.01);
        rig.comeBack();
        engine::testing::step(0.1);
        if (isOver)
            receiveTogether({turn(ann, start + 5'000)});
        rig.advance(1);
        EXPECT_EQ(std::ranges::count(GameTableRig::heard(), "your_turn2"), isOver ? 0 : 1);
        EXPECT_EQ(rig.popups(), isOver ? 1 : 0) << "the player's turn closes it";
    }
}

TableRig::AnyStatePtr blackjackWin(int32_t phase) {
    return BlackJackMoment{
        .phase = phase,
        .players = {{me, 9'000, {{"Ts 9s", 500, BlackJackMoment::ActionType::STAND, StatusText::BJ_WIN, 1'000}}}},
        .dealer = "Ah 7s",
        .open = true}
        .state();
}

// In a tunnel, the player looks at another app. The last result arrives shortly before they return, or just before they
// leave.
TEST(MissedStates, AResultThatWasHeldBackIsOver) {
    for (const bool leavesAtTheEnd : {false, true}) {
        BlackJackRig rig;
        rig.show(blackjackWin(BlackJackPhase::settling));
        TableRig::table()->OnServerResponse(MsgType::vadPing, {});
        if (!leavesAtTheEnd)
            rig.leaveApp();
        engine::testing::moveClocks(10);
        receiveTogether({blackjackWin(BlackJackPhase::winners), blackjackWin(BlackJackPhase::clearing)});
        if (leavesAtTheEnd)
            rig.leaveApp();
        engine::testing::moveClocks(leavesAtTheEnd ? 1 : 0.2);
        receiveTogether({BlackJackMoment{.players = {{me}}}.state()});
        engine::testing::moveClocks(1);
        rig.comeBack();
        rig.advance(0.1);
        EXPECT_EQ(BlackJackRig::texts("word"), std::vector<std::string>{}) << leavesAtTheEnd;
        EXPECT_EQ(BlackJackRig::texts("toss_up_amount_label"), std::vector<std::string>{}) << leavesAtTheEnd;
    }
}

// The network holds back a result. The server sends it again when somebody leaves, or when a late tap arrives.
void missTwice(GameTableRig& rig, const TableRig::AnyStatePtr& result, bool isInOtherApp) {
    TableRig::table()->OnServerResponse(MsgType::vadPing, {});
    if (isInOtherApp)
        rig.leaveApp();
    engine::testing::moveClocks(5);
    for (int i = 0; i < 2; ++i) {
        receiveTogether({result});
        engine::testing::moveClocks(0.1);
    }
    if (isInOtherApp)
        rig.comeBack();
    rig.advance(1.5);
}

TEST(MissedStates, AResultThatWasHeldBackTwiceIsShownOnce) {
    for (const bool isInOtherApp : {false, true}) {
        SCOPED_TRACE(isInOtherApp);
        {
            PokerRig rig;
            const auto moment = [](int32_t phase, int64_t won) {
                return PokerMoment{.phase = phase,
                                   .players = {{.id = me, .chips = 10'000 + won, .cards = "Ks Kd", .won = won},
                                               {.id = ann, .cards = "Qs Qd", .won = 0}},
                                   .board = "Kh 9s 4d 4c 2h"}
                    .state();
            };
            rig.show(moment(PokerPhase::showdown, 0));
            missTwice(rig, moment(PokerPhase::result, 400), isInOtherApp);
            EXPECT_EQ(rig.textsOn(TableRig::scenes().getToastLayer()), std::vector<std::string>{"Full House"});
        }
        BlackJackRig rig;
        rig.show(blackjackWin(BlackJackPhase::settling));
        missTwice(rig, blackjackWin(BlackJackPhase::winners), isInOtherApp);
        EXPECT_EQ(BlackJackRig::texts("word"), std::vector<std::string>{"Won"});
    }
}

// The player is asked in the middle of another player's turn. Older servers don't say when.
TEST(MissedStates, TheTimeForASideShowBeginsWithTheQuestion) {
    for (const bool isOldServer : {false, true}) {
        TeenPattiRig rig;
        const auto moment = [](int64_t turn, int64_t start, int32_t phase = TeenPattiPhase::betting) {
            const auto state =
                TeenPattiMoment{.phase = phase,
                                .players = {{.id = me, .seen = true}, {.id = ann, .seen = true}, {.id = bob}},
                                .turn = turn,
                                .sideShow = phase == TeenPattiPhase::sideShowAsked ? me : -1}
                    .state();
            state->getHandById(turn)->turnStartTime = start;
            return state;
        };
        rig.show(moment(bob, 1'000'000));
        rig.advance(2);
        rig.show(moment(ann, 1'002'000));
        rig.leaveApp();
        engine::testing::moveClocks(9);
        rig.receive(moment(ann, isOldServer ? 1'002'000 : 1'011'000, TeenPattiPhase::sideShowAsked));
        engine::testing::moveClocks(2);
        rig.comeBack();
        rig.advance(0.1);
        EXPECT_NEAR(rig.cards().getProfilePicWithHandId(me)->getSecondsLeft(), 7.5 - 1 - 2, 0.3) << isOldServer;
    }
}

// A server on this device sleeps, too. On a PC, that of an online table is one, and the window can stay visible.
TEST(MissedStates, TurnsAtATableOfThisDeviceWaitWhileItSleeps) {
    const auto turn = [](int64_t holder, int64_t start) {
        const auto state = PokerMoment{.players = {{.id = me}, {.id = ann}}, .turn = holder}.state();
        state->getHandById(holder)->turnStartTime = start;
        return state;
    };
    const auto secondsLeft = [] { return PokerRig::cards().getProfilePicWithHandId(me)->getSecondsLeft(); };
    for (const EConnectionMode mode : {EConnectionMode::OFFLINE, EConnectionMode::ONLINE}) {
        PokerRig rig;
        AppConfig::Ins().local_poker_server_ip = "127.0.0.1";
        AppConfig::Ins().local_poker_server_port = rig.server.port;
        rig.server.forget();
        rig.open(EGameId::POKER, rig.server.port, mode, "127.0.0.1");
        ASSERT_TRUE(PokerRig::waitFor([] { return PokerRig::table()->canSend(); }));
        rig.show(turn(ann, 1'000'000));
        rig.advance(2);
        rig.show(turn(me, 1'002'000));
        rig.advance(3);
        const float before = secondsLeft();
        const auto sleep = [&](bool isVisible) {
            if (!isVisible)
                rig.leaveApp();
            engine::testing::setBootMicros(engine::clock().bootMicros() + 600'000'000);
            if (!isVisible)
                rig.comeBack();
        };
        for (const bool isVisible : {false, true}) {
            sleep(isVisible);
            rig.advance(0.1);
            EXPECT_NEAR(secondsLeft(), before, 0.3) << isVisible;
        }
        sleep(false);
        rig.show(turn(ann, 1'006'000));
        rig.show(turn(me, 1'007'000));
        rig.advance(0.1);
        EXPECT_GT(secondsLeft(), 12);
    }
}

} // namespace
