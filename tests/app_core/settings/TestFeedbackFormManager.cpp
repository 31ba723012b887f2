/*
 * Tests when a player is invited to fill in the feedback form, which addresses the form opens, and
 * which features are locked by XP. The feedback tests work on shared singletons, so prepare()
 * first puts configuration, preferences and session into a state that earns an invitation, and a
 * test then changes one thing. Calling prepare() again undoes such a change. The locking test uses
 * a plain TEST, and therefore starts the test environment itself.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/FeatureLockManager.h"
#include "app_core/settings/FeedbackFormManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

using namespace GameUserPreferencesKeys;

namespace {

constexpr int64_t now = 1'700'000'000;

// A base class, so that the test starts before the members below read data from the device.
struct FreshDevice {
    FreshDevice() { engine::testing::startTest(); }
};

class FeedbackForm : public testing::Test, FreshDevice {
protected:
    // Runs after the references below are bound, since members are initialised before the
    // constructor's body.
    FeedbackForm() { SessionVariables::getInstance(); }

    // Creates a player who meets all conditions for the invitation.
    void prepare() {
        config.feed_back_form_enabled = true;
        // One higher than the submitted and shown versions stored below, so this form counts as
        // new to the player.
        config.feed_back_form_version = 3;
        config.feed_back_form_url = "https://example.com/form?id=USERID&v=APPVERSION&again=USERID";
        preferences.setInt64ForKey(FEEDBACK_FORM_SUBMITTED_VERSION, 2);
        preferences.setInt64ForKey(FEEDBACK_FORM_INTERNAL_POPUP_SHOWN_FORVERISON, 2);
        // One second more than five days (5 * 86400 = 432000), as exactly five days are not
        // enough.
        preferences.setFirstLaunchServerTimeStamp(now - 432001);
        SessionVariables::getInstance().onSessionStart();
        // Must follow onSessionStart(), which restarts the measured time. 1201 seconds are one
        // more than the 20 minutes that don't suffice.
        engine::testing::moveClocks(1201);
        // Given as text in milliseconds, while the first launch above is stored in seconds.
        config.setValueForKey("server_unix_timestamp", std::to_string(now * 1000));
    }

    AppConfig& config = AppConfig::Ins();
    GameUserPreferences& preferences = GameUserPreferences::getInstance();
    FeedbackFormManager& form = FeedbackFormManager::getInstance();
};

} // namespace

TEST_F(FeedbackForm, InvitesOnlyIfAllConditionsAreMet) {
    prepare();
    EXPECT_TRUE(form.needFeedbackFromUser());
    const std::pair<const char*, std::function<void()>> faults[] = {
        {"no server time", [&] { config.server_unix_timestamp = -1; }},
        {"switched off", [&] { config.feed_back_form_enabled = false; }},
        {"already answered", [&] { preferences.setInt64ForKey(FEEDBACK_FORM_SUBMITTED_VERSION, 3); }},
        {"installed for only five days", [&] { preferences.setFirstLaunchServerTimeStamp(now - 432000); }},
        {"no address", [&] { config.feed_back_form_url = ""; }},
        {"already shown", [&] { form.onInternalPopupOpen(); }},
        {"no version", [&] { config.feed_back_form_version = -1; }},
        {"playing for only 20 minutes",
         [&] {
             // Restarts the session, as the 1201 seconds from prepare() would otherwise count too.
             SessionVariables::getInstance().onSessionStart();
             engine::testing::moveClocks(1200);
         }},
    };
    for (const auto& [name, spoil] : faults) {
        // Repairs what the previous entry spoiled, so that a refusal has only one possible cause.
        prepare();
        spoil();
        EXPECT_FALSE(form.needFeedbackFromUser()) << name;
    }
}

TEST_F(FeedbackForm, OpensWebAddressesOnly) {
    prepare();
    UserDetailManager::initSharedInstance(nullptr);
    // No user id is stored yet, so the address is opened with its placeholders unreplaced.
    form.openForm();
    preferences.setInt64ForKey(KEY_USER_ID_V2, 42);
    form.openForm();
    // With the id 42, both occurrences of USERID are replaced, and APPVERSION becomes 325.
    EXPECT_EQ(engine::testing::openedUrls(),
              (std::vector<std::string>{config.feed_back_form_url, "https://example.com/form?id=42&v=325&again=42"}));
    // Opening the form is enough to end the invitation for this version.
    EXPECT_FALSE(form.needFeedbackFromUser());

    prepare();
    config.feed_back_form_url = "file:///etc/passwd";
    form.openForm();
    // Still the two addresses from above. The refused one doesn't count as an answer either: the
    // submitted version remains the 2 set by prepare().
    EXPECT_EQ(engine::testing::openedUrls().size(), 2);
    EXPECT_EQ(form.getPreviousFeedbackSubmitVersion(), 2);
}

TEST(FeatureLockManager, LocksFeaturesByXPInOneEdition) {
    engine::testing::startTest();
    FeatureLockManager& locks = FeatureLockManager::getInstance();
    GameUserPreferences::getInstance().setInt64ForKey(
        UserCurrencyManager::getInstance().getPrefKeyForCurrencyBalance(ECurrency::XP), 29);
    struct Case {
        int appId;
        bool isEnabled;
        EGameFeature feature;
        bool isLocked;
    };
    // With 29 XP, edition 9 locks online poker and the online variations. The last two rows repeat
    // the poker case with another edition and with locking switched off, and either change unlocks
    // it.
    const Case cases[] = {
        {9, true, EGameFeature::POKER_ONLINE, true},      {9, true, EGameFeature::TEENPATTI_OFFLINE, false},
        {9, true, EGameFeature::TEENPATTI_ONLINE, false}, {9, true, EGameFeature::TPT_VARIATIONS_ONLINE, true},
        {9, true, EGameFeature::MINI_GAME, false},        {9, true, EGameFeature::NONE, false},
        {7, true, EGameFeature::POKER_ONLINE, false},     {9, false, EGameFeature::POKER_ONLINE, false},
    };
    for (const Case& c : cases) {
        AppConfig::Ins().app_id = c.appId;
        locks.setLockingEnabled(c.isEnabled);
        EXPECT_EQ(locks.isLocked(c.feature), c.isLocked) << c.appId << " " << static_cast<int>(c.feature);
    }
}
