/*
 * Plays a tournament with two players on a real server and follows their places into the ranking.
 * The server submits its results through ServerHttpExecutor, where a receiver passes them to
 * Tournaments::keep, and scoreOf reads them back from the same records. One player leaves early
 * and the other stays to the end, so the test sees both a place that becomes final during the game
 * and one at its end.
 */
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/rooms/SitNGoGameServer.h"
#include "Classes/server/RoomManager.h"
#include "Classes/server/ServerHttpExecutor.h"
#include "Classes/server/ZvHttpRequest.h"
#include "app_core/account/EScoreDurationType.h"
#include "backend/Content.h"
#include "backend/Players.h"
#include "backend/Tournaments.h"
#include "cmake/Places.h"
#include "tests/rooms/CallingPlayer.h"

#include <gtest/gtest.h>

// Players get the announced points as soon as their place is final, even if others are still playing.
TEST(TournamentResults, CountInTheRanking) {
    using namespace backend;
    RoomRig rig("poker", "game_id=SITNGO\ngame_server_port=0\nserver_log_level=0\nmain_loop_fps=2000\n"
                         "stats_enabled_on_game_end=true\nhttpsend_stats_enabled_on_game_end=true\n"
                         "min_seconds_after_room_spawn_for_logging_game_end_stats=-1\n");
    // Results are saved and read with the same fixed time, so both fall on the same day, whenever
    // the test runs.
    constexpr int64_t now = 1'796'515'200;
    Records records("");
    ServerHttpExecutor::getInstance().receive("/stats/roomStats/submitongameover", [&](const ZvHttpRequest& request) {
        Tournaments::keep(records, request.params.at("roomStats"), now);
    });
    const Content content(inSource("/backend/content"), [] { return ""; });
    const Players players(records, content);
    const auto scoreOf = [&](int64_t player) {
        const auto today = ScorePeriod::at(EScoreDurationType::DAILY, now);
        return Tournaments::scoreOf(players, player, EGameId::SITNGO, 100'000, today, now);
    };
    {
        const auto tournaments = std::make_shared<SitNGoConfigManager>();
        tournaments->parseJsonData(EGameId::SITNGO, RoomRig::readFile("sitngo_config_local.json"));
        SitNGoGameServer server(rig.config, tournaments);
        // The settings ask for port 0, which lets the system pick a free port. Players need the
        // one returned here.
        const int port = server.startServer();
        ASSERT_NE(port, 0);
        {
            // Two players with the user ids 1 and 2. The second leaves during the tournament.
            CallingPlayer stays(port, EGameId::SITNGO, 100'000);
            auto leaves = std::make_unique<CallingPlayer>(port, EGameId::SITNGO, 100'000);
            ASSERT_TRUE(playUntil(rig, {&stays, leaves.get()}, 50, [&] {
                const auto state = leaves->lastState();
                return state && state->phase == PokerPhase::betting;
            }));
            // Destroying the player ends the connection. The place of user 2 is then final, while
            // user 1 is still in the tournament.
            leaves = nullptr;
            ASSERT_TRUE(playUntil(rig, {&stays}, 50, [&] { return scoreOf(2).matches == 1; }));
            EXPECT_EQ(stays.toldPlace().rank, 0) << "no place must be reported while the player still plays";
            ASSERT_TRUE(playUntil(rig, {&stays}, 50, [&] { return stays.toldPlace().rank != 0; }));
            EXPECT_EQ(scoreOf(1).matches, 1) << "the score must be saved before players see their place";
            EXPECT_EQ(scoreOf(1).points, stays.toldPlace().points);
        }
        // Waits without players until the server has closed its rooms, so that a result submitted
        // again at the end would be counted below. The type must be given, as an empty list
        // doesn't reveal it.
        ASSERT_TRUE(playUntil<CallingPlayer>(rig, {}, 50, [&] {
            // The server's thread changes the rooms too.
            std::lock_guard lock(server.getLock());
            return server.getRoomManager()->getRooms().empty();
        }));
        EXPECT_EQ(scoreOf(1).matches + scoreOf(2).matches, 2) << "each player's place must count once";
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
    // The receiver refers to local variables, so it must be gone before they are. It is removed
    // after the wait for the threads, which may still submit something until then.
    ServerHttpExecutor::getInstance().receive("/stats/roomStats/submitongameover", nullptr);
}
