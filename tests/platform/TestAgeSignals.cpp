/*
 * Checks how age signals become decisions: when they are requested, whether they block playing or
 * purchases, what the server is told and what the popup says. The tests play the Java side by
 * sending results through SignalManager, and PlayAgeSignalManager combines them with built-in
 * rules that a policy from the server can override. Results and policies are saved, so tests with
 * independent cases put each one into its own earlier run and wipe the store at its end. The
 * manager is created before a result is sent, since a signal without a listener would be lost.
 */
#include "Classes/platform/PlayAgeSignalUIHelper.h"
#include "app_core/account/EAgeSignalsVerificationStatus.h"
#include "app_core/account/EPlayAgeSignalActionTaken.h"
#include "app_core/account/EPlayAgeSignalErrorCode.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/account/PlayAgeSignalPolicyConfig.h"
#include "app_core/events/SignalManager.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/lobby/LobbyRig.h"

using Action = EPlayAgeSignalActionTaken;
using Error = EPlayAgeSignalErrorCode;
using Status = EAgeSignalsVerificationStatus;
using Rules = PlayAgeSignalPolicyConfig;

namespace {

constexpr int day = 86400;

// Sends a result in place of the Java side. It is stamped with the wall clock in whole seconds, so
// that moving the clocks afterwards makes it older.
void hear(Status status, Error error = Error::NO_ERROR, int age = -1) {
    SignalManager::onPlayAgeSignalResult(static_cast<int>(status), age, -1, -1, "", static_cast<int>(error),
                                         engine::clock().wallMicros() / 1'000'000);
}

// Counts the recorded requests for the age signals. The tests rely on this count starting at zero
// in each earlier run.
size_t requests() {
    const auto& calls = engine::testing::javaCalls();
    return static_cast<size_t>(std::ranges::count(calls, "fetchPlayAgeSignals", &engine::testing::JavaCall::method));
}

} // namespace

TEST(AgePolicy, OverridesTheBuiltInRulesAndIsSaved) {
    engine::testing::startTest();
    inEarlierRun([] {
        // Action{9} is the fallback given to the lookup. No rule in this test has that action, so
        // getting 9 back means that no rule was found.
        const auto forNetworkError = [] { return Rules::getActionTakenForErrorType(Error::NETWORK_ERROR, Action{9}); };
        // None of these strings changes the policy.
        for (
            const char* text :
            {"", "[]", "{", R"({"error_policy":[{"error_type":-3,"action_taken":1}]})",
             R"({"error_policy":[],"user_status_policy":[]})",
             R"({"error_policy":[{"error_type":-3,"action_taken":1.0}],"user_status_policy":[{"user_status":"0"}]})"}) {
            // The texts are, in order: empty, an array, cut off, without the list for user
            // statuses, with two empty lists, and with values of the wrong type such as 1.0. The
            // built-in ALLOWED must survive all of them.
            Rules::updateFromServerJson(text);
            EXPECT_EQ(forNetworkError(), Action::ALLOWED) << text;
        }
        // Error type -3 is NETWORK_ERROR and action 1 is BLOCKED. One list may be empty as long as
        // the other has an entry.
        Rules::updateFromServerJson(R"({"error_policy":[{"error_type":-3,"action_taken":1}],"user_status_policy":[]})");
        EXPECT_EQ(forNetworkError(), Action::BLOCKED);
        // A new policy replaces the whole previous one.
        Rules::updateFromServerJson(R"({"error_policy":[],"user_status_policy":[{"user_status":1,"action_taken":3}]})");
        // The new policy has no entry for errors, so the built-in rule applies again instead of
        // the earlier BLOCKED.
        EXPECT_EQ(forNetworkError(), Action::ALLOWED);
    });
    // Only the saved policy can have an effect here, as this code runs after the earlier run.
    // Status 1, SUPERVISED, gets action 3, PURCHASE_BANNED, from that policy. UNKNOWN isn't in it
    // and keeps its built-in BLOCKED, while DECLARED has no rule in either place and yields the
    // fallback.
    EXPECT_EQ(Rules::getActionTakenForErrorType(Error::NETWORK_ERROR, Action{9}), Action::ALLOWED);
    EXPECT_EQ(Rules::getActionTakenForUserStatus(Status::SUPERVISED, Action{9}), Action::PURCHASE_BANNED);
    EXPECT_EQ(Rules::getActionTakenForUserStatus(Status::UNKNOWN, Action{9}), Action::BLOCKED);
    EXPECT_EQ(Rules::getActionTakenForUserStatus(Status::DECLARED, Action{9}), Action{9});
}

TEST(AgeSignals, AreRequestedAgainOnlyIfThatCanHelp) {
    struct Row {
        const char* what;
        Status status;
        Error error;
        // The time between the result and the next check of the status.
        int secondsLater;
        // The requests expected in addition to the first one, which a new player causes in each
        // row.
        size_t requests;
    };
    // The limit for a known status is exactly one day: after 86,399 seconds nothing is requested,
    // after 86,400 it is. A network error is retried within a minute, whereas an outdated version
    // and an unknown error aren't retried in the same run even after two days.
    const Row rows[] = {
        {"known today", Status::VERIFIED, Error::NO_ERROR, day - 1, 0},
        {"known yesterday", Status::VERIFIED, Error::NO_ERROR, day, 1},
        {"no status, no error", Status::UNKNOWN, Error::NO_ERROR, 60, 0},
        {"no status yesterday", Status::UNKNOWN, Error::NO_ERROR, day, 1},
        {"a temporary error", Status::UNKNOWN, Error::NETWORK_ERROR, 60, 1},
        {"an old version", Status::UNKNOWN, Error::SDK_VERSION_OUTDATED, 2 * day, 0},
        {"an unknown error", Status::UNKNOWN, Error{-11}, 2 * day, 0},
    };
    engine::testing::startTest();
    AppConfig::Ins().play_age_signal_enabled_android = true;
    for (const Row& row : rows)
        inEarlierRun([&] {
            PlayAgeSignalManager& manager = PlayAgeSignalManager::getInstance();
            manager.checkAndFetchUserStatus();
            EXPECT_EQ(requests(), 1) << "the status of a new player must be requested";
            hear(row.status, row.error);
            engine::testing::moveClocks(row.secondsLater);
            // Nobody answers the new request, so the repeated checks must not send another one
            // while it is pending. The last check comes only 0.2 seconds after the first, which
            // keeps the first row below a full day.
            for (int i = 0; i < 3; ++i) {
                manager.checkAndFetchUserStatus();
                engine::testing::moveClocks(0.1);
            }
            EXPECT_EQ(requests(), 1 + row.requests) << row.what;
            // Otherwise the next row would find this status and wouldn't begin with a new player.
            engine::store().wipe();
        });
}

// A player who is blocked by mistake corrects the age settings or updates the app, and restarts the game.
TEST(AgeSignals, AreRequestedAgainAfterARestartIfTheyBlockThePlayer) {
    struct Row {
        const char* what;
        Status status;
        Error error;
        // An empty text is no valid policy and leaves the built-in rules in force.
        const char* policy;
        size_t requests;
    };
    // Under the built-in rules a supervised player is blocked and an outdated version is not. The
    // same outdated version therefore appears twice, and only the policy that blocks error -10
    // makes the restart request the signals again.
    const Row rows[] = {
        {"play is blocked", Status::SUPERVISED, Error::NO_ERROR, "", 1},
        {"purchases are blocked", Status::SUPERVISED, Error::NO_ERROR,
         R"({"error_policy":[],"user_status_policy":[{"user_status":1,"action_taken":3}]})", 1},
        {"an old version is blocked", Status::UNKNOWN, Error::SDK_VERSION_OUTDATED,
         R"({"error_policy":[{"error_type":-10,"action_taken":1}],"user_status_policy":[]})", 1},
        {"an old version isn't blocked", Status::UNKNOWN, Error::SDK_VERSION_OUTDATED, "", 0},
        {"nothing is blocked", Status::VERIFIED, Error::NO_ERROR, "", 0},
    };
    engine::testing::startTest();
    AppConfig::Ins().play_age_signal_enabled_android = true;
    for (const Row& row : rows) {
        inEarlierRun([&] {
            // Creates the manager, so that it can receive the policy and the result below.
            PlayAgeSignalManager::getInstance();
            SignalManager::onPlayAgeSignalPolicyConfigFromServer(row.policy);
            hear(row.status, row.error);
        });
        // This second run is the restart. It finds what the first run saved, and its own count of
        // requests starts at zero. Three checks, a minute apart, must lead to one request at most.
        inEarlierRun([&] {
            for (int i = 0; i < 3; ++i) {
                PlayAgeSignalManager::getInstance().checkAndFetchUserStatus();
                engine::testing::moveClocks(60);
            }
            EXPECT_EQ(requests(), row.requests) << row.what;
            // The store is wiped only now, because the second run depends on what the first one
            // saved.
            engine::store().wipe();
        });
    }
}

TEST(AgeSignals, CanBlockPlayingAndPurchases) {
    struct Row {
        Status status;
        Error error;
        int age;
        bool blocked;
        bool banned;
    };
    // The rows build on each other, since the manager keeps the last status. The network error at
    // the end blocks nothing because the row before it declared an age of 18. The two declared
    // ages mark the limit: 17 is blocked and 18 is not.
    const Row rows[] = {
        {Status::VERIFIED, Error::NO_ERROR, -1, false, false},
        {Status::SUPERVISED, Error::NO_ERROR, -1, true, true},
        {Status::UNKNOWN, Error::NO_ERROR, -1, true, true},
        {Status::DECLARED, Error::NO_ERROR, 17, true, true},
        {Status::DECLARED, Error::NO_ERROR, 18, false, false},
        // After an error, the last known status still applies.
        {Status::UNKNOWN, Error::NETWORK_ERROR, -1, false, false},
    };
    engine::testing::startTest();
    PlayAgeSignalManager& manager = PlayAgeSignalManager::getInstance();
    hear(Status::SUPERVISED);
    EXPECT_FALSE(manager.isGamePlayBlocked()) << "the feature is switched off";
    AppConfig::Ins().play_age_signal_enabled_android = true;
    for (const Row& row : rows) {
        hear(row.status, row.error, row.age);
        EXPECT_EQ(manager.isGamePlayBlocked(), row.blocked) << static_cast<int>(row.status);
        EXPECT_EQ(manager.isPurchaseBanned(), row.banned) << static_cast<int>(row.status);
    }
    // With this policy, children may play, but not buy anything.
    SignalManager::onPlayAgeSignalPolicyConfigFromServer(
        R"({"error_policy":[],"user_status_policy":[{"user_status":1,"action_taken":3}]})");
    hear(Status::SUPERVISED);
    EXPECT_FALSE(manager.isGamePlayBlocked());
    EXPECT_TRUE(manager.isPurchaseBanned());
}

TEST(AgeSignals, EachDecisionIsReportedOnceToTheServer) {
    LobbyRig game;
    GameRig::setUserId(7);
    AppConfig::Ins().play_age_signal_enabled_android = true;
    std::vector<std::string> reports;
    bool works = false;
    // Every request succeeds except the report of the status. Its address is recorded, and it
    // fails with code 500 until works is set.
    engine::http().setAnswer([&](const engine::RefPtr<engine::HttpRequest>& request) {
        const std::string& address = request->url();
        if (address.find("submitPlayAgeSignalStatus") == std::string::npos)
            return engine::make<engine::HttpResponse>(request, 200, R"({"success":true,"token":"t"})");
        reports.push_back(address);
        return engine::make<engine::HttpResponse>(request, works ? 200 : 500, "{}");
    });
    PlayAgeSignalManager& manager = PlayAgeSignalManager::getInstance();
    hear(Status::SUPERVISED);
    // Asks for the decision three times, because repeated questions must not cause repeated
    // reports. It then lets the requests finish and returns how many reports arrived since the
    // last call, as exchange leaves the list empty.
    const auto decide = [&] {
        for (int i = 0; i < 3; ++i)
            manager.isGamePlayBlocked();
        game.settle();
        return std::exchange(reports, {}).size();
    };
    EXPECT_EQ(decide(), 1);
    works = true;
    // The report that failed is due again once the connection is back. After it succeeds, the same
    // decision must not be reported any more.
    SignalManager::OnInternetConnectionStateChanged(true);
    EXPECT_EQ(decide(), 1) << "the server hadn't received it";
    EXPECT_EQ(decide(), 0);
}

TEST(AgeSignals, BlockedPlayersAreNotRemindedOfTheGame) {
    LobbyRig game;
    game.enter();
    AppConfig::Ins().play_age_signal_enabled_android = true;
    for (const auto& [status, isReminded] : {std::pair(Status::SUPERVISED, false), {Status::VERIFIED, true}}) {
        hear(status);
        // Drops the calls of the previous round, so that only reminders made on the way to the
        // background count.
        engine::testing::javaCalls().clear();
        engine::testing::toBackground();
        EXPECT_EQ(std::ranges::count(engine::testing::javaCalls(), "showLocalNotification",
                                     &engine::testing::JavaCall::method) > 0,
                  isReminded);
        engine::testing::toForeground();
    }
}

TEST(AgeSignals, PopupExplainsWhyTheGameIsBlocked) {
    struct Row {
        Status status;
        Error error;
        std::string title;
        std::string button;
        // The address that the button must open, or empty if it must open none.
        std::string page;
    };
    LobbyRig game({1040, 608});
    const Row rows[] = {
        {Status::SUPERVISED, Error::NO_ERROR, "App Blocked!", "OK", ""},
        {Status::UNKNOWN, Error::NETWORK_ERROR, "Connection Error", "OK", ""},
        {Status::UNKNOWN, Error::SDK_VERSION_OUTDATED, "Update Required", "Update App",
         AppConfig::Ins().google_playstore_url},
        {Status{99}, Error::NO_ERROR, "App Blocked!", "OK", ""},
    };
    AppConfig::Ins().play_age_signal_enabled_android = true;
    PlayAgeSignalManager::getInstance();
    // The built-in rules allow a network error and an outdated version, so their popups appear
    // only because this policy blocks errors -3 and -10. Status 99 is blocked here too and must
    // get the same general text as SUPERVISED.
    SignalManager::onPlayAgeSignalPolicyConfigFromServer(
        R"({"error_policy":[{"error_type":-3,"action_taken":1},{"error_type":-10,"action_taken":1}],)"
        R"("user_status_policy":[{"user_status":99,"action_taken":1}]})");
    game.enter();
    // This result blocks the player already. The first row thus also checks that another blocking
    // result leaves one popup and not two.
    hear(Status::UNKNOWN, Error::NO_ERROR);
    for (const Row& row : rows) {
        // Reset the saved status, since it would still apply after an error.
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::PLAY_AGE_SIGNAL_USER_STATUS, 4);
        hear(row.status, row.error);
        game.advance(1);
        ASSERT_EQ(game.popups(), 1) << row.title;
        EXPECT_EQ(game.text("title_label"), row.title);
        EXPECT_EQ(game.text("center_button"), row.button);
        game.savePicture("age_" + std::to_string(static_cast<int>(row.error)));
        engine::testing::openedUrls().clear();
        game.tap("center_button");
        game.back();
        game.advance(1);
        EXPECT_EQ(game.popups(), 1) << "the player must not be able to close it";
        EXPECT_EQ(engine::testing::openedUrls(), row.page.empty() ? std::vector<std::string>() : std::vector{row.page});
        game.tap("account_delete_button");
        game.advance(1);
        EXPECT_EQ(game.text("title_label"), "Delete account") << "the settings are out of reach";
        game.back();
        game.advance(1);
        // Ends the block, so that the next row starts without a popup.
        hear(Status::VERIFIED);
        game.advance(1);
        EXPECT_EQ(game.popups(), 0) << "the player may play again";
    }
}
