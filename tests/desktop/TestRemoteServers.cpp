#include "desktop/RemoteServers.h"

#include "Classes/server/BotDetails.h"
#include "Classes/shell/LocalServerManager.h"
#include "desktop/Ports.h"
#include "tests/rooms/TablePlayer.h"

namespace {

// Somebody who only wants to see a table. It shows to those who have a seat there.
struct Onlooker {
    struct State {};
    static std::shared_ptr<State> read(const uint8_t*) { return std::make_shared<State>(); }
    void look(const State&, int64_t) {}
};

bool seesATable(RoomRig& rig, int port, EGameId game, int64_t money) {
    const TablePlayer<Onlooker> player(port, game, money);
    for (int i = 0; i < 5000 && !player.lastState(); ++i) {
        rig.advance(10);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return player.lastState() != nullptr;
}

} // namespace

// Where the packaged settings send a player who wants an online table, somebody must wait for him.
TEST(RemoteServers, SeatAPlayerInEachGame) {
    RoomRig rig;
    desktop::takeOwnPorts();
    AppConfig::Ins().load();
    BotDetails::getIns().addGuestBots(1, 20, false, false, "Guest");
    LocalServerManager::getInstance().checkAndInitServers();
    {
        const desktop::RemoteServers servers;
        const AppConfig& config = AppConfig::Ins();
        const std::tuple<EGameId, int, int64_t> tables[] = {
            {EGameId::POKER, config.remote_poker_server_port, 50'000},
            {EGameId::SITNGO, config.remote_sitngo_server_port, 100'000},
            {EGameId::BLACKJACK, config.remote_blackjack_server_port, 50'000},
            {EGameId::TEENPATTI, config.remote_teenpatti_server_port, 150'000},
            {EGameId::TEENPATTI, config.remote_variations_server_port, 150'000},
            {EGameId::CHAADAR, config.remote_chaadar_server_port, 10'000},
        };
        for (const auto& [game, port, money] : tables)
            EXPECT_TRUE(seesATable(rig, port, game, money)) << EGameId_toString(game);
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
}
