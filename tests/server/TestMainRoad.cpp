/*
 * Takes a player along the ordinary path over a network connection: they join with 50000 chips,
 * get into a hand and bet 300, which leaves 49700.
 */
#include "tests/server/ServerRig.h"

using MainRoad = ServerTest;

TEST_F(MainRoad, ClientJoinsAndBetsOverTcp) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    TestServer server(config);
    const int port = server.startServer();
    ASSERT_NE(port, 0);

    TestPlayer player(port, 7);
    ASSERT_TRUE(player.join());
    EXPECT_GT(player.sid(), 1000);
    EXPECT_EQ(player.balance(), 50000);
    ASSERT_TRUE(playUntil([&] { return player.playing(); }));
    player.bet(300);
    EXPECT_TRUE(playUntil([&] { return player.balance() == 49700; }));
}
