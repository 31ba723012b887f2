/*
 * Tests who the local player is to the server and to others: name, picture, social account and
 * referral code. Setters change the stored values, while signals such as onNameChanged cause the
 * createOrUpdateV2 request that reports them. Names are cleaned when they are stored, and a guest
 * name takes over if nothing usable is left. The simulated social login is shared with the
 * manager, so a test changes its id before it raises the matching signal.
 */
#include "app_core/account/UserDetailManager.h"
#include "engine/device/Java.h"
#include "tests/app_core/account/AccountTest.h"
#include "tests/app_core/account/SocialLogin.h"

using namespace GameUserPreferencesKeys;

namespace {

class Identity : public AccountTest {
protected:
    // The manager gets a pointer to login, which therefore has to outlive its use by the manager.
    Identity() { UserDetailManager::initSharedInstance(&login); }
    UserDetailManager& user() { return *UserDetailManager::inst(); }

    SocialLogin login;
};

TEST_F(Identity, FirstStartRegistersAGuest) {
    answer("createOrUpdateV2", R"({"userId":42,"existingUser":false})");
    engine::java::answer("PlatformUtilities", "getDeviceId1", [](const auto&) { return "device-of-the-test"; });
    // A fixed random number makes the guest name predictable: 24821 gives Guest4821.
    engine::testing::nextRandom({24821});
    user().createNewUserOnGameStartIfNeeded();
    settle();

    EXPECT_EQ(user().getName(), "Guest4821");
    EXPECT_EQ(user().getPreviousGuestName(), "Guest4821");
    EXPECT_EQ(user().getProfilePicId(), 3);
    EXPECT_EQ(user().getUserId(), 42);
    ASSERT_EQ(sent("createOrUpdateV2").size(), 1U);
    // Values that aren't known yet are sent empty, not left out. The closing & makes the match
    // exact, so "id2=&" can't match an id2 that has a value.
    for (const char* parameter : {"id1=device-of-the-test&", "id2=&", "email=&", "facebookId=&", "name=Guest4821&",
                                  "profilePicId=3&", "profilePicId2=3&", "osType=1&", "useFacebookIdInProfilePic=1"})
        EXPECT_NE(sent("createOrUpdateV2")[0].find(parameter), std::string::npos) << parameter;
}

TEST_F(Identity, FacebookLogoutRestoresTheGuestName) {
    answer("createOrUpdateV2", R"({"userId":42})");
    user().setNameInPreferences("Ana");
    // The guest name is remembered separately, because the name from the social account is about
    // to replace the current one.
    user().setPreviousGuestName("Ana");
    SignalManager::onNameChanged();

    login.id = "fb7";
    user().setNameInPreferences("Ana Lima");
    GameUserPreferences::Inst().setStringForKey(KEY_FACEBOOK_ID, "fb7");
    // The picture changes before the login is announced, so this request must still say that the
    // Facebook picture isn't used.
    SignalManager::onProfilePicChanged();
    EXPECT_EQ(user().getFacebookIdForProfilePic(), "");
    SignalManager::onFacebookLogin();
    EXPECT_EQ(user().getFacebookIdForProfilePic(), "fb7");

    login.id.clear();
    SignalManager::onFacebookLogout();
    // With a remembered guest name no new one is made up: Ana returns, not Guest and a number.
    user().setGuestName();
    EXPECT_EQ(user().getName(), "Ana");
    settle();
    const auto calls = sent("createOrUpdateV2");
    // The four signals cause one request apiece: name, picture, login and logout, in this order.
    // Setting a name alone sends nothing.
    ASSERT_EQ(calls.size(), 4U);
    EXPECT_NE(calls[1].find("useFacebookIdInProfilePic=0"), std::string::npos);
    EXPECT_NE(calls[2].find("facebookId=fb7&"), std::string::npos);
    EXPECT_NE(calls[3].find("facebookId=&"), std::string::npos);
}

TEST_F(Identity, AnInvalidNameIsReplacedWithAGuestName) {
    // In the last name the apostrophes and the malformed byte are removed, which leaves nothing.
    for (const std::string& name : {std::string("   "), std::string("\x01"), std::string("'\xff'")}) {
        user().setNameInPreferences(name);
        EXPECT_TRUE(user().getName().starts_with("Guest"));
    }
}

// The name comes from the player's social account, and other players see it.
TEST_F(Identity, RemovesOnlyForbiddenCharactersFromNames) {
    // Unlike a failed check, cleaning keeps what it can. The sixth space is dropped, so "f g"
    // becomes "fg", and 60 letters are cut to 50.
    const std::pair<std::string, std::string> cases[] = {
        {"Kevin O'Brien", "Kevin OBrien"},
        {"Zoë \"Ace\"\t\xff", "Zoë Ace"},
        {"a b c d e f g", "a b c d e fg"},
        {std::string(60, 'a'), std::string(50, 'a')},
    };
    for (const auto& [given, kept] : cases) {
        user().setNameInPreferences(given);
        EXPECT_EQ(user().getName(), kept);
    }
}

TEST_F(Identity, IgnoresMalformedReferralCodes) {
    // The order matters: nothing is stored when the first code is rejected, so the result is
    // empty. Once aB3xZ9 is stored, codes of 3, 11 or 0 characters leave it in place.
    const std::pair<const char*, const char*> cases[] = {
        {"ab-12", ""}, {"aB3xZ9", "aB3xZ9"}, {"abc", "aB3xZ9"}, {"abcdefghijk", "aB3xZ9"}, {"", "aB3xZ9"},
    };
    for (const auto& [code, kept] : cases) {
        engine::java::answer("PlatformUtilities", "getReferralCodeFromPlaystore",
                             [code = std::string(code)](const auto&) { return code; });
        user().checkAndSetReferralCodeFromPlaystore();
        EXPECT_EQ(user().getReferralCodeFromPlaystore(), kept) << code;
    }
}

} // namespace
