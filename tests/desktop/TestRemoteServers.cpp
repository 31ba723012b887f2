#include "desktop/RemoteServers.h"

#include "Classes/server/BotDetails.h"
#include "Classes/shell/LocalServerManager.h"
#include "tests/server/ServerRig.h"

// Where the packaged settings send a player who wants an online table, somebody must wait for him.
TEST(RemoteServers, SeatAPlayerInEachGameThatIsBuilt) {
    engine::testing::startTest();
    AppConfig::Ins().load();
    BotDetails::getIns().addGuestBots(1, 20, false, false, "Guest");
    LocalServerManager::getInstance().checkAndInitServers();
    {
        const desktop::RemoteServers servers;
        const AppConfig& config = AppConfig::Ins();
        const std::tuple<const char*, int, int64_t> tables[] = {
            {"poker", config.remote_poker_server_port, 50'000},
            {"Sit-and-Go", config.remote_sitngo_server_port, 100'000},
        };
        for (const auto& [game, port, money] : tables) {
            TestPlayer player(port, 7);
            player.money = money;
            EXPECT_TRUE(player.join()) << game;
        }
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
}
