/*
 * Checks that changes of an account are kept as reports and sent again until the server has
 * confirmed them. wear() marks the newest value and sends it; the function given to setTell()
 * records the message and its Answer callback, which the test calls later to let the report
 * succeed or fail. Reports survive a restart and belong to one account, so the tests also switch
 * between runs and players. The last two tests use real features instead of the simulated hat.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/http/ServerReports.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/ServerUserPreferencesManager.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/account/AccountTest.h"

namespace {

// Tests how changes are reported to the server, with a simulated feature. The test decides whether each report
// succeeds.
class Reports : public AccountTest {
protected:
    Reports() { UserDetailManager::initSharedInstance(nullptr); }
    void start() {
        register_(42);
        // The function is set before start() and tellAll(), so that reports saved by an earlier
        // run reach it too.
        reports().setTell(
            "hat", [this](const std::string& name, const std::string& note, const ServerReports::Answer& answer) {
                told.push_back(name + "=" + note);
                answers.push_back(answer);
            });
        reports().start();
        reports().tellAll();
    }
    static ServerReports& reports() { return ServerReports::getInstance(); }
    static void wear(const std::string& hat) {
        reports().mark("hat", "head", hat);
        reports().tell("hat", "head");
    }
    static std::string unheard() { return reports().find("hat", "head").value_or("nothing"); }

    std::vector<std::string> told;
    std::vector<ServerReports::Answer> answers;
};

using Told = std::vector<std::string>;

TEST_F(Reports, AreRepeatedUntilTheServerHasTheNewestState) {
    inEarlierRun([&] {
        start();
        wear("red");
        wear("blue");
        reports().tellAll();
        EXPECT_EQ(told, (Told{"head=red", "head=blue"})) << "a report that is being sent must not be sent again";
        // The success belongs to "red", but "blue" was marked in the meantime. Removing the report
        // now would lose the newer value.
        answers[0](true);
        EXPECT_EQ(unheard(), "blue") << "the response was for the red one";
        // Each repetition below needs the previous attempt to have failed first, since a report
        // that is still being sent is skipped. The three triggers are a restored connection, the
        // return to the foreground and the end of an outage.
        answers[1](false);
        SignalManager::OnInternetConnectionStateChanged(true);
        EXPECT_EQ(told.size(), 3U);
        answers[2](false);
        SignalManager::applicationWillEnterForeground();
        EXPECT_EQ(told.size(), 4U);
        answers[3](false);
        GameHttpHelper::onOutageOver();
        EXPECT_EQ(told.size(), 5U);
    });
    // Only the newest value is sent after the restart; "red" must not come back.
    start();
    EXPECT_EQ(told, (Told{"head=blue"}));
    answers[0](true);
    EXPECT_EQ(unheard(), "nothing");
    reports().tellAll();
    EXPECT_EQ(told.size(), 1U);
}

TEST_F(Reports, AreSentOnlyForTheirAccount) {
    start();
    wear("red");
    // The failure leaves "red" waiting for account 42, which account 43 must neither see nor send.
    answers[0](false);
    register_(43);
    EXPECT_EQ(unheard(), "nothing");
    reports().tellAll();
    EXPECT_EQ(told.size(), 1U);

    // Before the registration there is no account to send reports for.
    register_(-1);
    wear("green");
    EXPECT_EQ(told.size(), 1U);
    register_(44);
    // Hands what was marked under the id -1 to account 44, so "green" can be sent once the server
    // has created the player. Account 42 still has its own "red" afterwards.
    reports().giveToNewPlayer(44);
    SignalManager::onUserCreateOnServer(-1, 44, false);
    EXPECT_EQ(told.back(), "head=green");
    register_(42);
    EXPECT_EQ(unheard(), "red");
}

// The app doesn't read the response to a report, so it needn't be JSON. But if it's the login page of a public Wi-Fi,
// the report hasn't reached the server.
TEST_F(Reports, AreHeardUnlessALoginPageComesBack) {
    register_(42);
    reports().start();
    answer("/getByType", "[]");
    // Characters in front of the <html> don't hide a login page. Any text that isn't such a page
    // counts as heard, even an empty one.
    for (const auto& [text, isHeard] :
         {std::pair("\r\n<html>Welcome!", false), {"\xEF\xBB\xBF<html>Welcome!", false}, {"OK", true}, {"", true}}) {
        SCOPED_TRACE(text);
        answer("42/", text);
        std::vector<bool> heard;
        const auto note = [&heard](bool success) { heard.push_back(success); };
        ServerRestAPI::getInstance().sendPurchaseEventOnServer(7, 0, 99, "{}", note);
        ServerRestAPI::getInstance().submitPlayAgeSignalStatus(1, 2, note);
        UserSelectionDataManager::getInstance().addOrUpdateUserSelectionToServer(
            EUserSelectionType::SELECTION_TYPE_BANNER, 2005);
        UserCollectableManagerV2::getInstance().addUserCollectableToServer(2005, 1, ECurrencySource::UNKOWN, false);
        dep_collectables::UserCollectableManager::getInstance().addUserCollectableToServer("hat",
                                                                                           ECurrencySource::UNKOWN);
        ServerUserPreferencesManager::getInstance().syncPreferenceToServer("stats", 1, "");
        settle();
        // The purchase and the age signal report their result directly, one entry each. The other
        // four calls have no callback, so their success shows only in whether reports are left
        // over.
        EXPECT_EQ(heard, (std::vector{isHeard, isHeard}));
        for (const char* kind :
             {ServerReports::selection, ServerReports::collectable, ServerReports::picture, ServerReports::preference})
            EXPECT_EQ(reports().all(kind).empty(), isHeard) << kind;
    }
}

// The data folder contains reports in the format of older versions.
TEST_F(Reports, AreReadFromTheFormatOfOlderVersions) {
    // Writes a trophy as a future event of type 301, which the next run must turn into an owned
    // collectable.
    inEarlierRun([] {
        register_(42);
        FutureEventsManager& events = FutureEventsManager::getInstance();
        const auto trophy = events.createFutureEvent(301);
        trophy->addIntegerToMap("collectableID", 4002);
        trophy->addIntegerToMap("finalCount", 3);
        events.addFutureEvent(trophy);
        events.saveToFile();
    });
    UserCollectableManagerV2::getInstance();
    reports().start();
    EXPECT_EQ(UserCollectableManagerV2::getInstance().owns(42, 4002), EKnown::YES);
    // A collectable that no event mentions is not yet known, which is different from a definite
    // no.
    EXPECT_EQ(UserCollectableManagerV2::getInstance().owns(42, 4003), EKnown::NOT_YET);
    // The event must be gone once it has been taken over, or the next start would process it
    // again.
    EXPECT_TRUE(FutureEventsManager::getInstance().getFutureEventsByType(301).empty());
}

} // namespace
