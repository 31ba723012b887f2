#include "app_core/account/UserDataDeletionManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/Utils.h"
#include "engine/device/Java.h"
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
    const std::tuple<const char*, int, bool, bool> cases[] = {
        {R"({"success":true})", 200, true, false},
        {R"({"success":"yes"})", 200, false, false},
        {"[]", 200, false, false},
        {"", 500, false, true},
    };
    for (const auto& [body, status, accepted, failed] : cases) {
        SCOPED_TRACE(body);
        answer("submitUserDataDeletionRequest", body, status);
        announced.clear();
        deletion.sendDataDeletionRequestToServer();
        settle();
        ASSERT_EQ(announced.size(), 1U);
        EXPECT_EQ(announced[0].dataType, 27);
        EXPECT_EQ(announced[0].didErrorOccur(), failed);
        EXPECT_EQ(deletion.answer->success, accepted);
    }
    const std::string token =
        Utils::hashUserID(42 + Utils::stringToInt64(ProtectedSettings::get("deletion_token_offset")));
    EXPECT_EQ(sent("?secret=" + token + "&").size(), std::size(cases) + 1)
        << "only the failed request must be sent twice";
    EXPECT_FALSE(engine::testing::logged(token));
}

TEST_F(Deletion, ReportsAnErrorIfAListenerThrows) {
    answer("submitUserDataDeletionRequest", R"({"success":true})");
    bool thrown = false;
    const ScopedConnection listener = SignalManager::onRestServerDataChange.connect([&](const RestAPIDataState&) {
        if (!std::exchange(thrown, true))
            throw std::runtime_error("popup");
    });
    deletion.sendDataDeletionRequestToServer();
    settle();
    ASSERT_EQ(announced.size(), 2U);
    EXPECT_TRUE(announced[1].didErrorOccur());
}

TEST_F(Deletion, DeletedDataIsNotSavedAgain) {
    engine::java::answer("PlatformUtilities", "clearAllPreferences", [](const auto&) {
        engine::store().wipe();
        return engine::java::Value();
    });
    FutureEventsManager& events = FutureEventsManager::getInstance();
    events.addFutureEvent(events.createFutureEvent(301));
    events.saveToFile();
    ASSERT_TRUE(engine::files::exists("cdn_others/future_events"));
    const std::string photo = engine::files::writablePath() + "facebook/1007/picture";
    engine::files::makeDirectory(engine::files::writablePath() + "facebook/1007");
    engine::files::writeText(photo, "x");
    ASSERT_TRUE(engine::files::exists(photo));

    deletion.deleteAllDataOnDevice();
    EXPECT_FALSE(engine::files::exists(photo));
    EXPECT_FALSE(engine::files::exists("cdn_others/future_events"));
    EXPECT_EQ(UserDetailManager::localUserId(), -1);
    SignalManager::applicationDidEnterBackground();
    events.saveToFile();
    EXPECT_TRUE(events.getFutureEventsByType(301).empty());
}

// The app is killed once the preferences are deleted. A new player then starts on this device.
TEST_F(Deletion, LeavesNoRewardsToTheNextPlayerAfterAKill) {
    inEarlierRun([&] {
        FutureEventsManager& events = FutureEventsManager::getInstance();
        events.addFutureEvent(events.createFutureEvent(301));
        events.saveToFile();
        engine::java::answer("PlatformUtilities", "clearAllPreferences", [](const auto&) -> engine::java::Value {
            engine::store().wipe();
            _exit(testing::Test::HasFailure() ? 1 : 0);
        });
        deletion.deleteAllDataOnDevice();
    });
    EXPECT_FALSE(engine::files::exists("cdn_others/future_events"));
}

} // namespace
