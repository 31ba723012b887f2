/*
 * Plays at an online table in the whole app, leaves it, and checks that the wallet changed by
 * exactly what was won or lost there. playInApp drives the app with a script of steps, then hands
 * over to a callback for the checks. The test calls it twice on the same writable folder: the
 * first run writes its final chips to a file, and the second must show that amount again.
 */
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/GameThreads.h"
#include "Classes/shell/GameApp.h"
#include "Classes/shell/LocalServerManager.h"
#include "Classes/shell/SceneManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "backend/LocalBackend.h"
#include "cmake/Places.h"
#include "desktop/JavaSide.h"
#include "desktop/Ports.h"
#include "desktop/RemoteServers.h"
#include "desktop/Walk.h"
#include "engine/files/Files.h"
#include "tests/EarlierRun.h"

#include <unistd.h>

namespace {

// The steps have to end in the lobby, because the wallet is compared only after the chips have
// come back from the table.
constexpr const char* playAnOnlineHand = R"(
    tap as_guest
    wait for coin_label
    clear
    tap POKER_ONLINE
    wait for ok
    wait 1
    tap ok
    tap check call until history_button 300
    wait 2
    tap settings_button
    tap exit_to_lobby
    tap left_button
    wait for coin_label
    wait 4
)";

// Runs the real app with all its servers at full speed, and performs the steps by touch.
void playInApp(const std::string& steps, const std::function<void(const backend::LocalBackend&)>& afterwards) {
    const std::string walkFile = engine::files::writablePath() + "steps.walk";
    ASSERT_TRUE(engine::files::writeText(walkFile, steps));
    backend::LocalBackend backend(inSource("/backend/content"), engine::files::writablePath() + "backend.db");
    backend.recordCalls();
    ASSERT_TRUE(backend.start(desktop::portInPlaceOf(18080)));
    desktop::answerForJava();
    desktop::setBackendRunning(true);
    {
        // Declared before the app and the walk, so the tables are destroyed after both.
        const desktop::RemoteServers onlineTables;
        engine::setFastTime(true);
        GameApp app({1040, 608});
        desktop::Walk walk(walkFile);
        ASSERT_TRUE(walk.start());
        engine::runApp(app);
        EXPECT_TRUE(walk.passed());
        // The checks run while the app still exists. It is destroyed at the end of this block,
        // before the local servers are stopped.
        afterwards(backend);
    }
    LocalServerManager::getInstance().stopServers();
    EXPECT_TRUE(GameThreads::waitForAll(10));
}

} // namespace

TEST(FirstHand, WalletChangesByTheChipsWonOrLostAtTheTable) {
    // mkdtemp replaces the X's in place and returns a pointer into this string, so the string must
    // be writable and stay alive. The folder is new and empty, so no older database can change the
    // amounts.
    std::string folder = "/tmp/marigold-first-hand-XXXXXX";
    engine::files::setWritablePath(mkdtemp(folder.data()));
    engine::files::setPackagePath(inSource("/assets"));
    engine::files::addSearchPath(inBuild("/assets"));
    desktop::takeOwnPorts();
    const std::string result = engine::files::writablePath() + "chips.txt";

    inEarlierRun([&] {
        int64_t before = 0;
        int64_t taken = 0;
        int64_t atTable = 0;
        // The handlers write to local variables by reference. The connections are therefore kept
        // in this scope, which ends only after playInApp has returned.
        const ScopedConnection scenes = SignalManager::onSceneChangeStart.connect([&](int, int next) {
            if (next == SceneEnum::IN_GAME)
                before = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
        });
        const ScopedConnection table =
            SignalManager::onGameStateUpdate.connect([&](const auto& state, const auto&, int64_t ownId, bool) {
                taken = SceneManager::getInst()->getBuyInAmount();
                // A state may hold no hand for the player. The last known balance then stays in
                // place for the final sum.
                if (const auto hand = state->getHandById(ownId))
                    atTable = hand->balance;
            });
        playInApp(playAnOnlineHand, [&](const backend::LocalBackend& backend) {
            const int64_t chips = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
            EXPECT_GT(taken, 0);
            // With 1,000 before, 200 taken to the table and 250 there at the end, the wallet must
            // hold 1,050.
            EXPECT_EQ(chips, before - taken + atTable);

            // The backend received the balance only once, after the player had left the table. Such a report has a
            // delta of 0.
            std::vector<std::string> reports;
            for (const auto& call : backend.calls()) {
                if (call.address.find("/userCurrency/COIN") != std::string::npos &&
                    call.address.find("delta=0") != std::string::npos)
                    reports.push_back(call.address);
            }
            ASSERT_EQ(reports.size(), 1);
            // The trailing & ends the number: without it, a balance of 105 would also be found in
            // 1050.
            EXPECT_NE(reports.back().find("balance=" + std::to_string(chips) + "&"), std::string::npos)
                << reports.back();
            engine::files::writeText(result, Utils::int64ToString(chips));
        });
    });

    // When the app starts again, it shows the same amount.
    const int64_t chips = std::atoll(engine::files::readText(result).c_str());
    playInApp("tap as_guest\nwait for coin_label\nexpect coin_label \"" + Utils::int64ToCommaFormatted(chips) + "\"",
              [&](const backend::LocalBackend&) {
                  EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), chips);
              });
}
