/*
 * Deletes an account through the popup in a simulated earlier run of the game, then launches the
 * game again on the same directory and checks that nothing has come back. The first run plays
 * against a local backend that records its calls and loses one answer, so the deletion succeeds
 * only if the app repeats its request. Afterwards the test looks at the balances on screen, the
 * later calls to the backend and the Java calls made on the way to the background.
 */
#include "Classes/platform/UserDataDeletionPopup.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "backend/LocalBackend.h"
#include "cmake/Places.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

// Nothing may restore the deleted account, whatever the lobby and the system do afterwards.
TEST(AccountDeletion, NothingRestoresTheDeletedAccount) {
    engine::testing::startTest();
    const std::string directory = engine::files::writablePath();
    // Differs from the 30,000 chips expected at the end, so an old balance that survived would be
    // noticed.
    constexpr int64_t oldChips = 777'777;
    inEarlierRun([&] {
        GameRig game({1040, 608}, directory);
        backend::LocalBackend backend(inSource("/backend/content"));
        backend.recordCalls();
        // The first response is lost: the server has deleted the account, but the app must ask again.
        backend.setMishaps(
            [lost = std::make_shared<std::atomic<bool>>(false)](const std::string&, const std::string& path) {
                // exchange returns the previous value, so only the first request to this path
                // loses its answer. The flag sits in a shared_ptr because an atomic can't be
                // copied, and copies of this function then share it.
                return path == "/user/submitUserDataDeletionRequest" && !lost->exchange(true)
                           ? backend::LocalBackend::EMishap::ANSWER_IS_LOST
                           : backend::LocalBackend::EMishap::NONE;
            });
        ASSERT_TRUE(backend.start(desktop::portInPlaceOf(18080)));
        engine::http().setAnswer(nullptr);
        engine::testing::connectNetwork();
        GameRig::answer("getDeviceId1", std::string("the-phone"));
        GameRig::answer("isConnectedToInternet", true);
        // The Java call for clearing the preferences empties the engine's store here, so the
        // deletion affects what the second run can read.
        engine::java::answer("PlatformUtilities", "clearAllPreferences", [](const auto&) {
            engine::store().wipe();
            return engine::java::Value();
        });
        game.launch();
        ASSERT_TRUE(engine::testing::stepUntil([] { return GameRig::scene() == SceneEnum::LOGIN; }, 30));
        game.settle();
        ASSERT_GT(UserDetailManager::localUserId(), 0);
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, oldChips, ECurrencySource::UNKOWN);
        GameRig::open(SceneEnum::MAIN_MENU);

        UserDataDeletionPopup::show();
        game.settle();
        game.tap("textfield_name");
        engine::testing::type("502741836");
        engine::testing::step();
        game.tap("code_caption");
        game.tap("center_button");
        game.settle();
        EXPECT_EQ(game.text("title_label"), "Data Deleted");
        game.advance(1);
        for (const char* label : {"coin_label", "gems_label_1"})
            EXPECT_EQ(game.text(label), "0") << label;

        // Calls up to here include the deletion itself. The loop below checks only those that
        // follow.
        const size_t before = backend.calls().size();
        game.advance(60);
        engine::testing::javaCalls().clear();
        engine::testing::toBackground();
        EXPECT_EQ(std::ranges::count(engine::testing::javaCalls(), "showLocalNotification",
                                     &engine::testing::JavaCall::method),
                  0)
            << "a reminder";
        const auto calls = backend.calls();
        // A later call must carry no token and must not be a login or createOrUpdate.
        for (size_t i = before; i < calls.size(); ++i)
            EXPECT_TRUE(calls[i].token.empty() && calls[i].address.find("createOrUpdate") == std::string::npos &&
                        !calls[i].address.starts_with("/login"))
                << calls[i].address;
    });
    GameRig game({1040, 608}, directory);
    // The default of -1 comes back only if no user id is left in the preferences.
    EXPECT_EQ(GameUserPreferences::Inst().getInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, -1), -1);
    game.launch();
    ASSERT_TRUE(engine::testing::stepUntil([] { return GameRig::scene() == SceneEnum::LOGIN; }, 30));
    EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), 30'000);
}
