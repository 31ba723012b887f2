/*
 * Tests the state of a session and the settings that persist beyond it. The session part moves a
 * simulated clock to check the polling of the connection, the limit on friend requests and the
 * session's length. The settings part writes values in an earlier run and reads them back, then
 * counts what is reported to a fake server. AppSettings reads through the preferences, so clearing
 * their cache and the store brings back its defaults.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "engine/device/Java.h"
#include "engine/store/Store.h"
#include "engine/testing/Testing.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/http/FakeBackend.h"

#include <gtest/gtest.h>

namespace java = engine::java;
using engine::testing::advance;
using engine::testing::moveClocks;

TEST(SessionVariables, ReportChangesOfTheConnection) {
    engine::testing::startTest();
    bool isOnline = false;
    int asked = 0;
    java::answer("PlatformUtilities", "isConnectedToInternet", [&](const java::Arguments&) -> java::Value {
        ++asked;
        return isOnline;
    });
    std::vector<bool> told;
    const ScopedConnection listening =
        SignalManager::OnInternetConnectionStateChanged.connect([&](bool connected) { told.push_back(connected); });

    // The listener above is already connected when polling starts, so an early report would be
    // noticed.
    SessionVariables::getInstance();
    advance(60);
    // One question about every three seconds: 60 / 3 = 20, with one more or less allowed for the
    // edges.
    EXPECT_NEAR(asked, 20, 1);
    EXPECT_TRUE(told.empty());
    // Ten seconds leave time for several polls per state. The second true is no change, so only
    // true and false are reported.
    for (const bool online : {true, true, false}) {
        isOnline = online;
        advance(10);
    }
    EXPECT_EQ(told, (std::vector{true, false}));
}

TEST(SessionVariables, LimitFriendRequestsPerHalfHour) {
    engine::testing::startTest();
    SessionVariables& session = SessionVariables::getInstance();
    moveClocks(100);
    for (int i = 0; i < 10; ++i)
        session.incrementFriendReuestsSent();
    EXPECT_FALSE(session.hasReachedFriendRequestLimit());
    // Ten requests are still allowed; the eleventh reaches the limit.
    session.incrementFriendReuestsSent();
    EXPECT_TRUE(session.hasReachedFriendRequestLimit());
    moveClocks(1800);
    EXPECT_TRUE(session.hasReachedFriendRequestLimit());
    // The limit still holds after exactly 1800 seconds and ends one second later.
    moveClocks(1);
    EXPECT_FALSE(session.hasReachedFriendRequestLimit());

    // The sum of the clock's moves: 100 + 1800 + 1.
    EXPECT_EQ(session.getSessionLength(), 1901);
    session.onSessionStart();
    moveClocks(5);
    EXPECT_EQ(session.getSessionLength(), 5);
}

TEST(AppSettings, SurviveARestart) {
    engine::testing::startTest();
    inEarlierRun([] {
        AppSettings& settings = AppSettings::getInstance();
        EXPECT_EQ(settings.getPreferedLanguage(), ELanguage::ENGLISH);
        settings.setGameSoundOn(false);
        settings.setIsSafeChatOn(true);
        settings.setVibrationOn(false);
        settings.setIsChatOn(false);
        settings.setPreferedLanguage(ELanguage::FRENCH);
    });
    const AppSettings& settings = AppSettings::getInstance();
    EXPECT_FALSE(settings.isGameSoundOn());
    // Not set in the earlier run, so this is the default.
    EXPECT_TRUE(settings.isBGMusicOn());
    EXPECT_TRUE(settings.isSafeChatOn());
    // Reads as on despite setIsChatOn(false) in the earlier run, unlike the sound and vibration
    // switches, which keep their value.
    EXPECT_TRUE(settings.isChatOn());
    EXPECT_EQ(settings.getPreferedLanguage(), ELanguage::FRENCH);
    EXPECT_FALSE(settings.isVibrationOn());
    engine::store().wipe();
    // Needed besides the wipe, as a cached value could otherwise still answer.
    GameUserPreferences::getInstance().clearAllCache();
    EXPECT_TRUE(settings.isVibrationOn());
}

TEST(AppSettings, PrivacyOfStatisticsIsReportedToTheServer) {
    engine::testing::startTest();
    FakeBackend backend;
    UserDetailManager::initSharedInstance(nullptr);
    UserDetailManager::inst()->setUserIdInPreferences(42);
    AppSettings& settings = AppSettings::getInstance();
    // Neither the first true nor the repeated false causes a report. Only the change to false
    // does, as numericValue=0.
    settings.setStatsPublic(true);
    settings.setStatsPublic(false);
    settings.setStatsPublic(false);
    const auto calls = backend.callsTo("/userPreference/update?", 1);
    ASSERT_EQ(calls.size(), 1);
    EXPECT_NE(calls[0].find("numericValue=0&preferenceName=ARE_STATS_PUBLIC&stringValue="), std::string::npos);
}
