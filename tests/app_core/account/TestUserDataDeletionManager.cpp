/*
 * Tests both halves of deleting a player's data: the request to the server, and the removal of
 * what is stored on the device. The request tests look at what is announced to listeners, where a
 * refusal by the server differs from a failed request. The device tests save data in an earlier
 * run, delete it there and then check from a new run what is left. They cover a game that keeps
 * running after the deletion and one that is killed in the middle of it.
 */
#include "app_core/account/UserDataDeletionManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/device/Java.h"
#include "engine/http/Transfers.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/account/AccountTest.h"

namespace {

class Deletion : public AccountTest {
protected:
    Deletion() {
        UserDetailManager::initSharedInstance(nullptr);
        register_(42);
    }
    UserDataDeletionManager& deletion = UserDataDeletionManager::getInstance();
};

TEST_F(Deletion, ReportsWhetherTheServerAcceptedIt) {
    // The last two values are whether the server accepted and whether an error is announced. A
    // refusal isn't an error: "yes" isn't a JSON boolean, so it counts as not accepted, but the
    // request itself succeeded.
    const std::tuple<const char*, int, bool, bool> cases[] = {
        {R"({"success":true})", 200, true, false},
        {R"({"success":"yes"})", 200, false, false},
        {"[]", 200, false, false},
        {"", 500, false, true},
    };
    for (const auto& [body, status, accepted, failed] : cases) {
        SCOPED_TRACE(body);
        answer("submitUserDataDeletionRequest", body, status);
        // Announcements of the previous case must go, or the count below would include them.
        announced.clear();
        deletion.sendDataDeletionRequestToServer();
        settle();
        ASSERT_EQ(announced.size(), 1U);
        EXPECT_EQ(announced[0].dataType, 27);
        EXPECT_EQ(announced[0].didErrorOccur(), failed);
        EXPECT_EQ(deletion.answer->success, accepted);
    }
    // The token is a hash of the user id plus an offset from the protected settings, so it has to
    // be computed here in the same way.
    const std::string token =
        Utils::hashUserID(42 + Utils::stringToInt64(ProtectedSettings::get("deletion_token_offset")));
    EXPECT_EQ(sent("?secret=" + token + "&").size(), std::size(cases) + 1)
        << "only the failed request must be sent twice";
    // The token authorises a deletion request, so it must not appear in the log.
    EXPECT_FALSE(engine::testing::logged(token));
}

TEST_F(Deletion, ReportsAnErrorIfAListenerThrows) {
    answer("submitUserDataDeletionRequest", R"({"success":true})");
    bool thrown = false;
    // The listener throws at the first announcement only. If it also threw at the second, the
    // error that follows could not be delivered normally.
    const ScopedConnection listener = SignalManager::onRestServerDataChange.connect([&](const RestAPIDataState&) {
        if (!std::exchange(thrown, true))
            throw std::runtime_error("popup");
    });
    deletion.sendDataDeletionRequestToServer();
    settle();
    ASSERT_EQ(announced.size(), 2U);
    EXPECT_TRUE(announced[1].didErrorOccur());
}

// The game goes on until the player closes the app, maybe at a table, and still has the old data in memory.
TEST_F(Deletion, NothingIsSavedAfterwards) {
    const std::string photo = engine::files::writablePath() + "facebook/1007/picture";
    inEarlierRun([&] {
        engine::files::makeDirectory(engine::files::writablePath() + "facebook/1007");
        engine::files::writeText(photo, "x");
        FutureEventsManager& events = FutureEventsManager::getInstance();
        events.addFutureEvent(events.createFutureEvent(301));
        events.saveToFile();
        deletion.deleteAllDataOnDevice();
        EXPECT_EQ(UserDetailManager::localUserId(), -1);
        // This and the two saves after it try to write data from memory back to the device. None
        // of it may survive into the next run.
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 0, ECurrencySource::UNKOWN);
        events.saveToFile();
        ZvFileUtils::getInstance().copyToFiles();
        engine::transfers().stop();
    });
    // Both caches are dropped so that the checks below read what was saved, not what is still in
    // memory.
    engine::dropStore();
    GameUserPreferences::Inst().clearAllCache();
    EXPECT_FALSE(engine::files::exists(photo));
    EXPECT_EQ(UserDetailManager::localUserId(), -1);
    // -1 means that no balance is stored. A 0 here would show that the balance set after the
    // deletion had been saved.
    EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), -1);
    EXPECT_TRUE(FutureEventsManager::getInstance().getFutureEventsByType(301).empty());
}

// The app is killed once the preferences are deleted. A new player then starts on this device.
TEST_F(Deletion, LeavesNoRewardsToTheNextPlayerAfterAKill) {
    inEarlierRun([&] {
        FutureEventsManager& events = FutureEventsManager::getInstance();
        events.addFutureEvent(events.createFutureEvent(301));
        events.saveToFile();
        // Replaces the platform's answer with one that wipes the store and ends the process, so
        // deleteAllDataOnDevice() gets no further than this call.
        engine::java::answer("PlatformUtilities", "clearAllPreferences", [](const auto&) -> engine::java::Value {
            engine::store().wipe();
            // _exit skips destructors and exit handlers, as a kill would. The exit code has to
            // carry earlier test failures, because nothing after this line runs.
            _exit(testing::Test::HasFailure() ? 1 : 0);
        });
        deletion.deleteAllDataOnDevice();
    });
    // The file can only be gone if it was deleted before the preferences, so that order must be
    // kept.
    EXPECT_FALSE(engine::files::exists("cdn_others/future_events"));
}

} // namespace
