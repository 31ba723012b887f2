/*
 * Checks how the device's answer and the saved status decide whether the player is asked for
 * consent and whether the ad SDKs may start. One test runs a table of cases through GDPRHelper.
 * The other follows an answer through GDPRConsentManager, which keeps it as a future event until
 * it is passed on to Java, and then checks that GDPRHelper no longer asks.
 */
#include "Classes/platform/GDPRConsentManager.h"
#include "Classes/platform/GDPRHelper.h"
#include "app_core/events/FutureEventsManager.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

using GameUserPreferencesKeys::GDPR_USER_STATUS;

// The device's answer, the value that an earlier run has saved, and the expected results.
struct Case {
    const char* name;
    int device;
    int stored;
    int status;
    bool asks;
    bool startsAds;
    // The value that is saved afterwards, for the next run.
    int storedAfter;

    // GoogleTest finds this overload through the argument's type and prints the case's name in its
    // messages, not its bytes.
    friend void PrintTo(const Case& c, std::ostream* out) { *out << c.name; }
};

class ConsentStatus : public testing::TestWithParam<Case> {};

} // namespace

TEST_P(ConsentStatus, DecidesIfConsentIsAskedForAndAdsStart) {
    const Case& c = GetParam();
    engine::testing::startTest();
    // The saved status and the device's answer are both set before the helper is used, so that its
    // first decision can take them into account.
    GameUserPreferences::Inst().setIntegerForKey(GDPR_USER_STATUS, c.stored);
    GameRig::answer("isGDPRUser", int32_t{c.device});
    GDPRHelper& helper = GDPRHelper::getInstance();
    EXPECT_EQ(helper.shouldInitAdmobSDKOnAppStart(), c.startsAds);
    EXPECT_EQ(helper.shouldInitUnitySDKOnAppStart(), c.startsAds);
    EXPECT_EQ(helper.getGDPRUserStatus(), c.status);
    EXPECT_EQ(helper.shouldShowGDPRPopup(), c.asks);
    EXPECT_EQ(GameUserPreferences::Inst().getIntegerForKey(GDPR_USER_STATUS, -1), c.storedAfter);
}

// A saved 1 wins over a device that now answers 0. With -1 from both, the player isn't asked, but
// the ads don't start either. The names become parts of the test names, so they must be unique and
// contain no spaces.
INSTANTIATE_TEST_SUITE_P(, ConsentStatus,
                         testing::Values(Case{"Protected", 1, -1, 1, true, false, 1},
                                         Case{"Elsewhere", 0, -1, 0, false, true, 0},
                                         Case{"NoAnswer", -1, -1, -1, false, false, -1},
                                         Case{"KnownIsNotAskedAgain", 0, 1, 1, true, false, 1}),
                         [](const auto& test) { return test.param.name; });

TEST(GDPRConsentManager, KeepsOnlyTheLastAnswer) {
    engine::testing::startTest();
    GameRig::answer("isGDPRUser", int32_t{1});
    GDPRConsentManager& manager = GDPRConsentManager::getInstance();
    manager.takeActionBasedOnUserConsent();
    EXPECT_TRUE(engine::testing::javaCalls().empty()) << "the player hasn't been asked yet";

    manager.createFutureEventForNonGDPRUserWithFullConsent();
    // Replaces the full consent stored just before, so one event of the type is left and not two.
    manager.createFutureEventForGDPRUser({{"analytics_storage", true}});
    EXPECT_EQ(FutureEventsManager::getInstance().getFutureEventsByType(701).size(), 1);
    manager.takeActionBasedOnUserConsent();
    // The answer named just analytics_storage. The three choices it left out must be passed on as
    // false, not omitted.
    const std::map<std::string, bool> told{
        {"ad_personalization", false}, {"ad_storage", false}, {"ad_user_data", false}, {"analytics_storage", true}};
    EXPECT_EQ(std::get<GDPRConsentManager::Choices>(engine::testing::javaCalls().back().arguments.at(0)), told);

    GDPRHelper::getInstance().checkAndSetGDPRUserStatus();
    EXPECT_FALSE(GDPRHelper::getInstance().shouldShowGDPRPopup()) << "the player has answered";
}
