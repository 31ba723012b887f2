#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/quests/QuestHUDProgressAnimationHandler.h"
#include "Classes/rooms/ChaadarCardMoveAction.h"
#include "Classes/server/ChatMessage.h"
#include "Classes/server/ConnectionCloseMessage.h"
#include "Classes/social/ReportAbuseData.h"
#include "Classes/table/BlackJackGameManager.h"
#include "Classes/table/ChatListPopup.h"
#include "Classes/table/ChatSuggestionSignalManager.h"
#include "Classes/table/SitNGoGameManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/LocalizationManager.h"
#include "engine/app/CatchUp.h"
#include "engine/core/RandomSource.h"
#include "engine/store/Store.h"
#include "tests/quests/QuestTest.h"
#include "tests/table/PokerStates.h"
#include "tests/table/TableRig.h"

using ActionType = VadBetActionClass::ActionType;

namespace {

constexpr int64_t ownId = ScriptedServer::clientSid;

using Shown = std::vector<std::pair<int64_t, int64_t>>;

// Records each state that is shown and the one before, identified by their bets.
class NotingCardLayer : public SampleCardLayer {
public:
    static engine::RefPtr<NotingCardLayer> create() { return engine::makeAndInit<NotingCardLayer>(); }
    void playSoundsBasedOnPreviousGameState() override {
        const StatePtr& before = gameManager->previousGameState;
        shown.emplace_back(gameManager->currentGameState->currentBet, before ? before->currentBet : 0);
    }

    Shown shown;
};

// Records each state that the player sees, identified by its bet, and whether the table animates what has changed.
class SeenCardLayer : public SampleCardLayer {
public:
    static engine::RefPtr<SeenCardLayer> create() { return engine::makeAndInit<SeenCardLayer>(); }
    void playSoundsBasedOnPreviousGameState() override {
        if (!engine::CatchUp::isRunning())
            seen.emplace_back(gameManager->currentGameState->currentBet, previousState() != nullptr);
    }

    std::vector<std::pair<int64_t, bool>> seen;
};

// Sends each message that a player can send, once.
void sendAll(GameManager& table) {
    table.SendBetActionToServer(400, ActionType::RAISE);
    table.sendForwardBetActionToServer(ActionType::CALL, 200, 3, true);
    table.sendBuyInMessage(5000);
    table.sendChatMsg("Nice Hand", -1, 10);
    table.sendChatEmojiMsg(3, 2);
    table.sendCardMoveAction(ChaadarCardMoveAction({}, {17}, {}, ownId, VADHandClass::boardId, {1}, {4}));
    table.sendGameLikeMsg({ownId + 1, ownId + 2});
    table.sendUsersRoomStatsRequest(ownId + 1);
    table.sendFriendRequestNotification(502);
    table.sendFriendRequestAcceptNotification(503);
    table.sendReportAbuseMsg(ownId + 1, 999);
    // Not sent, since nobody at the table has this account.
    table.sendFriendRequestNotification(777);
}

} // namespace

TEST(GameManager, SendsActionsOnlyOnceTheServerHasResponded) {
    TableRig rig;
    rig.server.manners = ScriptedServer::EManners::SHAKES_HANDS;
    rig.open();
    ASSERT_TRUE(rig.waitFor([&] { return rig.server.receivedTypes() == std::vector{12, 21}; }));
    const auto& join = rig.server.received()[1]->as<FBSJoinRoomRequstReply>();
    EXPECT_EQ(join.joinMode(), 2);
    EXPECT_EQ(join.preferredRoomId(), -1);
    const auto& introduced = rig.server.received()[0]->as<FBSClientInfo>();
    EXPECT_EQ(introduced.name()->str(), "Priya");
    EXPECT_EQ(introduced.money(), 20'000);
    EXPECT_EQ(introduced.gameId(), 10);
    EXPECT_FALSE(introduced.isReconnecting());

    sendAll(*rig.table());
    rig.server.manners = ScriptedServer::EManners::ANSWERS;
    rig.scenes().changeScene(SceneEnum::MAIN_MENU);
    ASSERT_TRUE(rig.waitFor([&] { return rig.server.receivedTypes().back() == 51; }));
    EXPECT_EQ(rig.server.receivedTypes(), (std::vector{12, 21, 51}));
    rig.server.forget();
    rig.join();
    ASSERT_TRUE(rig.server.send(TableRig::clients(3)));
    ASSERT_TRUE(rig.waitFor([&] { return rig.table()->getClientList()->getClients().size() == 3; }));
    rig.server.forget();
    sendAll(*rig.table());
    const std::vector<int> types{16, 30, 17, 24, 61, 50, 32, 27, 33, 34, 60};
    ASSERT_TRUE(rig.waitFor([&] { return rig.server.receivedTypes().size() >= types.size(); }));
    EXPECT_EQ(rig.server.receivedTypes(), types);

    const auto sent = rig.server.received();
    const auto& bet = sent[0]->as<FBSBetAction>();
    EXPECT_EQ(std::tuple(bet.actionType(), bet.cardSetIndex(), bet.amount()), std::tuple(4, 0, 400));
    const auto& ahead = sent[1]->as<FBSForwardBetAction>();
    EXPECT_EQ(std::tuple(ahead.actionType(), ahead.boardCardCount(), ahead.betAmount(), ahead.isSet()),
              std::tuple(3, 3, 200, true));
    EXPECT_EQ(sent[2]->as<FBSBuyInMoney>().amount(), 5000);
    const auto& chat = sent[3]->as<FBSChatMessage>();
    EXPECT_EQ(std::tuple(chat.fromSid(), chat.toSid(), chat.text()->str(), chat.suggestedChatId()),
              std::tuple(ownId, -1, "Nice Hand", 10));
    const auto& emoji = sent[4]->as<FBSChatEmoji>();
    EXPECT_EQ(std::tuple(emoji.senderSid(), emoji.emojiId(), emoji.targetSid()), std::tuple(ownId, 3, 2));
    EXPECT_EQ(sent[5]->as<FBSChaadarCardMoveAction>().cards()->Get(0), 17);
    const auto& likes = sent[6]->as<FBSLikeGameMessage>();
    EXPECT_EQ(likes.senderSid(), ownId);
    EXPECT_EQ(std::vector(likes.likedSids()->begin(), likes.likedSids()->end()), (std::vector{ownId + 1, ownId + 2}));
    EXPECT_EQ(sent[7]->as<FBSUsersRoomStatsRequest>().sid(), ownId + 1);
    const auto& request = sent[8]->as<FBSFriendRequest>();
    EXPECT_EQ(std::pair(request.requesterSid(), request.requesteeSid()), std::pair(ownId, ownId + 1));
    const auto& acceptance = sent[9]->as<FBSFriendRequest>();
    EXPECT_EQ(std::pair(acceptance.requesterSid(), acceptance.requesteeSid()), std::pair(ownId + 2, ownId));
    const auto& report = sent[10]->as<FBSReportAbuseMsg>();
    EXPECT_EQ(std::tuple(report.fromSid(), report.toSid(), report.fromUserId(), report.toUserId()),
              std::tuple(ownId, ownId + 1, 501, 502));
}

// The server ignores actions for a turn that the player hadn't seen.
TEST(GameManager, ActionsNameTheNewestTurnThatThePlayerHasSeen) {
    TableRig rig;
    rig.join();
    const auto turn = [](int64_t start) {
        const auto state = TableRig::state(2);
        state->getHandById(ownId)->turnStartTime = start;
        return state;
    };
    const auto expectSent = [&](int64_t newestTurn) {
        rig.server.forget();
        rig.table()->SendBetActionToServer(0, ActionType::CHECK);
        rig.table()->sendForwardBetActionToServer(ActionType::CHECK, 0, 0, true);
        ASSERT_TRUE(rig.waitFor([&] { return rig.server.received().size() == 2; }));
        EXPECT_EQ(rig.server.received()[0]->as<FBSBetAction>().newestTurnMs(), newestTurn);
        EXPECT_EQ(rig.server.received()[1]->as<FBSForwardBetAction>().newestTurnMs(), newestTurn);
    };
    expectSent(0);
    rig.show(turn(5'000));
    expectSent(5'000);
    rig.leaveApp();
    rig.receive(turn(6'000));
    engine::testing::moveClocks(1);
    rig.comeBack();
    expectSent(6'000);
}

// A new message needs a row in MsgType.cpp and a case in GameManager::receive.
TEST(GameManager, HandlesEveryMessageOfTheServer) {
    TableRig rig;
    rig.join();
    flatbuffers::FlatBufferBuilder withoutFields;
    withoutFields.Finish(CreateFBSClientList(withoutFields));
    for (const MsgType type : getTypesForClients())
        if (type != MsgType::vadGameState && findMessageForm(type, MessageForm::SERVER))
            rig.server.send(type, withoutFields);
    rig.show(TableRig::state(2));
    EXPECT_EQ(static_cast<SampleHUDLayer*>(rig.scenes().getGameHUDLayer())->bankruptcies, 1);
    EXPECT_FALSE(engine::testing::logged("nothing handles messages of type"));
}

TEST(GameManager, KeepsTheSeatAfterAConnectionLoss) {
    TableRig rig;
    rig.join();
    rig.server.forget();
    rig.table()->sendChatMsg(std::string(10'000, 'a'), -1, -1);
    rig.table()->SendBetActionToServer(100, ActionType::CALL);
    ASSERT_TRUE(rig.waitFor([&] { return !rig.server.received().empty(); }));
    EXPECT_EQ(rig.server.receivedTypes(), std::vector{16});

    rig.server.forget();
    rig.server.manners = ScriptedServer::EManners::SHAKES_HANDS;
    rig.server.breakOff();
    ASSERT_TRUE(rig.waitFor([&] { return !rig.server.received().empty(); }));
    EXPECT_FALSE(rig.shows("reconnection_node")) << "a short interruption isn't worth a sign";
    rig.advance(2);
    EXPECT_TRUE(rig.shows("reconnection_node"));
    rig.table()->SendBetActionToServer(100, ActionType::CALL);
    const auto& back = rig.server.received()[0]->as<FBSClientInfo>();
    EXPECT_TRUE(back.isReconnecting());
    EXPECT_EQ(back.sid(), ownId);

    flatbuffers::FlatBufferBuilder answer;
    ClientInfo own;
    own.sid = ownId;
    answer.Finish(own.serializeToFlatBuffer(answer, false));
    rig.server.send(MsgType::rfbclientidentity, answer);
    EXPECT_TRUE(rig.waitFor([&] { return !rig.scenes().getCommonHUDLayer() || !rig.shows("reconnection_node"); }));
    rig.table()->SendBetActionToServer(300, ActionType::CALL);
    ASSERT_TRUE(rig.waitFor([&] { return rig.server.receivedTypes().size() == 2; }));
    EXPECT_EQ(rig.server.received()[1]->as<FBSBetAction>().amount(), 300)
        << "actions without a connection must be dropped";
}

// Otherwise a player who has called just when the network failed would have to notice that, or fold.
TEST(GameManager, RepeatsActionsThatMayBeLostWithTheConnection) {
    TableRig rig;
    rig.join();
    const auto state = TableRig::state(2);
    state->getHandById(ownId)->turnStartTime = 7'000;
    rig.show(state);
    // The player acts before the table has noticed the loss.
    rig.server.breakOff();
    while (!engine::testing::logged("will retry"))
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    rig.table()->SendBetActionToServer(100, ActionType::CALL);
    rig.table()->sendCardMoveAction(ChaadarCardMoveAction({}, {17}, {}, ownId, VADHandClass::boardId, {1}, {4}));
    EXPECT_TRUE(rig.waitFor([&] { return rig.server.receivedTypes() == std::vector{12, 21, 12, 16, 50}; }));

    rig.show(state);
    rig.server.forget();
    rig.server.breakOff();
    ASSERT_TRUE(rig.waitFor([&] { return !rig.table()->isConnected(); }));
    ASSERT_TRUE(rig.waitFor([&] { return rig.table()->isConnected(); }));
    rig.table()->sendChatEmojiMsg(3, 2);
    EXPECT_TRUE(rig.waitFor([&] { return rig.server.receivedTypes() == std::vector{12, 61}; }))
        << "actions that the server has answered must not be repeated";
}

// By this secret, a server recognises a player who joins again, and frees their last seat.
TEST(GameManager, KeepsTheSeatSecretOnAllWaysBack) {
    TableRig rig;
    AppConfig::Ins().remote_poker_server_ip = "localhost";
    AppConfig::Ins().remote_poker_server_port = rig.server.port;
    const auto visit = [&](const std::string& addressOnFriendsTile) {
        rig.server.forget();
        rig.scenes().setCurrentGameId(EGameId::POKER);
        rig.scenes().setCurrentConnectionMode(EConnectionMode::ONLINE);
        rig.scenes().setCustomTCPServerIP(addressOnFriendsTile);
        rig.scenes().setCustomTCPServerPort(static_cast<uint32_t>(rig.server.port));
        rig.scenes().changeScene(SceneEnum::IN_GAME);
        EXPECT_TRUE(rig.waitFor([&] { return rig.server.receivedTypes() == std::vector{12, 21}; }));
        rig.scenes().changeScene(SceneEnum::MAIN_MENU);
        EXPECT_TRUE(rig.waitFor([&] { return rig.server.receivedTypes() == std::vector{12, 21, 51}; }));
        return rig.server.received()[0]->as<FBSClientInfo>().seatSecret();
    };
    const int64_t secret = visit("");
    EXPECT_NE(secret, 0);
    EXPECT_EQ(visit("127.0.0.1"), secret);
    // Restart the app.
    GameUserPreferences::setInstance(nullptr);
    engine::dropStore();
    EXPECT_EQ(visit(""), secret);
    // The same account on other phones. Nobody can guess their secrets from the time at which the game was started.
    engine::RandomSource random;
    engine::setRandom(&random);
    std::set<int64_t> secrets{secret};
    for (int i = 0; i < 2; ++i) {
        engine::store().wipe();
        GameUserPreferences::Inst().clearAllCache();
        engine::seedRandom(1);
        secrets.insert(visit(""));
    }
    EXPECT_EQ(secrets.size(), 3U);
    engine::setRandom(nullptr);
}

TEST(GameManager, LosingTheTableOpensTheMainMenuWithAMessage) {
    const struct Loss {
        MsgType loss;
        bool hasLeft;
        const char* title;
        EConnectionMode mode = EConnectionMode::ONLINE;
        // What the player did before the server refused to let them reconnect.
        enum {
            NEVER_LOST_BEFORE,
            PLAYED,
            MISSED_A_TURN,
            MISSED_TWO_TURNS,
            MISSED_ALL_TURNS,
            LOST_ALL_CHIPS,
            HAD_IT_IN_BACKGROUND,
            HAD_IT_THERE_LONG_AGO
        } until{};
    } cases[] = {
        {MsgType::vadCouldNotConnect, false, "Connection Problem!"},
        {MsgType::vadCouldNotConnect, true, "Connection Problem!"},
        {MsgType::vadDisconnected, false, "Connection Problem!"},
        {MsgType::vadDisconnected, false, "Time's up!", EConnectionMode::OFFLINE},
        {MsgType::vadDisconnected, false, "Connection Problem!", EConnectionMode::ONLINE, Loss::PLAYED},
        {MsgType::vadDisconnected, false, "Connection Problem!", EConnectionMode::ONLINE, Loss::MISSED_A_TURN},
        {MsgType::vadDisconnected, false, "Time's up!", EConnectionMode::ONLINE, Loss::MISSED_TWO_TURNS},
        {MsgType::vadDisconnected, false, "Time's up!", EConnectionMode::ONLINE, Loss::MISSED_ALL_TURNS},
        {MsgType::vadDisconnected, false, "Time's up!", EConnectionMode::ONLINE, Loss::LOST_ALL_CHIPS},
        {MsgType::vadDisconnected, false, "Time's up!", EConnectionMode::ONLINE, Loss::HAD_IT_IN_BACKGROUND},
        {MsgType::vadDisconnected, false, "Connection Problem!", EConnectionMode::ONLINE, Loss::HAD_IT_THERE_LONG_AGO},
        {MsgType::vadDisconnected, true, nullptr},
        {MsgType::vadConnectionClose, false, "Table closed", EConnectionMode::ONLINE, Loss::HAD_IT_IN_BACKGROUND},
        {MsgType::vadConnectionClose, true, nullptr},
    };
    flatbuffers::FlatBufferBuilder serverEnds;
    ConnectionCloseMessage(EConnectionCloseReason::SERVER_ENDS).serializeToFlatBuffer(serverEnds);
    TableRig rig;
    AppConfig::Ins().local_poker_server_port = rig.server.port;
    for (const auto& each : cases) {
        rig.open(EGameId::POKER, rig.server.port, each.mode);
        const auto hear = [&](int turnsMissed) {
            const auto state = TableRig::state(2);
            state->getHandById(rig.table()->getClientInfo()->sid)->timeoutCount = turnsMissed;
            rig.receive(state);
        };
        const bool wasInBackground = each.until == Loss::HAD_IT_IN_BACKGROUND;
        if (each.until != Loss::NEVER_LOST_BEFORE) {
            ClientInfo own;
            own.sid = ownId;
            flatbuffers::FlatBufferBuilder answer;
            answer.Finish(own.serializeToFlatBuffer(answer, false));
            rig.receive(MsgType::rfbclientidentity, answer);
            hear(0);
            if (wasInBackground || each.until == Loss::HAD_IT_THERE_LONG_AGO) {
                SignalManager::applicationDidEnterBackground();
                hear(0);
                rig.table()->applicationWillEnterForeground();
            }
            if (!wasInBackground)
                hear(each.until == Loss::MISSED_A_TURN || each.until == Loss::MISSED_ALL_TURNS ? 1 : 0);
            if (each.until == Loss::MISSED_TWO_TURNS)
                hear(2);
            if (each.until == Loss::LOST_ALL_CHIPS)
                rig.receive(MsgType::vadBankruptcyNotice);
            if (each.until == Loss::LOST_ALL_CHIPS || each.until == Loss::MISSED_ALL_TURNS) {
                const auto othersPlayOn = TableRig::state(3);
                othersPlayOn->removeHandWithId(ownId);
                rig.receive(othersPlayOn);
            }
            rig.receive(MsgType::vadDisconnectedRetrying);
        }
        // Only vadConnectionClose reads the body of the message.
        rig.receive(each.loss, serverEnds);
        if (each.hasLeft)
            rig.scenes().changeScene(SceneEnum::LOGIN);
        engine::testing::step(0);
        engine::testing::step(0);
        EXPECT_EQ(rig.scenes().getCurrentScene(), each.hasLeft ? SceneEnum::LOGIN : SceneEnum::MAIN_MENU);
        ASSERT_EQ(rig.popups(), each.title ? 1 : 0) << static_cast<int>(each.loss);
        if (each.title) {
            EXPECT_EQ(rig.text("title_label"), each.title);
            EXPECT_EQ(rig.shows("note_label"), std::string(each.title) == "Time's up!");
        }
        rig.scenes().changeScene(SceneEnum::MAIN_MENU);
        engine::testing::step(0);
    }
}

TEST(GameManager, SkipsStatesIfTheTableCannotKeepUp) {
    // The number of states that arrive at once, then for each frame the state that is shown and the one before.
    const std::pair<int, Shown> cases[] = {
        {1, {{1, 0}}},
        {2, {{2, 1}}},
        {4, {{2, 1}, {3, 2}, {4, 3}}},
        {5, {{2, 1}, {3, 2}, {4, 3}, {5, 4}}},
        {7, {{2, 1}, {5, 4}, {6, 5}, {7, 6}}},
        {600, {{2, 1}, {598, 597}, {599, 598}, {600, 599}}},
    };
    TableRig rig;
    rig.use<NotingCardLayer, SampleHUDLayer, PokerGameManager>(EGameId::POKER);
    rig.server.manners = ScriptedServer::EManners::SILENT;
    for (const auto& [count, expected] : cases) {
        rig.open();
        engine::testing::step(0);
        for (int i = 1; i <= count; ++i) {
            const auto state = TableRig::state(1);
            state->currentBet = i;
            rig.receive(state);
        }
        for (int frame = 0; frame < 8; ++frame)
            engine::testing::step(0);
        EXPECT_EQ(static_cast<NotingCardLayer&>(rig.cards()).shown, expected) << count;
    }
}

// In a tunnel or a lift, the network can hold messages back without losing the connection. Only the server's pings show
// that something is missing.
TEST(GameManager, ShowsOnlyTheNewestStateAfterTheNetworkHasHeldMessagesBack) {
    constexpr int64_t ping = 0;
    const struct {
        const char* what;
        // Seconds since the message before, and the state's bet.
        std::vector<std::pair<double, int64_t>> messages;
        std::vector<std::pair<int64_t, bool>> seen;
    } cases[] = {
        {"a good network", {{1, ping}, {1, ping}, {0.5, 1}, {0.1, 2}}, {{1, true}, {2, true}}},
        {"seldom pings", {{3, ping}, {3, ping}, {3, ping}, {2.5, 1}}, {{1, true}}},
        {"an outage", {{1, ping}, {1, ping}, {6, 1}, {0.1, 2}, {0.3, 3}, {1, 4}}, {{3, false}, {4, true}}},
        {"the last message comes late", {{1, ping}, {1, ping}, {6, 1}, {0.1, 2}, {0.32, 3}}, {{3, false}}},
        {"a slow start", {{1, ping}, {1, ping}, {6, 1}, {0.3, ping}, {0.3, 2}}, {{2, false}}},
        {"pings several times a second",
         {{0.3, ping},
          {6, 1},
          {0.3, ping},
          {0.3, ping},
          {0.3, ping},
          {0.3, ping},
          {0.3, ping},
          {0.3, ping},
          {0.3, ping},
          {0.3, ping},
          {0.3, ping},
          {0.3, ping},
          {0.3, 2}},
         {{1, false}, {2, true}}},
        {"two outages", {{1, ping}, {1, ping}, {6, ping}, {5, 1}, {0.1, 2}}, {{2, false}}},
    };
    TableRig rig;
    rig.use<SeenCardLayer, SampleHUDLayer, PokerGameManager>(EGameId::POKER);
    for (const auto& each : cases) {
        rig.sitDown(2, TableRig::state(2));
        auto& seen = static_cast<SeenCardLayer&>(rig.cards()).seen;
        seen.clear();
        for (const auto& [seconds, bet] : each.messages) {
            // The message arrives during a long frame.
            rig.advance(seconds - 0.05);
            engine::testing::moveClocks(0.05);
            const auto state = TableRig::state(2);
            state->currentBet = bet;
            if (bet == ping)
                rig.receive(MsgType::vadPing);
            else
                rig.receive(state);
        }
        rig.advance(1);
        EXPECT_EQ(seen, each.seen) << each.what;
        rig.scenes().changeScene(SceneEnum::MAIN_MENU);
        engine::testing::step(0);
    }
}

// The system freezes the app in the background. When the player returns, all messages arrive at once.
TEST(GameManager, ShowsTheNewestStateAtOnceAfterTheAppWasFrozen) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    rig.receive(MsgType::vadPing);
    rig.leaveApp();
    engine::testing::moveClocks(10);
    for (const int32_t phase : {PokerPhase::showdown, PokerPhase::result, PokerPhase::betweenHands})
        rig.receive(TableRig::state(2, phase));
    engine::testing::moveClocks(0.01);
    rig.comeBack();
    EXPECT_EQ(rig.table()->currentGameState->phase, PokerPhase::betweenHands);
}

// In the background nothing is shown, but chips are recorded immediately, since the system may end the app at any
// moment. When the player returns, their chips must not reveal a result before its cards.
TEST(GameManager, RecordsChipsWhileInTheBackground) {
    TableRig rig;
    const auto chips = [] { return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN); };
    const auto table = [](int32_t phase, int64_t stack, int64_t won = -1) {
        return PokerMoment{.phase = phase,
                           .players = {{.id = ownId, .chips = stack, .cards = "Ks Kd", .won = won},
                                       {.id = ownId + 1, .cards = "Qs Qd", .won = won < 0 ? won : 0}},
                           .board = "Kh 9s 4d 4c 2h"}
            .state();
    };
    rig.sitDown(2, table(PokerPhase::betting, 0));
    EXPECT_EQ(chips(), 30'000) << "all in";
    rig.receive(table(PokerPhase::showdown, 0));
    rig.leaveApp();
    rig.receive(table(PokerPhase::result, 40'000, 40'000));
    engine::testing::step();
    EXPECT_EQ(chips(), 70'000) << "the win must be recorded before the next frame";

    engine::testing::moveClocks(1);
    rig.comeBack();
    EXPECT_EQ(rig.table()->currentGameState->phase, PokerPhase::result) << "the table must have caught up";
    rig.receive(table(PokerPhase::betting, 35'000));
    EXPECT_EQ(chips(), 70'000);
    engine::testing::step();
    EXPECT_EQ(chips(), 65'000);
}

// A friend's table may respond right after the player has switched to another app. Its states must be recorded, too.
TEST(GameManager, RecordsChipsAtATableOpenedInTheBackground) {
    TableRig rig;
    rig.leaveApp();
    rig.sitDown(2, PokerMoment{.players = {{.id = ownId, .chips = 15'000, .cards = "Ks Kd"},
                                           {.id = ownId + 1, .cards = "Qs Qd"}}}
                       .state());
    EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), 45'000);
}

// The server's message that it ends has arrived, but no frame has processed it when the player leaves.
TEST(GameManager, ReturnsTheBetIfTheServerEndsWhileThePlayerLeaves) {
    TableRig rig;
    const auto chips = [] { return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN); };
    rig.sitDown(2, PokerMoment{.players = {{.id = ownId, .chips = 15'000, .cards = "Ks Kd", .totalBet = 5'000},
                                           {.id = ownId + 1, .cards = "Qs Qd", .totalBet = 5'000}},
                               .pot = 10'000}
                       .state());
    EXPECT_EQ(chips(), 45'000);
    flatbuffers::FlatBufferBuilder message;
    ConnectionCloseMessage(EConnectionCloseReason::SERVER_ENDS).serializeToFlatBuffer(message);
    rig.table()->OnServerResponse(MsgType::vadConnectionClose, finishedBody(message));
    rig.scenes().changeScene(SceneEnum::MAIN_MENU);
    EXPECT_EQ(chips(), 50'000);
}

TEST(GameManager, ShowsATournamentPlaceOnlyAfterItsHand) {
    TableRig rig;
    rig.use<SampleCardLayer, SampleHUDLayer, SitNGoGameManager>(EGameId::SITNGO);
    rig.sitDown(2, TableRig::state(2), EGameId::SITNGO);
    const int64_t before = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
    rig.leaveApp();
    rig.receive(TableRig::state(2, PokerPhase::showdown));
    rig.receive(TableRig::state(2, PokerPhase::result));
    engine::testing::step();
    flatbuffers::FlatBufferBuilder first;
    first.Finish(CreateFBSRoomRank(first, 501, ownId, 1, 80'000, 7));
    rig.receive(MsgType::vadRoomRank, first);
    engine::testing::step();
    EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), before + 80'000);

    engine::testing::moveClocks(1);
    rig.comeBack();
    const auto& hud = *static_cast<SampleHUDLayer*>(rig.scenes().getGameHUDLayer());
    EXPECT_EQ(rig.table()->currentGameState->phase, PokerPhase::result);
    EXPECT_TRUE(hud.rankings.empty()) << "the player hasn't seen the result yet";
    rig.see(TableRig::state(2, PokerPhase::betweenHands));
    EXPECT_EQ(hud.rankings.size(), 1U);
}

// The player hasn't seen the last hand either if the network has held its end back.
TEST(GameManager, ShowsATournamentPlaceAfterAResultThatWasHeldBack) {
    TableRig rig;
    rig.use<SampleCardLayer, SampleHUDLayer, SitNGoGameManager>(EGameId::SITNGO);
    rig.sitDown(2, TableRig::state(2), EGameId::SITNGO);
    rig.receive(MsgType::vadPing);
    rig.advance(6);
    rig.receive(TableRig::state(2, PokerPhase::showdown));
    rig.receive(TableRig::state(2, PokerPhase::result));
    flatbuffers::FlatBufferBuilder first;
    first.Finish(CreateFBSRoomRank(first, 501, ownId, 1, 80'000, 7));
    rig.receive(MsgType::vadRoomRank, first);
    rig.advance(1);
    const auto& hud = *static_cast<SampleHUDLayer*>(rig.scenes().getGameHUDLayer());
    EXPECT_EQ(rig.table()->currentGameState->phase, PokerPhase::result);
    EXPECT_TRUE(hud.rankings.empty()) << "the result has only just appeared";
    rig.see(TableRig::state(2, PokerPhase::betweenHands));
    EXPECT_EQ(hud.rankings.size(), 1U);
}

// Quests count every round, even those that aren't shown because the table can't keep up.
TEST(GameManager, QuestsCountRoundsThatWereNeverShown) {
    TableRig rig;
    rig.setServerTime(1'700'000'000);
    quests::start();
    quests::setBalance(ECurrency::XP, 60);
    quests::publish({{{.id = 1, .type = 1, .tasks = 99}}}, {});
    const auto state = [](int32_t phase) {
        return PokerMoment{.phase = phase, .players = {{.id = ownId, .cards = "Ks Kd"}}}.state();
    };
    rig.sitDown(2, state(PokerPhase::betting));
    for (int hand = 0; hand < 10; ++hand)
        for (const int32_t phase : {PokerPhase::result, PokerPhase::betting})
            rig.receive(state(phase));
    for (int frame = 0; frame < 20; ++frame)
        engine::testing::step(0);
    EXPECT_EQ(quests::state(), "1:running 10");

    // The last round counts only when the player leaves the table. Its banner can't be shown any more, and mustn't
    // delay the banners at the next table.
    const auto& banners = QuestHUDProgressAnimationHandler::getInstance();
    for (const int32_t phase : {PokerPhase::result, PokerPhase::betting})
        rig.receive(state(phase));
    rig.scenes().changeScene(SceneEnum::MAIN_MENU);
    EXPECT_EQ(quests::state(), "1:running 11");
    EXPECT_EQ(banners.getQueueSize(), 0U);
}

// A choice of the player is shown before the server knows it. If the next state is about the same moment of the round,
// the choice is kept.
TEST(GameManager, BlackjackKeepsChoicesNotYetKnownToTheServer) {
    TableRig rig;
    const auto table = std::make_shared<BlackJackGameManager>(nullptr, nullptr, nullptr, nullptr, nullptr);
    const int64_t own = table->getClientInfo()->sid;
    struct Moment {
        int32_t phase = 1030;
        int64_t turn = 0;
        int set = 0;
        int cards = 2;
        ActionType action = ActionType::NONE;
        int64_t bet = 0;
        int64_t balance = 1000;
    };
    const auto make = [own](const Moment& moment) {
        const auto state = std::make_shared<VADGameStateClass>(4, 100, 0, 1000, 8000);
        state->phase = moment.phase;
        state->turnHandId = own + moment.turn;
        state->turnSetIndex = moment.set;
        const auto hand = state->addHand(own, false);
        hand->setNumberOfCardSets(2);
        hand->betStates = {moment.action, ActionType::NONE};
        hand->betAmounts = {moment.bet, moment.bet};
        hand->balance = moment.balance;
        for (int i = 0; i < moment.cards; ++i)
            hand->addCard(1 + i, moment.set);
        return state;
    };
    const struct {
        const char* what;
        Moment before;
        Moment now;
        // The expected action and bet of the card set that the player is playing.
        ActionType action;
        int64_t bet;
        int64_t balance;
    } cases[] = {
        {"bet and deal", {1000, 0, 0, 0, ActionType::DEAL, 300, 700}, {1000, 0, 0, 0}, ActionType::DEAL, 300, 700},
        {"the next phase", {1000, 0, 0, 0, ActionType::DEAL, 300, 700}, {1010, 0, 0, 0}, ActionType::NONE, 0, 1000},
        {"a turn", {.action = ActionType::HIT}, {}, ActionType::HIT, 0, 1000},
        {"a turn of the second set", {.set = 1, .action = ActionType::STAND}, {.set = 1}, ActionType::NONE, 0, 1000},
        {"somebody else's turn now", {.action = ActionType::HIT}, {.turn = 1}, ActionType::NONE, 0, 1000},
        {"the card has come", {.action = ActionType::HIT}, {.cards = 3}, ActionType::NONE, 0, 1000},
        {"the next set's turn", {.action = ActionType::STAND}, {.set = 1}, ActionType::NONE, 0, 1000},
        {"no decision", {.action = ActionType::BUST}, {}, ActionType::NONE, 0, 1000},
        {"insurance", {.phase = 1060, .action = ActionType::INSURE}, {.phase = 1060}, ActionType::INSURE, 0, 1000},
        {"no insurance", {.phase = 1060, .action = ActionType::HIT}, {.phase = 1060}, ActionType::NONE, 0, 1000},
    };
    for (const auto& each : cases) {
        const auto now = make(each.now);
        table->mergeLocalChangesInGameState(make(each.before), now);
        const auto& hand = *now->getHandById(own);
        EXPECT_EQ(std::tuple(hand.getBetState(each.now.set), hand.getBetAmount(each.now.set), hand.balance),
                  std::tuple(each.action, each.bet, each.balance))
            << each.what;
    }
    const auto without = std::make_shared<VADGameStateClass>(4, 100, 0, 1000, 8000);
    table->mergeLocalChangesInGameState(make({}), without);
    EXPECT_TRUE(without->hands.empty());
    // A damaged state must not end the app.
    const auto damaged = make({});
    damaged->turnSetIndex = 2;
    table->mergeLocalChangesInGameState(damaged, damaged);
    table->unregisterAllEvents();
}

TEST(GameManager, TournamentsUsePokerRulesWithTheirOwnId) {
    TableRig rig;
    const auto table = std::make_shared<SitNGoGameManager>(nullptr, nullptr, nullptr, nullptr, nullptr);
    EXPECT_EQ(table->gameId, EGameId::SITNGO);
    EXPECT_EQ(table->getClientInfo()->gameId, EGameId::SITNGO);
    EXPECT_EQ(table->getGameId(), EGameId::POKER);
    table->unregisterAllEvents();
}

TEST(GameManager, ChatObeysThePlayersSettings) {
    TableRig rig;
    LocalizationManager::getInstance().loadInverseTranslations();
    rig.sitDown(3, TableRig::state(3));
    std::vector<std::string> suggested;
    const ScopedConnection lines = ChatSuggestionSignalManager::onChatMessageFromServer.connect(
        [&](const std::string& text, int64_t, int64_t id) { suggested.push_back(text + std::to_string(id)); });
    const ScopedConnection faces = ChatSuggestionSignalManager::onChatEmojiFromServer.connect(
        [&](int64_t emoji, int64_t, int64_t id) { suggested.push_back(std::to_string(emoji) + std::to_string(id)); });
    AppSettings& settings = AppSettings::getInstance();

    const struct {
        const char* what;
        std::function<void(bool)> setting;
        int history;
        std::vector<std::string> suggestions;
        size_t bubbles;
        const char* line = "Nice Hand";
    } cases[] = {
        {"all on", [](bool) {}, 1, {"Nice Hand10", "31"}, 2},
        {"chat off", [&](bool on) { settings.setIsChatOn(!on); }, 1, {"31"}, 1},
        {"emojis off", [&](bool on) { settings.setIsEmojisOn(!on); }, 1, {"Nice Hand10"}, 1},
        {"safe chat, and the line is on the list",
         [&](bool on) { settings.setIsSafeChatOn(on); },
         1,
         {"Nice Hand10", "31"},
         2},
        {"safe chat, and the line is not on the list",
         [&](bool on) { settings.setIsSafeChatOn(on); },
         0,
         {"31"},
         1,
         "nice hand"},
        {"safe chat, and the line translates one on the list",
         [&](bool on) { settings.setIsSafeChatOn(on); },
         1,
         {"Gracias10", "31"},
         2,
         "Gracias"},
    };
    for (const auto& each : cases) {
        each.setting(true);
        ChatListPopup::clearChat();
        suggested.clear();
        const size_t before = rig.cards().children().size();
        flatbuffers::FlatBufferBuilder line;
        ChatMessage::create(each.line, ownId + 1, -1, 10)->serializeToFlatBuffer(line);
        rig.receive(MsgType::vadChatMessage, line);
        flatbuffers::FlatBufferBuilder face;
        face.Finish(CreateFBSChatEmoji(face, ownId + 2, 3, 1));
        rig.receive(MsgType::vadChatEmoji, face);
        engine::testing::step(0);
        EXPECT_EQ(ChatListPopup::create()->numberOfCellsInTableView(nullptr), each.history) << each.what;
        EXPECT_EQ(suggested, each.suggestions) << each.what;
        EXPECT_EQ(rig.cards().children().size() - before, each.bubbles) << each.what;
        rig.advance(6);
        each.setting(false);
    }
}

// Lines that the network has held back arrive together. Their bubbles would pile up.
TEST(GameManager, HeldBackChatLinesOnlyAppearInTheHistory) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    rig.receive(MsgType::vadPing);
    const auto say = [&] {
        const size_t before = rig.cards().children().size();
        flatbuffers::FlatBufferBuilder line;
        ChatMessage::create("Nice Hand", ownId + 1, -1, -1)->serializeToFlatBuffer(line);
        rig.receive(MsgType::vadChatMessage, line);
        flatbuffers::FlatBufferBuilder face;
        face.Finish(CreateFBSChatEmoji(face, ownId + 1, 3, 1));
        rig.receive(MsgType::vadChatEmoji, face);
        return rig.cards().children().size() - before;
    };
    EXPECT_EQ(say(), 2U);
    rig.advance(6);
    ChatListPopup::clearChat();
    engine::testing::sounds().clear();
    EXPECT_EQ(say(), 0U);
    EXPECT_TRUE(engine::testing::sounds().empty());
    EXPECT_EQ(ChatListPopup::create()->numberOfCellsInTableView(nullptr), 1);
    rig.advance(1);
    EXPECT_EQ(say(), 2U);
}

TEST(GameManager, IgnoresLikesAndRequestsOfReportedPlayers) {
    TableRig rig;
    rig.sitDown(3, TableRig::state(3));
    ReportAbuseData::getInstance().addReportedByMe(502);
    for (const int64_t sender : {ownId + 1, ownId + 2}) {
        const size_t before = rig.cards().children().size();
        flatbuffers::FlatBufferBuilder like;
        like.Finish(CreateFBSLikeGameMessage(like, sender, like.CreateVector(std::vector{ownId})));
        rig.receive(MsgType::vadLikeGame, like);
        flatbuffers::FlatBufferBuilder request;
        request.Finish(CreateFBSFriendRequest(request, sender, ownId));
        rig.receive(MsgType::vadFriendRequest, request);
        engine::testing::step(0);
        EXPECT_EQ(rig.cards().children().size() > before, sender != ownId + 1);
        EXPECT_EQ(rig.shows("notif_icon"), sender != ownId + 1);
    }
}

TEST(GameManager, HUDGetsOnlyMessagesForThePlayer) {
    TableRig rig;
    rig.sitDown(3, TableRig::state(3));
    const auto rank = [&](int64_t sid) {
        flatbuffers::FlatBufferBuilder builder;
        builder.Finish(CreateFBSRoomRank(builder, 501, sid, 2, 4000, 7));
        rig.receive(MsgType::vadRoomRank, builder);
    };
    rank(ownId + 1);
    rank(ownId);
    rig.receive(MsgType::vadBankruptcyNotice);
    const auto ask = [&](int64_t to) {
        flatbuffers::FlatBufferBuilder builder;
        builder.Finish(CreateFBSFriendRequest(builder, ownId + 1, to));
        rig.receive(MsgType::vadFriendRequest, builder);
    };
    ask(ownId + 2);
    ask(ownId);
    engine::testing::step(0);
    const auto& hud = *static_cast<SampleHUDLayer*>(rig.scenes().getGameHUDLayer());
    EXPECT_TRUE(hud.rankings.empty()) << "the result is still being shown";
    rig.see(TableRig::state(3));
    EXPECT_TRUE(hud.rankings.empty()) << "a repeated result doesn't end it";
    rig.see(TableRig::state(3, PokerPhase::betweenHands));
    EXPECT_EQ(hud.rankings, (std::vector<std::pair<int, int64_t>>{{2, 4000}}));
    EXPECT_EQ(hud.bankruptcies, 1);
    EXPECT_EQ(engine::testing::vibrations().size(), 1U) << "only one friend request is for the player";
    EXPECT_TRUE(rig.shows("notif_icon"));

    rig.receive(MsgType::vadDisconnected);
    engine::testing::step(0);
    EXPECT_EQ(rig.scenes().getCurrentScene(), SceneEnum::IN_GAME)
        << "after a tournament, the table must still show the place";
    EXPECT_EQ(rig.popups(), 0);
}
