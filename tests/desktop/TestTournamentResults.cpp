#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/rooms/SitNGoGameServer.h"
#include "Classes/server/ServerHttpExecutor.h"
#include "Classes/server/ZvHttpRequest.h"
#include "app_core/account/EScoreDurationType.h"
#include "backend/Content.h"
#include "backend/Players.h"
#include "backend/Tournaments.h"
#include "cmake/Places.h"
#include "tests/rooms/CallingPlayer.h"

#include <gtest/gtest.h>

#include <array>

// What the server of online tables tells when a tournament is over brings each player the points that he was promised.
TEST(TournamentResults, CountInTheRanking) {
    using namespace backend;
    RoomRig rig("poker", "game_id=SITNGO\ngame_server_port=0\nserver_log_level=0\nmain_loop_fps=2000\n"
                         "stats_enabled_on_game_end=true\nhttpsend_stats_enabled_on_game_end=true\n"
                         "min_seconds_after_room_spawn_for_logging_game_end_stats=-1\n");
    constexpr int64_t now = 1'796'515'200;
    Records records("");
    std::atomic<int> reports = 0;
    ServerHttpExecutor::getInstance().receive("/stats/roomStats/submitongameover", [&](const ZvHttpRequest& request) {
        Tournaments::keep(records, request.params.at("roomStats"), now);
        ++reports;
    });
    {
        const auto tournaments = std::make_shared<SitNGoConfigManager>();
        tournaments->parseJsonData(EGameId::SITNGO, RoomRig::readFile("sitngo_config_local.json"));
        SitNGoGameServer server(rig.config, tournaments);
        const int port = server.startServer();
        ASSERT_NE(port, 0);
        // Their user ids are 1 and 2.
        std::array<CallingPlayer::Place, 2> places;
        {
            CallingPlayer one(port, EGameId::SITNGO, 100'000);
            CallingPlayer two(port, EGameId::SITNGO, 100'000);
            ASSERT_TRUE(playUntil(rig, {&one, &two}, 50,
                                  [&] { return one.toldPlace().rank != 0 && two.toldPlace().rank != 0; }));
            places = {one.toldPlace(), two.toldPlace()};
        }
        // The table closes when the last of them has left it.
        ASSERT_TRUE(playUntil<CallingPlayer>(rig, {}, 50, [&] { return reports > 0; }));

        const Content content(inSource("/backend/content"), [] { return ""; });
        const Players players(records, content);
        const auto today = Tournaments::periodOf(EScoreDurationType::DAILY, 0, now);
        int64_t player = 0;
        for (const CallingPlayer::Place& place : places) {
            const auto score = Tournaments::scoreOf(players, ++player, EGameId::SITNGO, 100'000, today, now);
            EXPECT_EQ(score.matches, 1);
            EXPECT_EQ(score.points, place.points);
        }
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
    ServerHttpExecutor::getInstance().receive("/stats/roomStats/submitongameover", nullptr);
}
