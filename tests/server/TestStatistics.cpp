/*
 * Checks the figures the server keeps and reports about rounds, finished games and connections.
 * Some tests feed bets and balances straight into the statistics objects, so the expected numbers
 * can be worked out from values set in the test. Others look at what comes out at the far end:
 * requests caught by a callback on ServerHttpExecutor, the server log, or the files that
 * KafkaLogger writes. These helpers are reached through getInstance() and shared between tests, so
 * a callback that refers to local variables is taken back before its test ends.
 */
#include "Classes/server/KafkaLogger.h"
#include "Classes/server/RoundStats.h"
#include "Classes/server/ServerHttpExecutor.h"
#include "Classes/server/UserConnectionStatusUpdater.h"
#include "Classes/server/UserRoundStats.h"
#include "Classes/server/UsersRoomStats.h"
#include "Classes/server/ZvHttpRequest.h"
#include "engine/files/Files.h"
#include "tests/server/ServerRig.h"

#include <spdlog/spdlog.h>

using Statistics = ServerTest;

namespace {

using ActionType = VadBetActionClass::ActionType;

// Statistics are looked up by sid, while the reports name the player by userId, so tests read the
// sid from the returned client. Tests that need a connection set the socket afterwards.
std::shared_ptr<ClientInfo> makePlayer(int64_t money, int64_t userId) {
    const auto client = ClientInfo::createNew(nullptr);
    client->money = money;
    client->userId = userId;
    return client;
}

} // namespace

// One round with a player, a bot, and a bot that leaves in the middle.
TEST_F(Statistics, RoundIsReportedExactly) {
    const ServerConfig config(ServerConfig::ESource::TEXT,
                              testConfig("stats_enabled_on_round_end=true\nserver_log_level=2\n"
                                         "httpsend_stats_enabled_on_round_end=true\n"));
    std::vector<std::string> received;
    ServerHttpExecutor::getInstance().receive("/stats/roundStats/submit", [&](const ZvHttpRequest& report) {
        received.push_back(report.params.at("roundStats"));
    });
    // The report is expected in the log as well as in the request, so the log level matters for
    // the checks below.
    ServerLog::setLogLevel(2);
    BotDetails::getIns().addGuestBots(66100, 2, false, false, "Guest");
    TestRoom room(1, true, 1000, 100000, config, EGameVariation::NONE);
    const auto player = makePlayer(5000, 4242);
    player->fbId = "fb";
    room.addPlayer(player);
    room.addBot(66100, "");
    room.addBot(66101, "");
    // Both bots get the same values and so belong to the same level, which is L3 in the expected
    // strings. The bot that leaves must still not be counted there.
    for (const auto& bot : room.bots) {
        bot->aggression = 55;
        bot->iq = 75;
    }
    room.startGame();
    const auto state = room.gameState;
    const auto hand = state->getHandById(player->sid);
    hand->addCard(3, 0);
    hand->addCard(41, 0);
    RoomStats& stats = *room.roomStats;
    stats.onGameStarted(room, state);

    stats.onBetActionFromUser(room, state, player->sid, 0, 200, ActionType::CALL);
    // No game loop runs here, so the test moves the chips itself: 5000 - 200 leaves 4800, which
    // gives the human net delta of -200.
    hand->balance -= 200;
    hand->totalBet = 200;
    stats.onBetActionFromUser(room, state, 66101, 0, 300, ActionType::RAISE);
    // The bot leaves before the round is over, so its bet of 300 can't be taken from a hand at the
    // end. It has to show up in the totals for removed bots instead.
    room.doCleanUpAndRemoveHand(66101);
    hand->betStates[0] = ActionType::FOLD;
    // The win is entered both in the score hand and in the bot's own hand. The 500 chips are
    // expected as money won and as the bots' net delta.
    const auto score = state->addScoreHand(66100);
    score->balance = 500;
    state->getHandById(66100)->balance += 500;
    stats.onRoundOver();
    stats.onMoneyDistributionComplete(room, state);
    // The callback writes to a local vector, so it must not stay registered after this test.
    ServerHttpExecutor::getInstance().receive("/stats/roundStats/submit", nullptr);

    // Stop here if there is no report, because received[0] would be out of range. Two reports for
    // one round would be wrong too.
    ASSERT_EQ(received.size(), 1U);
    EXPECT_TRUE(engine::testing::logged(received[0]));
    // The sid is only known at run time, so it's inserted into the text. The list holds just the
    // human player: neither the winning bot nor the removed one appears in it.
    EXPECT_TRUE(engine::testing::logged(
        R"({"gameId":"POKER","roomType":"PKR_NORMAL","minBuyIn":1000,"maxBuyIn":100000,"maxPlayers":7,"numTableCards":0,)"
        R"("userRoundStats":[{"sid":)" +
        std::to_string(player->sid) +
        R"(,"userId":4242,"score":0,"fbId":"fb","scoreId":"NONE","totalBetInRound":200,"winningInRound":0,)"
        R"("finalbetAction":"FOLD","cardIds":[3,41],"allInType":"NONE"}]})"));
    EXPECT_EQ(stats.lastRoundHumanNetDelta, -200);
    EXPECT_EQ(stats.lastRoundBotNetDelta, 500);
    EXPECT_EQ(stats.getLastRoundBotNetDeltaByLevelString(), R"({"L0":0,"L1":0,"L2":0,"L3":500,"L4":0})");
    EXPECT_EQ(stats.getLastRoundBotHandsByLevelString(), R"({"L0":0,"L1":0,"L2":0,"L3":1,"L4":0})");
    // The 300 chips of the removed bot are kept apart. They don't reduce the net delta of 500
    // above.
    EXPECT_EQ(stats.totalRemovedBotContribution, 300);
    EXPECT_EQ(stats.totalRemovedBotHands, 1);
    EXPECT_EQ(stats.totalMoneyWon, 500);
    EXPECT_EQ(stats.getUsersRoomStats(player->sid)->roundsPlayed, 1);
    EXPECT_EQ(stats.getUsersRoomStats(66100)->wins, 1);
}

TEST_F(Statistics, DetectEachKindOfAllIn) {
    const ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    // The amounts lie on both sides of each limit. A raise to 500 takes all the opponent has,
    // while 499 leaves them one chip. Going all in with 300 only matches the bet, but 301 goes
    // beyond it. A call is not classified, even with all 2000 chips.
    const struct {
        ActionType action;
        int64_t amount;
        EAllInType expected;
    } cases[] = {
        // The player has 2000 chips, their opponent 500, and the bet to call is 300.
        {ActionType::RAISE, 2000, EAllInType::VoluntaryAllIn},
        {ActionType::RAISE, 500, EAllInType::MadeAllOthersAllIn},
        {ActionType::RAISE, 499, EAllInType::NONE},
        {ActionType::ALLIN, 300, EAllInType::ForcedByOthers},
        {ActionType::ALLIN, 301, EAllInType::VoluntaryAllIn},
        {ActionType::CALL, 2000, EAllInType::NONE},
    };
    for (const auto& each : cases) {
        // A new room for each case keeps the bet of one case from affecting the next.
        TestRoom room(1, true, 1000, 100000, config, EGameVariation::NONE);
        const auto player = makePlayer(2000, 1);
        room.addPlayer(player);
        room.addPlayer(makePlayer(500, 2));
        room.startGame();
        room.gameState->currentBet = 300;
        RoundStats stats;
        // The players must be seated and the bet set before this, so that the statistics know the
        // player's sid when the bet arrives.
        stats.initializeForNonRanking(room, *room.gameState);
        stats.onBetActionFromUser(room, *room.gameState, player->sid, 0, each.amount, each.action);
        EXPECT_EQ(stats.getUserStatsForSID(player->sid)->allInType, each.expected) << each.amount;
    }
}

TEST_F(Statistics, BlackjackWinsOfAllCardSetsAreAdded) {
    VADHandClass score;
    score.setNumberOfCardSets(3);
    score.betStates = {ActionType(11), ActionType(10), ActionType(14)};
    score.betAmounts = {200, 300, 50};
    score.balance = 10;
    UsersRoomStats stats(5, 6, false, 7);
    stats.onMoneyWon(score, VADHandClass());
    // 200 + 300 = 500, so neither the third set's 50 nor the balance of 10 counts. Several winning
    // sets in one round are a single win, and the biggest win is their sum.
    EXPECT_EQ(std::tuple(stats.moneyWon, stats.wins, stats.biggestWin), std::tuple(500, 1, 500));

    VADHandClass lost;
    lost.statusText = VADHandClass::StatusText::BJ_LOSE;
    stats.onMoneyWon(lost, VADHandClass());
    EXPECT_EQ(std::tuple(stats.moneyWon, stats.wins), std::tuple(500, 1));
}

// The files contain what the settings enable, each text on its own line.
TEST_F(Statistics, FilesContainGameEndsAndConnections) {
    const std::string directory = engine::files::writablePath() + "logs/";
    KafkaLogger::getInstance().setLogDirectory(directory);
    KafkaLogger::getInstance().setFileNameForLogType(EKafkaLogType::GAME_END_STATS, "ends.log");
    const ServerConfig config(
        ServerConfig::ESource::TEXT,
        testConfig("game_id=SITNGO\nstats_enabled_on_game_end=true\nkafka_stats_enabled_on_game_end=true\n"
                   "user_live_status_collection_enabled=true\nkafka_user_live_status_enabled=true\n"
                   "my_public_ip_address=10.0.0.9\nmy_public_port=55\n"));
    BotDetails::getIns().addGuestBots(66100, 1, false, false, "Guest");
    TestRoom room(3, true, 5000, 5000, config, EGameVariation::NONE);
    const auto first = makePlayer(5000, 812);
    room.addPlayer(first);
    room.addPlayer(makePlayer(5000, 907));
    room.addBot(66100, "");
    room.startGame();
    // The rank is entered before the player leaves and must still be reported as 2 afterwards.
    // Player 907 has no entry here and is expected with rank 7. The bot is not listed.
    room.roomStats->rankTable[first->sid] = 2;
    room.removeUserFromRoom(first->sid);

    // Only rooms that are older than 30 seconds count.
    engine::testing::moveClocks(30);
    // This call comes too early and must write nothing. The one a second later must write the
    // line, which is why endsOnce demands exactly one occurrence.
    room.roomStats->onGameOver(room, room.gameState);
    engine::testing::moveClocks(1);
    room.roomStats->onGameOver(room, room.gameState);
    // Nothing looks for this text. The call only has to return, without opening a third file,
    // since the descriptor count below allows for two.
    KafkaLogger::getInstance().logToKafkaFile(EKafkaLogType(4), "nowhere");
    // Loggers may hold text back in a buffer, so without this the files could still lack the
    // lines.
    spdlog::apply_all([](const auto& logger) { logger->flush(); });

    const std::string end = R"({"gameId":"SITNGO","minBuyIn":5000,"maxBuyIn":5000,"userRoomStats":)"
                            R"([{"userId":812,"rank":2},{"userId":907,"rank":7}]})";
    const auto endsOnce = [&] {
        const std::string text = engine::files::readText(directory + "ends.log");
        return text.find(end) != std::string::npos && text.find(end) == text.rfind(end);
    };
    EXPECT_TRUE(waitUntil(endsOnce));
    const auto hasStatus = [&](const char* connected) {
        return engine::files::readText(directory + "2.log")
                   .find(std::string(R"({"userId":812,"roomId":3,"connected":)") + connected +
                         R"(,"roomMinBuyIn":5000,"roomMaxBuyIn":5000,"tcpServerIP":"10.0.0.9","tcpServerPort":55,)"
                         R"("gameId":"SITNGO","gameVariation":"NONE"})") != std::string::npos;
    };
    // Both lines must exist before the periodic checks start, so they come from the player's
    // joining and leaving.
    EXPECT_TRUE(waitUntil([&] { return hasStatus("true") && hasStatus("false"); }));

    // Each player is reported once per interval.
    ServerClientInfoManager clients;
    RoomManager rooms;
    // Flushes and waits a moment before counting, because a line that reaches the file late would
    // be missed.
    const auto lines = [&] {
        spdlog::apply_all([](const auto& logger) { logger->flush(); });
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        const std::string text = engine::files::readText(directory + "2.log");
        return std::count(text.begin(), text.end(), '\n');
    };
    clients.addNewClient(first);
    const auto before = lines();
    // The clock moves add up, so the checks run at 0, 60 and 61 seconds. Only two of these three
    // may add a line for the single client.
    for (const double seconds : {0.0, 60.0, 1.0}) {
        engine::testing::moveClocks(seconds);
        UserConnectionStatusUpdater::getInstance().periodicCheck(clients.getClients(), rooms, config);
    }
    EXPECT_EQ(lines(), before + 2);
    // The two log files stay open, so there are two more descriptors at the end of the test.
    descriptorsAtStart += 2;
}

// The server keeps the seats of players who have lost their connection, but they may already play elsewhere.
TEST_F(Statistics, PeriodicReportsOmitPlayersWithoutConnection) {
    const ServerConfig config(ServerConfig::ESource::TEXT, testConfig("httpsend_user_live_status_enabled=true\n"));
    RoomManager rooms;
    rooms.addNewRoom(std::make_shared<TestRoom>(3, true, 5000, 5000, config, EGameVariation::NONE));
    ServerClientInfoManager clients;
    // Both clients have a socket and the same room, so the isConnected flag is the only difference
    // that can decide who is reported.
    for (const auto& [userId, isConnected] : {std::pair(812, true), {907, false}}) {
        const auto client = makePlayer(5000, userId);
        client->socket = std::make_shared<EncryptedSocket>();
        client->socket->isConnected = isConnected;
        client->roomId = 3;
        clients.addNewClient(client);
    }
    const std::string path = "/tcpserverinfo/userconnectionstatus/submitperiodic";
    rapidjson::Document report;
    ServerHttpExecutor::getInstance().receive(
        path, [&](const ZvHttpRequest& request) { report.Parse(request.params.at("userConnectionStatus")); });
    UserConnectionStatusUpdater::getInstance().updateConnectionStatusForAllUsers(clients.getClients(), rooms, config);
    ServerHttpExecutor::getInstance().receive(path, nullptr);

    // If no request arrived, the document is still null and this stops the test before report[0]
    // is used.
    ASSERT_TRUE(report.IsArray());
    ASSERT_EQ(report.Size(), 1U);
    EXPECT_EQ(report[0]["userId"].GetInt64(), 812);
}
