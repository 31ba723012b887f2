#include "Classes/server/ChatMessage.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/drawing/FillSprite.h"
#include "engine/drawing/Label.h"
#include "engine/sound/Sound.h"
#include "engine/widgets/ImageView.h"
#include "tests/table/TableRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using ActionType = VadBetActionClass::ActionType;

namespace {

constexpr int64_t ownId = ScriptedServer::clientSid;

} // namespace

TEST(CardLayer, SeatsAreArrangedAroundThePlayer) {
    TableRig rig;
    rig.sitDown(1, TableRig::state(1));
    const auto seatSeen = [&](int seats, int ownSeat, int seat) {
        auto state = std::make_shared<PokerGameState>(seats, 50, 1000, 20000, 15000);
        if (ownSeat >= 0)
            state->addHand(ownId, false)->tableIndex = ownSeat;
        // If the player only watches, four others fill the first seats.
        for (int i = 0; ownSeat < 0 && i < 4; ++i)
            state->addHand(ownId + 10 + i, false)->tableIndex = i;
        const auto hand = state->addHand(ownId + 1, false);
        hand->tableIndex = seat;
        return CardLayer::getRelativeTablePosIndex(rig.table(), state, hand);
    };
    const struct {
        int seats, ownSeat, seat, seen;
    } cases[] = {
        {9, 2, 2, 0},
        {9, 2, 3, 8},
        {9, 2, 1, 1},
        {9, 0, 8, 1},
        {7, 6, 0, 6},
        // The player only watches. They see the table as if they sat on the first free seat, the fifth.
        {9, -1, 5, 8},
        {9, -1, 3, 1},
        // An invalid state from a server.
        {0, 2, 3, -1},
    };
    for (const auto& each : cases)
        EXPECT_EQ(seatSeen(each.seats, each.ownSeat, each.seat), each.seen) << each.ownSeat << " " << each.seat;
    EXPECT_EQ(rig.cards().getpositionForTableIndex(9, 9), engine::Vec2());
    EXPECT_EQ(rig.cards().getpositionForTableIndex(9, -1), engine::Vec2());
}

TEST(CardLayer, PlacesTheCardsOfEachHand) {
    TableRig rig;
    const auto state = TableRig::state(2);
    rig.sitDown(2, state);
    const auto at = [&](int64_t id, int index, int count) {
        const auto hand = std::make_shared<VADHandClass>(id, false);
        return rig.cards().getPositionForHand(rig.table(), state, hand, 0, index, count);
    };
    const auto near = [](engine::Vec2 a, engine::Vec2 b) { return a.distance(b) < 0.01f; };
    // Positions on a screen of 1040 x 608.
    EXPECT_TRUE(near(at(VADHandClass::potId, -1, 0), {520, 389.12f}));
    EXPECT_TRUE(near(at(VADHandClass::deckId, 3, 5), {520, 425.6f}));
    EXPECT_TRUE(near(at(VADHandClass::boardId, -1, 0), {488.75f, 322.24f}));
    EXPECT_TRUE(near(at(VADHandClass::boardId, 2, 5), {520, 322.24f})) << "the middle card of five";
    EXPECT_TRUE(near(at(VADHandClass::dealerId, 1, 2), {520, 486.4f}));
    EXPECT_TRUE(near(at(0, 1, 2), {}));
    EXPECT_EQ(rig.cards().getScaleForHand(ownId), 0.7f);
    EXPECT_EQ(rig.cards().getScaleForHand(ownId + 1), 0.4f);
}

// The cards are dealt one by one: first one card for each player, then the second one for each.
TEST(CardLayer, DealsTheCardsOneByOne) {
    TableRig rig;
    const auto empty = TableRig::state(2, PokerPhase::betweenHands);
    for (int id = 1; id <= 4; ++id)
        empty->getHandById(VADHandClass::deckId)->addCard(id, 0);
    rig.sitDown(2, empty);
    rig.advance(1);

    const auto dealt = TableRig::state(2, PokerPhase::betweenHands);
    for (int id = 1; id <= 4; ++id)
        dealt->hands[static_cast<size_t>(id - 1) / 2]->addCard(id, 0);
    rig.receive(dealt);
    engine::testing::step(0);
    std::map<int, float> started;
    for (int frame = 1; frame < 200; ++frame) {
        engine::testing::step(0.01);
        for (int id = 1; id <= 4; ++id)
            if (!started.contains(id) && rig.cards().card(id).position() != engine::Vec2{520, 425.6f})
                started[id] = static_cast<float>(frame) / 100;
    }
    // Seconds until each card starts to move: the player's two cards, then the other player's two.
    const float expected[] = {0.1f, 0.6f, 0.3f, 0.8f};
    for (int id = 1; id <= 4; ++id)
        EXPECT_NEAR(started[id], expected[id - 1], 0.03f) << id;
    EXPECT_TRUE(rig.cards().card(1).isCurrentlyFaceUp()) << "the player's own card must be face up";
    EXPECT_FALSE(rig.cards().card(3).isCurrentlyFaceUp());
}

TEST(CardLayer, ShowsThePlayersBetsAndPotOfTheState) {
    TableRig rig;
    const auto state = TableRig::state(3);
    state->hands[1]->betAmounts[0] = 400;
    state->getHandById(VADHandClass::potId)->balance = 900;
    rig.sitDown(3, state);
    const SampleCardLayer& cards = rig.cards();
    EXPECT_EQ(cards.getProfilePics().size(), 3U);
    const ZvLabelWithBackground* bet = cards.getBetLabelFromMap(ownId + 1, 0);
    EXPECT_EQ(bet->getString(), "400");
    EXPECT_EQ(bet->getLabel()->fontSize(), 24);
    EXPECT_TRUE(bet->child("beside")) << "more than the lowest bet";
    EXPECT_FALSE(cards.getBetLabelFromMap(ownId, 0)->visible());
    EXPECT_EQ(rig.text("chip_amount_value_text"), "$900");
    EXPECT_EQ(UserCurrencyManager::getInstance().getInGameCurrency(ECurrency::COIN), 5000)
        << "the player's chips must be recorded";
    EXPECT_EQ(cards.rateAppAsked, 0);

    // The heap of chips grows with the pot, in relation to the largest buy-in, 20,000.
    const std::pair<int64_t, int> heaps[] = {{1999, 0}, {2000, 1}, {4000, 2}, {10'000, 3}, {20'000, 4}, {40'000, 5}};
    for (const auto& [pot, height] : heaps) {
        const auto next = TableRig::state(2);
        next->getHandById(VADHandClass::potId)->balance = pot;
        next->hands[0]->balance = 5000 + pot;
        rig.see(next);
        const engine::Node* heap = rig.node("heap");
        EXPECT_EQ(ZvComExtensionData::of(heap->parent())->currentVisualState, height) << pot;
    }
    EXPECT_EQ(cards.rateAppAsked, 6);
    EXPECT_EQ(cards.getProfilePics().size(), 2U) << "one player has left";
    EXPECT_EQ(cards.getBetLabelFromMap(ownId + 2, 0), nullptr);
    rig.see(TableRig::state(2));
    EXPECT_FALSE(rig.shows("heap"));
}

TEST(CardLayer, AllAnimationsAreRemovedAtTheEnd) {
    TableRig rig;
    rig.sitDown(3, TableRig::state(3, PokerPhase::betweenHands));
    rig.advance(1);
    SampleCardLayer& cards = rig.cards();
    const size_t before = cards.children().size();
    std::vector<ProfilePicSprite*> seats = cards.getProfilePics();

    cards.showFoldAnimation({100, 100});
    cards.doShowAllInAnimation({100, 100});
    cards.showWinnerAnimationOnProfile(seats[0], 1);
    cards.showMoneyMoveAnimation(100, {}, {200, 200}, 0.5f, engine::Color::white, 1);
    cards.showMoneyMoveAnimationV2(100, {rig.table()->currentGameState->hands[0]}, 0, seats[0]);
    cards.onChatMessageFromServer("Nice Hand", ownId);
    cards.onChatEmojiFromServer(3, ownId, -1);
    cards.onGameLikeMessageFromServer(ownId, {ownId + 1, ownId + 7, ownId + 2});
    rig.advance(0.2);
    // The second of the three liked players isn't at the table, so neither they nor the third one get a like.
    EXPECT_EQ(cards.children().size(), before + 7);
    for (int i = 0; i < 240; ++i)
        engine::testing::step(0.25);
    EXPECT_EQ(cards.children().size(), before);
    EXPECT_FALSE(rig.shows("user_winner_animation_node"));
}

// Chat messages must fit on the screen, whatever their text is and wherever their senders sit.
TEST(CardLayer, ChatMessagesFitOnTheScreen) {
    TableRig rig;
    rig.sitDown(9, TableRig::state(9));
    const std::pair<const char*, std::string> lines[] = {
        {"long", "Well played everybody, that was really close!"},
        {"with line breaks", "a\na\na\na\na\na\na\na\na\na\na\na\na\na\na\na\na\na\na\na\na\na\na\na\na"},
        {"malformed", std::string(5000, 'A') + "\xff"},
    };
    for (const auto& [what, text] : lines) {
        for (int64_t sender = ownId; sender < ownId + 9; ++sender) {
            flatbuffers::FlatBufferBuilder line;
            ChatMessage::create(text, sender, -1, -1)->serializeToFlatBuffer(line);
            rig.receive(MsgType::vadChatMessage, line);
            engine::testing::step(0);
            const engine::RefPtr<engine::Node> bubble = rig.cards().children().back();
            const engine::Vec2 at = bubble->position();
            const engine::Size half{bubble->size().width / 2, bubble->size().height / 2};
            EXPECT_TRUE(at.x >= half.width && at.x + half.width <= rig.size().width && at.y >= half.height &&
                        at.y + half.height <= rig.size().height)
                << what << " from " << sender;
            EXPECT_LT(bubble->size().height, 150) << what;
        }
        rig.advance(3);
    }
    VADClientListClass clients = TableRig::clients(9);
    clients.getClients()[1]->nameV2 = "An\nna";
    rig.receive(clients);
    EXPECT_EQ(rig.table()->getClientList()->getNameForClientId(ownId + 1), "An na");
}

// Messages are shown even if their sender waits for the next round, such as a friend who has just joined.
TEST(CardLayer, ShowsMessagesOfWaitingPlayers) {
    TableRig rig({.draws = true});
    LocalizationManager::getInstance().loadInverseTranslations();
    const std::pair<const char*, const char*> lines[] = {
        {"Danke", "Thanks"}, {"Thanks", "Thanks"}, {"Heute", "Heute"}, {"Full", "Full"}};
    for (const bool playerWaitsToo : {false, true}) {
        // Chidi is in the room, but doesn't play this hand.
        const auto state = TableRig::state(3);
        if (playerWaitsToo)
            state->removeHandWithId(ownId);
        rig.sitDown(4, state);
        const auto heard = [&](MsgType type, const flatbuffers::FlatBufferBuilder& message) {
            const size_t before = rig.cards().children().size();
            rig.receive(type, message);
            engine::testing::step(0);
            EXPECT_EQ(rig.cards().children().size(), before + 1);
            return Utils::join(PlayerAtScreen::textsOn(rig.cards().children().back()), "");
        };
        for (const auto& [sent, read] : lines) {
            flatbuffers::FlatBufferBuilder line;
            ChatMessage::create(sent, ownId + 3, -1, -1)->serializeToFlatBuffer(line);
            EXPECT_EQ(heard(MsgType::vadChatMessage, line), std::string("Chidi: ") + read);
        }
        flatbuffers::FlatBufferBuilder own;
        ChatMessage::create("Nice Hand", ownId, -1, -1)->serializeToFlatBuffer(own);
        EXPECT_EQ(heard(MsgType::vadChatMessage, own), "Nice Hand");
        flatbuffers::FlatBufferBuilder face;
        face.Finish(CreateFBSChatEmoji(face, ownId + 3, 3, -1));
        EXPECT_EQ(heard(MsgType::vadChatEmoji, face), "Chidi: ");
        flatbuffers::FlatBufferBuilder like;
        like.Finish(CreateFBSLikeGameMessage(like, ownId + 3, like.CreateVector(std::vector{ownId + 1})));
        heard(MsgType::vadLikeGame, like);
        rig.advance(0.4);
        rig.savePicture(playerWaitsToo ? "greeting_of_two_who_wait" : "greeting_of_one_who_waits");
    }
}

TEST(CardLayer, WinnersOfAPotGetTheirChipsInTurn) {
    const auto slidesHeard = [] {
        return std::ranges::count(engine::testing::sounds(), "sounds/chip_credit_sound.mp3",
                                  &engine::testing::PlayedSound::path);
    };
    TableRig rig;
    rig.sitDown(3, TableRig::state(3));
    SampleCardLayer& cards = rig.cards();
    const auto hands = rig.table()->currentGameState->hands;
    const size_t before = cards.children().size();
    for (int i = 0; i < 2; ++i)
        cards.showMoneyMoveAnimationV2(500, {hands[1], hands[2]}, i,
                                       cards.getProfilePics()[static_cast<size_t>(1 + i)]);
    const engine::RefPtr<engine::Node> first = cards.children()[before];
    const engine::RefPtr<engine::Node> second = cards.children()[before + 1];
    rig.advance(0.5);
    EXPECT_FLOAT_EQ(second->position().x - first->position().x, first->size().width) << "side by side";
    EXPECT_EQ(slidesHeard(), 0);
    rig.advance(1.5);
    EXPECT_EQ(slidesHeard(), 1);
    const auto placeOfBet = [&](size_t seat) {
        return cards.getPositionForBetLabel(rig.table(), rig.table()->currentGameState, hands[seat], 0);
    };
    // The heap of chips must not cover the winner's cards.
    EXPECT_LT(first->position().distance(placeOfBet(1)), 50);
    EXPECT_GT(second->position().distance(placeOfBet(2)), 50);
    rig.advance(4);
    EXPECT_EQ(slidesHeard(), 2);
    EXPECT_LT(second->position().distance(placeOfBet(2)), 50);
}

// The server's time runs on while the app is in the background, and while a state waits to be shown.
TEST(CardLayer, TurnTimerIncludesTimeInTheBackground) {
    TableRig rig;
    const auto turn = [](int64_t startTime) {
        const auto state = TableRig::state(2);
        state->turnHandId = ownId;
        state->getHandById(ownId)->turnStartTime = startTime;
        return state;
    };
    const auto percent = [&] {
        for (const auto& child : rig.cards().getProfilePicWithHandId(ownId)->children())
            if (const auto* ring = dynamic_cast<const engine::FillSprite*>(child.get()))
                return ring->percent();
        return -1.0f;
    };
    // A turn takes 15 s, but the ring shows one second less.
    rig.sitDown(2, TableRig::state(2));
    rig.leaveApp();
    rig.receive(turn(1));
    engine::testing::moveClocks(7);
    rig.receive(turn(1));
    rig.comeBack();
    rig.advance(0.1);
    EXPECT_NEAR(percent(), 50, 1);
    rig.leaveApp();
    engine::testing::moveClocks(3.5);
    rig.comeBack();
    engine::testing::step();
    EXPECT_NEAR(percent(), 75, 2);

    // The player's next turn begins, and no state between the two turns was shown. The timer must start again.
    rig.see(turn(11'000));
    rig.advance(0.1);
    EXPECT_NEAR(percent(), 1, 1);
}

// If the system had frozen the app, the turn's first state arrives late. The server's clock then tells how much time is
// left.
TEST(CardLayer, TurnTimerIsRightIfTheTurnIsReportedLate) {
    TableRig rig;
    constexpr int64_t serverTime = 1'700'000'000'000;
    const auto turn = [](int64_t holder, int64_t startTime) {
        const auto state = TableRig::state(2);
        state->turnHandId = holder;
        state->getHandById(holder)->turnStartTime = startTime;
        return state;
    };
    rig.sitDown(2, TableRig::state(2));
    rig.see(turn(ownId + 1, serverTime));
    rig.leaveApp();
    engine::testing::moveClocks(9);
    rig.comeBack();
    rig.see(turn(ownId, serverTime + 5'000));
    rig.advance(0.1);
    EXPECT_NEAR(rig.cards().getProfilePicWithHandId(ownId)->getSecondsLeft(), 10, 0.2);
}

// While a popup covers the table, the time left is shown above it. A faulty server can send a negative one.
TEST(CardLayer, ShowsANegativeTimeAsNone) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    zvui::GenericTwoButtonPopupV2::show({.title = "A question", .left = "YES", .right = "NO"});
    const auto state = TableRig::state(2);
    state->turnHandId = ownId;
    state->betTimeout = -5000;
    rig.see(state);
    rig.advance(0.1);
    EXPECT_EQ(rig.textsOn(TableRig::scenes().getToastLayer()), std::vector<std::string>{"Your turn: 0 s"});
}

TEST(CardLayer, ThePlayersActionStopsTheirTurnTimer) {
    const std::tuple<ActionType, bool, size_t> cases[] = {
        {ActionType::CALL, false, 0}, {ActionType::FOLD, false, 1}, {ActionType::ALLIN, false, 1},
        {ActionType::HIT, true, 0},   {ActionType::SEE, true, 0},   {ActionType::CHANGE_BET_AMOUNT, true, 0},
    };
    TableRig rig;
    for (const auto& [action, stillRuns, animations] : cases) {
        const auto state = TableRig::state(2);
        state->turnHandId = ownId;
        rig.sitDown(2, state);
        rig.advance(1);
        const size_t before = rig.cards().children().size();
        rig.table()->onUserActionSent(action);
        EXPECT_EQ(rig.cards().getProfilePicWithHandId(ownId)->isTimerRunning, stillRuns) << static_cast<int>(action);
        rig.advance(0.2);
        EXPECT_EQ(rig.cards().children().size(), before + animations) << static_cast<int>(action);
    }
}

// When the player reaches a new fame level, its badge is shown in an animation, and then at the player's picture.
TEST(CardLayer, ShowsThePlayersNewFameBadge) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    const auto rise = [](int from, int to) {
        SignalManager::currencyBalanceChangedSignal(ECurrency::FAMEPOINTS, 1, 2, from, to, ECurrencySource::UNKOWN, 0);
    };
    const engine::Node* badge = rig.cards().getProfilePicWithHandId(ownId)->fameBadgeNode;
    rise(0, 1);
    rig.advance(7);
    EXPECT_TRUE(badge->visible());
    rise(1, 3);
    rig.advance(6.5);
    EXPECT_FALSE(badge->visible());
    EXPECT_TRUE(rig.shows("Panel_NewBadge"));
    rig.advance(3);
    EXPECT_TRUE(badge->visible());
    EXPECT_FALSE(rig.shows("Panel_NewBadge"));

    // It covers the player's chips, so it waits until the end of their turn.
    for (const int64_t turn : {ownId, ownId + 1}) {
        const auto state = TableRig::state(2);
        state->turnHandId = turn;
        rig.see(state);
        if (turn == ownId) {
            rise(3, 4);
            rise(4, 5);
        }
        rig.advance(turn == ownId ? 8 : 0.5);
        EXPECT_EQ(rig.shows("Panel_NewBadge"), turn != ownId);
    }
    // It replaces the badge that the player's picture has shown until now.
    const auto* oldLevel =
        dynamic_cast<engine::ImageView*>(ZvUI::findNodeWithName(rig.node("Panel_OldBadge"), "badge_sublevel_sprite"));
    ASSERT_TRUE(oldLevel);
    EXPECT_EQ(oldLevel->image(), FameSystemUIHelper::getInstance().getMinorlevelBadgeImagePathForLevel(3));
}
