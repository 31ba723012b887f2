#include "Classes/rooms/PokerGameServer.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/ServerClientInfoManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/table_games/RealTable.h"
#include "tests/table_games/poker/PokerRig.h"

#include <random>

namespace {

// A player acts at random, on a real server. The wallet must always match the player's chips at the table, and the
// chips outside of the table must change only by buy-ins.
TEST(PokerMoney, WalletAlwaysMatchesTheTable) {
    constexpr int64_t buyIn = 10'000;
    TableRig rig;
    TableRig::use<PokerCardLayer, PokerHUDLayer, Stuttering<PokerGameManager>>(EGameId::POKER);
    AppSettings::getInstance().setIsAutoBuyInOn(true);
    const RealTable<PokerGameServer> table(EGameId::POKER, EGameVariation::NONE, "poker", 100 * buyIn, buyIn);
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();

    int hands = 0;
    int buyIns = 0;
    int32_t phase = 0;
    bool wasSeated = true;
    int64_t outside = wallet.getOutsideGameCurrency(ECurrency::COIN);
    const ScopedConnection shown =
        SignalManager::onGameStateUpdate.connect([&](const auto& state, const auto&, int64_t me, bool isFromServer) {
            const auto own = state->getHandById(me);
            if (isFromServer && own) {
                wasSeated = true;
                EXPECT_EQ(wallet.getInGameCurrency(ECurrency::COIN), own->balance) << "hand " << hands;
            }
            if (std::exchange(phase, state->phase) != PokerPhase::result && phase == PokerPhase::result)
                ++hands;
        });

    std::mt19937 dice(3);
    PlayTime time(80);
    while ((hands < 50 || buyIns < 3) && time.isLeft(hands)) {
        engine::testing::step(0.1);
        std::this_thread::sleep_for(std::chrono::microseconds(300));
        if (const int64_t now = wallet.getOutsideGameCurrency(ECurrency::COIN); now != outside) {
            ++buyIns;
            EXPECT_EQ(now, outside - buyIn) << "hand " << hands;
            EXPECT_TRUE(wasSeated) << "two buy-ins for one bankruptcy";
            outside = now;
            wasSeated = false;
        }

        // It's the player's turn. If they have many chips, they only pay for the flop and then fold, so that they lose
        // them again.
        if (!rig.shows("fold"))
            continue;
        const bool isRich = wallet.getInGameCurrency(ECurrency::COIN) > 3 * buyIn;
        const uint32_t mood = dice() % 10;
        if (isRich ? rig.shows("check") : mood == 0) {
            rig.tap("fold");
        } else if (mood < 5 && rig.shows("raise")) {
            rig.tap("raise");
            if (!isRich && mood < 4 && rig.shows("raise_all_in"))
                rig.tap("raise_all_in");
            if (rig.shows("confirm"))
                rig.tap("confirm");
        } else {
            for (const char* button : {"check", "call", "allin"})
                if (rig.shows(button)) {
                    rig.tap(button);
                    break;
                }
        }
    }
    EXPECT_TRUE(hands < 200 || buyIns >= 3) << buyIns;
    TableRig::scenes().changeScene(SceneEnum::MAIN_MENU);
    engine::testing::step();
}

// The player keeps their seat even if the connection breaks again before they have received anything.
TEST(PokerMoney, RepeatedConnectionLossesKeepTheSeat) {
    TableRig rig;
    TableRig::use<PokerCardLayer, PokerHUDLayer, PokerGameManager>(EGameId::POKER);
    RealTable<PokerGameServer> table(EGameId::POKER, EGameVariation::NONE, "poker", 100'000, 10'000);
    // The server responds to players before it seats them, so wait for the table's first state.
    ASSERT_TRUE(TableRig::waitFor([] { return TableRig::table()->currentGameState != nullptr; }));
    const int64_t sid = TableRig::table()->getClientInfo()->sid;
    const auto closeAllSockets = [&] {
        std::lock_guard lock(table.server.getLock());
        bool wasAnyOpen = false;
        for (const auto& [id, client] : table.server.getClientTable()->getClients()) {
            wasAnyOpen = wasAnyOpen || client->socket->isConnected;
            client->socket->markToClose(false);
        }
        return wasAnyOpen;
    };
    for (int breaks = 0; breaks < 2; ++breaks)
        ASSERT_TRUE(TableRig::waitFor(closeAllSockets));
    const auto isBack = [&] {
        const auto player = TableRig::table();
        std::lock_guard lock(table.server.getLock());
        const auto record = table.server.getClientTable()->getClientOfId(sid);
        return !player || (player->canSend() && record && record->socket->isConnected);
    };
    EXPECT_TRUE(TableRig::waitFor(isBack));
    ASSERT_TRUE(TableRig::table()) << "the player was removed from the table";
    EXPECT_EQ(TableRig::table()->getClientInfo()->sid, sid);
}

} // namespace
