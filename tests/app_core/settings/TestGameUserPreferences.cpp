/*
 * Tests that preferences outlive a restart, convert between types, keep first and highest values,
 * and reveal changes made behind their back. A restart is imitated by discarding the preferences
 * object and the store, after which values must come from saved data. The secured tests add a
 * device id and a fake server: keys are registered, values are written together with encrypted
 * copies, and a later verification compares the two. Whether a value is written before or after
 * its key is registered therefore decides if it has a copy.
 */
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameSpecificUserPrefences.h"
#include "app_core/settings/PreferenceSecurityManager.h"
#include "app_core/text/Utils.h"
#include "engine/device/Java.h"
#include "engine/store/Store.h"
#include "engine/testing/Testing.h"
#include "tests/app_core/http/FakeBackend.h"

#include <gtest/gtest.h>

using namespace GameUserPreferencesKeys;
using enum EUserPreferenceSecurityError;
using KeyType = UserPreferenceKey::EKeyType;
namespace java = engine::java;

namespace {

class Preferences : public testing::Test {
protected:
    Preferences() { engine::testing::startTest(); }

    // Discards both the object and the store before creating a new instance, so that no value can
    // be answered from memory. Callers continue with the returned reference, not with one taken
    // earlier.
    GameUserPreferences& startAgain() {
        GameUserPreferences::setInstance(nullptr);
        engine::dropStore();
        return GameUserPreferences::getInstance();
    }
};

} // namespace

TEST_F(Preferences, SurviveARestart) {
    GameUserPreferences& first = GameUserPreferences::getInstance();
    // Nothing is stored yet, so the default comes back.
    EXPECT_EQ(first.getint64VectorForKey(LAST_LEAF_NODES_IN_SAGAMAP, {5}), std::vector<int64_t>{5});
    first.setBoolForKey(HAS_BATTLE_PASS, true);
    first.setIntegerForKey(NUM_FRIENDS, -3);
    // Too large for 32 bits, so a narrowing anywhere on the way would show.
    first.setInt64ForKey(KEY_USER_ID_V2, 9'000'000'000'000);
    first.setStringForKey(KEY_USER_NAME, "Ελένη, 😀");
    first.setint64VectorForKey(LAST_LEAF_NODES_IN_SAGAMAP, {12, 7, -1});

    GameUserPreferences& next = startAgain();
    EXPECT_TRUE(next.getBoolForKey(HAS_BATTLE_PASS, false));
    EXPECT_EQ(next.getNumberOfFriends(), -3);
    EXPECT_EQ(next.getInt64ForKey(KEY_USER_ID_V2, -1), 9'000'000'000'000);
    // Uses the literal key instead of the constant, which pins the stored name: with another name,
    // a player's saved value would no longer be found.
    EXPECT_EQ(next.getStringForKey("PREF_USER_NAME", ""), "Ελένη, 😀");
    EXPECT_EQ(next.getint64VectorForKey(LAST_LEAF_NODES_IN_SAGAMAP, {}), (std::vector<int64_t>{12, 7, -1}));

    // An empty list can't be told from a missing one: once the cache is cleared, reading it gives
    // the default {5}.
    next.setint64VectorForKey(LAST_LEAF_NODES_IN_SAGAMAP, {});
    next.clearAllCache();
    EXPECT_EQ(next.getint64VectorForKey(LAST_LEAF_NODES_IN_SAGAMAP, {5}), std::vector<int64_t>{5});
    // Writes to the store directly to test the parsing. The gap between two commas becomes 0, and
    // the trailing comma adds no element, so the result is 3, 0, 4. The default {5} returned just
    // before must not have been cached, or it would be returned here.
    engine::store().setString(LAST_LEAF_NODES_IN_SAGAMAP, "3,,4,");
    EXPECT_EQ(next.getint64VectorForKey(LAST_LEAF_NODES_IN_SAGAMAP, {}), (std::vector<int64_t>{3, 0, 4}));
}

TEST_F(Preferences, CanBeReadAsAnotherType) {
    GameUserPreferences& preferences = GameUserPreferences::getInstance();
    preferences.setInt64ForKey(NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 1);
    EXPECT_EQ(preferences.getInt64ForKey(NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 0), 1);
    // Continues from the value written as int64: 1 becomes 2, and the default 0 isn't used.
    preferences.incrementIntegerForKey(NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 0);
    EXPECT_EQ(preferences.getInt64ForKey(NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 0), 2);
    // The stored 2 reads as true, so a number needn't be exactly 1.
    EXPECT_TRUE(preferences.getBoolForKey(NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, false));
    preferences.setBoolForKey(NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, false);
    // The stored false reads as 0. A 7 would mean that the value was taken as missing.
    EXPECT_EQ(preferences.getIntegerForKey(NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 7), 0);
}

TEST_F(Preferences, ReadingADefaultDoesNotStoreIt) {
    GameUserPreferences& preferences = GameUserPreferences::getInstance();
    EXPECT_EQ(preferences.getIntegerForKey(NUM_FRIENDS, 5), 5);
    // A second default is honoured, so the 5 from the first read was neither stored nor cached.
    EXPECT_EQ(preferences.getIntegerForKey(NUM_FRIENDS, 6), 6);
    // The second argument is the starting value for a missing key, not the step: 10 + 1 = 11.
    preferences.incrementIntegerForKey(NUM_FRIENDS, 10);
    EXPECT_EQ(preferences.getIntegerForKey(NUM_FRIENDS, 5), 11);
}

TEST_F(Preferences, KnowTheVersionsOfEarlierLaunches) {
    // During the very first launch there is no recorded version, hence -1, and that launch also
    // counts as one after an upgrade.
    EXPECT_EQ(GameUserPreferences::getInstance().getFirstLaunchAppVersion(), -1);
    EXPECT_TRUE(GameUserPreferences::getInstance().isFirstLaunchAfterUpgrade());
    EXPECT_EQ(startAgain().getPreviousLaunchAppVersion(), 325);
    EXPECT_FALSE(GameUserPreferences::getInstance().isFirstLaunchAfterUpgrade());
    // Has to change before the restart, since the new instance compares this version with the one
    // of the previous launch.
    AppConfig::Ins().appVersionCode = 326;
    EXPECT_TRUE(startAgain().isFirstLaunchAfterUpgrade());
    // The upgrade to 326 leaves the first version at 325.
    EXPECT_EQ(GameUserPreferences::getInstance().getFirstLaunchAppVersion(), 325);
}

TEST_F(Preferences, KeepTheFirstLaunchAndTheHighestBalance) {
    GameUserPreferences& preferences = GameUserPreferences::getInstance();
    // A time of 0 is not accepted, so the first launch stays unknown (-1) and can still be set by
    // the next call.
    preferences.checkAndSetFirstLaunchServerTimeStamp(0);
    EXPECT_EQ(preferences.getFirstLaunchServerTimeStamp(), -1);
    preferences.checkAndSetFirstLaunchServerTimeStamp(100);
    // Ignored, because 100 is already recorded.
    preferences.checkAndSetFirstLaunchServerTimeStamp(200);
    EXPECT_EQ(preferences.getFirstLaunchServerTimeStamp(), 100);

    preferences.checkAndSetLifeTimeMaxCoinBalance(500);
    preferences.checkAndSetLifeTimeMaxCoinBalance(400);
    EXPECT_EQ(preferences.getLifeTimeMaxCoinBalance(), 500);

    preferences.checkAndSetClearDataFlag(true);
    // Once set, the flag can't be taken back by a later false.
    preferences.checkAndSetClearDataFlag(false);
    EXPECT_TRUE(preferences.didClearData());

    // Without a recorded visit, the result is the whole current time, as if the last visit had
    // been at second 0.
    EXPECT_EQ(preferences.getTimeFromLastMainMenuVisit(), Utils::getTimeInSecs());
    preferences.setPreviousMainMenuVisitTimeToNow();
    engine::testing::moveClocks(30);
    EXPECT_EQ(preferences.getTimeFromLastMainMenuVisit(), 30);
}

TEST_F(Preferences, CountTheWinsOfEachEditionsMainGame) {
    AppConfig::Ins().app_id = 7;
    GameUserPreferences::getInstance().setIntegerForKey(NUM_TIMES_BLACKJACK_WIN, 4);
    EXPECT_EQ(GameSpecificUserPrefences::getNumberOfMainGameWins(), 4);
    // The blackjack wins don't count in these editions. Nothing is stored for their own games, and
    // the result is then 1, not 0.
    for (const int appId : {6, 9, 5}) {
        AppConfig::Ins().app_id = appId;
        EXPECT_EQ(GameSpecificUserPrefences::getNumberOfMainGameWins(), 1) << appId;
    }
    EXPECT_EQ(GameSpecificUserPrefences::getKeyForSitNGoTrophyWon(0), "SITNGO_TROPHY_WON_0");
    // The number is appended as it is, including a minus sign.
    EXPECT_EQ(GameSpecificUserPrefences::getKeyForChaadarTrophyWon(-2), "CHAADAR_TROPHY_WON_-2");
}

namespace {

// The literal name under which the coin balance is stored. The expected report below contains the
// same text.
constexpr const char* coins = "KEY_PREFIX_USERCURRENCYBALANCECOIN";

class SecuredPreferences : public Preferences {
protected:
    // The base class has started the test and the fake server exists by now, since bases and
    // members are constructed before this body runs.
    SecuredPreferences() { useDevice("device 1"); }

    static void useDevice(const std::string& id) {
        // Captures the id by value, because the answer is asked for after this function has
        // returned.
        java::answer("PlatformUtilities", "getDeviceId1", [id](const java::Arguments&) -> java::Value { return id; });
    }

    // Registers and verifies the keys, as the loading screen does.
    static std::vector<EUserPreferenceSecurityError> verify() {
        PreferenceSecurityManager& security = GameUserPreferences::getInstance().getSecurityManager();
        // The order of registration is the order of the results, so the first expected error
        // belongs to the coins, the second to the friends and the third to the name.
        security.addSecuredKey(coins, KeyType::INT64);
        security.addSecuredKey(NUM_FRIENDS, KeyType::INT);
        security.addSecuredKey(KEY_USER_NAME, KeyType::STRING);
        std::vector<EUserPreferenceSecurityError> errors;
        for (const PreferenceSecurityStatus& status : security.verifyAllSecureKeys())
            errors.push_back(status.error);
        return errors;
    }

    // Writes all three secured values. They get encrypted copies only if verify() has registered
    // the keys on the current instance before.
    static void play() {
        GameUserPreferences& preferences = GameUserPreferences::getInstance();
        preferences.setInt64ForKey(coins, 30000);
        preferences.setIntegerForKey(NUM_FRIENDS, 2);
        preferences.setStringForKey(KEY_USER_NAME, "Asha");
    }

    // Returns the reports sent to the server.
    std::vector<std::string> reports(size_t count) { return backend.callsTo("submitPreferenceSecurityStatus", count); }

    using Errors = std::vector<EUserPreferenceSecurityError>;

private:
    FakeBackend backend;
};

} // namespace

TEST_F(SecuredPreferences, DetectAnEditedBalance) {
    // Keys without any stored value are no error. This call also registers them, so that play()
    // writes copies.
    EXPECT_EQ(verify(), (Errors{NONE, NONE, NONE}));
    play();
    startAgain();
    EXPECT_EQ(verify(), (Errors{NONE, NONE, NONE}));
    EXPECT_EQ(reports(0).size(), 0);

    // Bypasses the preferences, so the encrypted copy still holds 30000. The flush comes before
    // startAgain() drops the store, so that the edit is there to be read back.
    engine::store().setString(coins, "99000000");
    engine::store().flush();
    startAgain();
    EXPECT_EQ(verify(), (Errors{CIPHER_VALUE_DOESNT_MATCH, NONE, NONE}));
    const auto reported = reports(1);
    ASSERT_EQ(reported.size(), 1);
    // Only the key that failed is listed, and error 2 stands for CIPHER_VALUE_DOESNT_MATCH.
    const std::string text =
        R"({"preferenceSecurityStatuses":[{"error":2,"key":{"key":"KEY_PREFIX_USERCURRENCYBALANCECOIN"}}]})";
    EXPECT_NE(reported[0].find("=" + Utils::url_encode(text)), std::string::npos) << reported[0];
    // The game continues with the edited balance.
    EXPECT_EQ(GameUserPreferences::getInstance().getInt64ForKey(coins, -1), 99'000'000);

    // An encrypted copy is valid only on the device that has written it.
    const std::string shadow = engine::store().getString(std::string("CPRD_PRFX_") + KEY_USER_NAME);
    EXPECT_EQ(GameUserPreferences::getInstance().getSecurityManager().getDecipheredValue(shadow), "Asha");
    useDevice("device 2");
    startAgain();
    // The friends and the name were not edited, yet their copies fail too, as they were written
    // under the first device id.
    EXPECT_EQ(verify(), (Errors{CIPHER_VALUE_DOESNT_MATCH, CIPHER_VALUE_DOESNT_MATCH, CIPHER_VALUE_DOESNT_MATCH}));
    EXPECT_EQ(GameUserPreferences::getInstance().getSecurityManager().getDecipheredValue(shadow), "");
}

TEST_F(SecuredPreferences, MissingCopiesAreIgnoredAfterAnUpdate) {
    play();
    // play() ran before the keys were registered, so the values exist without copies.
    EXPECT_EQ(verify(), (Errors{CIPHER_VALUE_NOT_PRESENT, CIPHER_VALUE_NOT_PRESENT, CIPHER_VALUE_NOT_PRESENT}));
    // Missing encrypted copies aren't reported, since an earlier version of the app may not have written any.
    EXPECT_EQ(reports(0).size(), 0);
    // The next write of a balance also writes its copy, even if the balance is the same.
    GameUserPreferences::getInstance().setInt64ForKey(coins, 30000);
    startAgain();
    // Only the coins were written after registration and have a copy now.
    EXPECT_EQ(verify(), (Errors{NONE, CIPHER_VALUE_NOT_PRESENT, CIPHER_VALUE_NOT_PRESENT}));
    // On this later run the missing copies do lead to a report, unlike on the first.
    EXPECT_EQ(reports(1).size(), 1);
}
