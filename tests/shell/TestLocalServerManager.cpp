#include "Classes/shell/LocalServerManager.h"

#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/GameThreads.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/shell/HostedServer.h"
#include "app_core/UserCurrencyManager.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

class LocalServers : public testing::Test {
protected:
    LocalServers() { game.launch(); }
    ~LocalServers() override {
        manager().stopServers();
        EXPECT_TRUE(GameThreads::waitForAll(5));
    }
    static LocalServerManager& manager() { return LocalServerManager::getInstance(); }
    static HostedServer* serverOf(EGameId wanted) {
        for (const auto& hosted : manager().getServers())
            if (hosted->config().game_id == wanted)
                return hosted.get();
        return nullptr;
    }

    GameRig game;
};

class ServersOfEdition : public LocalServers, public testing::WithParamInterface<std::pair<int, bool>> {};

} // namespace

TEST_P(ServersOfEdition, HavePokerWhereItIsPlayed) {
    const auto& [edition, hasPoker] = GetParam();
    AppConfig::Ins().app_id = edition;
    manager().checkAndInitServers();
    EXPECT_EQ(serverOf(EGameId::POKER) != nullptr, hasPoker);
    EXPECT_FALSE(SitNGoConfigManager::getInstance()->getAllConfigs(EGameId::SITNGO).empty());
}

INSTANTIATE_TEST_SUITE_P(, ServersOfEdition,
                         testing::Values(std::pair{6, true}, std::pair{7, false}, std::pair{8, true},
                                         std::pair{9, false}, std::pair{5, false}));

TEST_F(LocalServers, StartOnceAndKnowTheBalances) {
    manager().startServers();
    manager().startServers();
    HostedServer* poker = serverOf(EGameId::POKER);
    ASSERT_TRUE(poker);
    EXPECT_EQ(poker->server().getPort(), AppConfig::Ins().local_poker_server_port);

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.setUserBalance(ECurrency::COIN, 12'345, ECurrencySource::UNKOWN);
    wallet.setUserBalance(ECurrency::XP, 67, ECurrencySource::UNKOWN);
    EXPECT_TRUE(poker->config().localBalancesKnown);
    EXPECT_EQ(poker->config().localUserChips, 12'345);
    EXPECT_EQ(poker->config().localUserXp, 67);

    manager().stopServers();
    EXPECT_FALSE(poker->server().isRunning());
    manager().startServers();
    EXPECT_TRUE(poker->server().isRunning());
}
