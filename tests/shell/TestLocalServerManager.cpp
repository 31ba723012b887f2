/*
 * Checks which game servers run inside the app for each edition, that they can be stopped and
 * started again, and how they choose their ports. LocalServerManager is a single shared instance
 * that outlives a test, so the fixture stops its servers at the end and waits for their threads.
 * The tests set AppConfig before they create or start servers, because the edition decides which
 * ones exist.
 */
#include "Classes/shell/LocalServerManager.h"

#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/GameThreads.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/Socket.h"
#include "Classes/shell/HostedServer.h"
#include "app_core/settings/Editions.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

class LocalServers : public testing::Test {
protected:
    LocalServers() { game.launch(); }
    // This body runs before the member game is destroyed, so the servers and their threads end
    // while the rig still exists.
    ~LocalServers() override {
        manager().stopServers();
        EXPECT_TRUE(GameThreads::waitForAll(5));
    }
    static LocalServerManager& manager() { return LocalServerManager::getInstance(); }
    // The manager keeps ownership of the result. It is null if the edition has no server for the
    // game.
    static HostedServer* serverOf(EGameId wanted) {
        for (const auto& hosted : manager().getServers())
            if (hosted->config().game_id == wanted)
                return hosted.get();
        return nullptr;
    }

    GameRig game;
};

struct Edition {
    int appId;
    const char* env;
    std::vector<EGameId> games;

    friend void PrintTo(const Edition& edition, std::ostream* out) { *out << edition.appId; }
};
class ServersOfEdition : public LocalServers, public testing::WithParamInterface<Edition> {};

} // namespace

TEST_P(ServersOfEdition, ExistForItsOfflineGames) {
    AppConfig::Ins().app_id = GetParam().appId;
    AppConfig::Ins().env = GetParam().env;
    manager().checkAndInitServers();
    std::vector<EGameId> games;
    for (const auto& hosted : manager().getServers())
        games.push_back(hosted->config().game_id);
    // The order of the servers counts too, since whole vectors are compared.
    EXPECT_EQ(games, GetParam().games);
    // The table configurations must be there for every edition, even for 5, which has no server at
    // all.
    EXPECT_FALSE(SitNGoConfigManager::getInstance()->getAllConfigs(EGameId::SITNGO).empty());
    EXPECT_FALSE(SitNGoConfigManager::getInstance()->getAllConfigs(EGameId::CHAADAR).empty());
}

using enum EGameId;
INSTANTIATE_TEST_SUITE_P(, ServersOfEdition,
                         testing::Values(Edition{6, "local", {BLACKJACK, POKER, CHAADAR}},
                                         Edition{7, "prod", {BLACKJACK}}, Edition{8, "prod", {BLACKJACK, POKER}},
                                         Edition{9, "prod", {BLACKJACK, TEENPATTI}}, Edition{5, "prod", {}}));

TEST_F(LocalServers, StartOnceAndKnowThePlayersBalances) {
    manager().startServers();
    manager().startServers();
    HostedServer* poker = serverOf(EGameId::POKER);
    ASSERT_TRUE(poker);
    EXPECT_EQ(poker->server().getPort(), AppConfig::Ins().local_poker_server_port);

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // The balances are set while the server is already running, so they have to reach its
    // configuration as the wallet changes and not just at the start.
    wallet.setUserBalance(ECurrency::COIN, 12'345, ECurrencySource::UNKOWN);
    wallet.setUserBalance(ECurrency::XP, 67, ECurrencySource::UNKOWN);
    EXPECT_TRUE(poker->config().localBalancesKnown);
    EXPECT_EQ(poker->config().localUserChips, 12'345);
    EXPECT_EQ(poker->config().localUserXp, 67);

    manager().stopServers();
    // The pointer is used again after the stop: stopping ends the server's work but keeps the
    // object, and the next start reuses it.
    EXPECT_FALSE(poker->server().isRunning());
    manager().startServers();
    EXPECT_TRUE(poker->server().isRunning());
}

// Two copies of the game may run on the same machine.
TEST_F(LocalServers, UseAnotherPortIfTheUsualOneIsTaken) {
    AppConfig& config = AppConfig::Ins();
    config.app_id = Editions::teenPatti;
    // Read before the start, because the manager writes the port it really uses back into this
    // field.
    const int usual = config.local_teenpatti_server_port;
    const auto other = std::make_shared<Socket>();
    other->Create();
    other->setServerSocketOptions();
    // The socket must be listening before the servers start, and it holds the port until the end
    // of the test.
    ASSERT_TRUE(other->Bind(usual, true) && other->Listen());
    manager().startServers();
    const int port = serverOf(EGameId::TEENPATTI)->server().getPort();
    EXPECT_NE(port, usual);
    EXPECT_EQ(config.local_teenpatti_server_port, port);
    // Variations are played on the same server as Teen Patti, so both settings must move to the
    // new port.
    EXPECT_EQ(config.local_variations_server_port, port);
    const auto player = std::make_shared<Socket>();
    player->Create();
    EXPECT_TRUE(player->Connect("127.0.0.1", port));
}
