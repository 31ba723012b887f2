#include "Classes/server/ChatMessage.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/CardSprite.h"
#include "tests/table_games/blackjack/BlackJackRig.h"
#include "tests/table_games/poker/PokerRig.h"
#include "tests/table_games/teen_patti/TeenPattiRig.h"

// What players see who come back from another app, or join while others play.

namespace {

constexpr int64_t me = GameTableRig::me;
constexpr int64_t ann = GameTableRig::ann;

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
    const auto end = [](const char* cards) {
        return PokerMoment{.phase = PokerPhase::result,
                           .players = {{.id = me, .cards = "As Ks", .won = 0}, {.id = ann, .cards = cards, .won = 100}},
                           .board = "Kh 9s 4d 4c 2h"}
            .state();
    };
    const auto play = [](int32_t phase) {
        return PokerMoment{.phase = phase, .players = {{.id = me}, {.id = ann}}}.state();
    };
    rig.server.send(TableRig::clients(2));
    rig.show(end("9h 9d"));
    rig.show(play(PokerPhase::betting));
    rig.leaveApp();
    rig.receive(play(PokerPhase::betting));
    rig.receive(end("4h 4s"));
    for (int i = 0; i < 8; ++i)
        rig.receive(play(PokerPhase::betting));
    rig.comeBack();
    rig.advance(1);
    rig.tap("history_button");
    rig.advance(1);
    EXPECT_EQ(rig.text("hand_name"), "Four of a kind");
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

} // namespace
