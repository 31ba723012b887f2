/*
 * Checks the social login from the request to the stored name and id, with the tests playing the
 * Java side. A login takes three steps: the request, nativeOnLogin, which makes the helper ask for
 * the profile, and nativeOnAPI, whose /me response is stored and announced. The fixture answers
 * isLoggedIn from a member, delivers the callbacks on another thread and records the resulting
 * signals in order. Tests change that member before the callback that should see the new state.
 */
#include "Classes/platform/FacebookHelper.h"

#include "app_core/events/SignalManager.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* javaClass = "FacebookNativeHelperInJava";
using GameUserPreferencesKeys::KEY_FACEBOOK_ID;
using GameUserPreferencesKeys::KEY_USER_NAME;

// A phone with the SDK of the social login. Records the signals that the game receives.
class SocialLogin : public testing::Test {
protected:
    SocialLogin() {
        game.launch();
        // The member is read at each call, so a test can end the session just by assigning
        // loggedIn, without the game being told.
        engine::java::answer(javaClass, "isLoggedIn", [this](const auto&) { return loggedIn; });
        GameUserPreferences::Inst().setStringForKey(KEY_USER_NAME, "Guest12");
        connections.emplace_back(SignalManager::onFacebookLogin.connect([this] { heard.emplace_back("login"); }));
        connections.emplace_back(SignalManager::onFacebookLogout.connect([this] { heard.emplace_back("logout"); }));
        // The text is appended to the prefix, so a success without a text is recorded as "yes "
        // with a trailing space.
        connections.emplace_back(SignalManager::onFacebookLoginResponse.connect(
            [this](bool ok, const std::string& text) { heard.push_back((ok ? "yes " : "no ") + text); }));
        connections.emplace_back(SignalManager::handleFacebookUserInfoResponse.connect(
            [this](bool, const std::string&) { heard.emplace_back("info"); }));
    }

    // Simulates a call from Java on another thread, as on a phone, and runs a frame.
    template <typename... A>
    void javaCalls(const char* method, const A&... arguments) {
        // Waiting for the thread keeps the arguments alive, which it captures by reference, and
        // completes the delivery before the frame runs. The effects can therefore be checked as
        // soon as this function returns.
        std::thread([&] { EXPECT_TRUE(engine::java::deliver(javaClass, method, arguments...)); }).join();
        engine::testing::step();
    }
    // Empties the list as well, so each check sees only the signals since the previous one.
    std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }
    static std::string stored(std::string_view key) { return GameUserPreferences::Inst().getStringForKey(key, ""); }
    static int callsOf(const std::string& method) {
        return static_cast<int>(std::ranges::count_if(engine::testing::javaCalls(), [&](const auto& call) {
            return call.className == javaClass && call.method == method;
        }));
    }

    using Heard = std::vector<std::string>;
    GameRig game;
    bool loggedIn = false;
    Heard heard;
    // Declared last and therefore destroyed first, so the handlers are disconnected before the
    // list they write to is gone.
    std::vector<ScopedConnection> connections;
};

} // namespace

TEST_F(SocialLogin, LoginStoresTheNameAndLogoutRemovesIt) {
    FacebookHelper::Ins().doLoginAndFetchUserInfo();
    EXPECT_EQ(callsOf("loginWithReadPermissions"), 1);
    loggedIn = true;
    javaCalls("nativeOnLogin", true, "");
    EXPECT_EQ(callsOf("callMyGraphAPI"), 1);
    javaCalls("nativeOnAPI", "/me", R"({"id": "1007", "name": "Zoë"})");
    // The result of the login comes before the login itself, and the profile is announced only
    // once it has arrived.
    EXPECT_EQ(takeHeard(), (Heard{"yes ", "login", "info"}));
    EXPECT_EQ(stored(KEY_USER_NAME), "Zoë");
    EXPECT_EQ(FacebookHelper::Ins().getFacebookId(), "1007");

    // The name and id are already known, so they aren't reported again.
    javaCalls("nativeOnLogin", true, "");
    // The same id comes with a slightly different name, which shows that the stored name isn't
    // overwritten.
    javaCalls("nativeOnAPI", "/me", R"({"id": "1007", "name": "Zoe"})");
    EXPECT_EQ(takeHeard(), (Heard{"yes ", "login"}));
    EXPECT_EQ(stored(KEY_USER_NAME), "Zoë");

    loggedIn = false;
    FacebookHelper::Ins().logout();
    EXPECT_EQ(takeHeard(), Heard{"logout"});
    EXPECT_EQ(stored(KEY_FACEBOOK_ID), "");
    EXPECT_NE(stored(KEY_USER_NAME), "Zoë") << "a guest again";

    // A slow network can still deliver the profile that was requested before the logout.
    javaCalls("nativeOnAPI", "/me", R"({"id": "1007", "name": "Zoë"})");
    EXPECT_TRUE(heard.empty());
    EXPECT_NE(stored(KEY_USER_NAME), "Zoë");
}

TEST_F(SocialLogin, ForgetsTheLastPersonWhenSomebodyElseLogsIn) {
    // Stops before the profile arrives, so a test can look at the state in between.
    const auto logIn = [this] {
        FacebookHelper::Ins().doLoginAndFetchUserInfo();
        loggedIn = true;
        javaCalls("nativeOnLogin", true, "");
    };
    // In the second round the session ends without a call to logout(), so the next login itself
    // has to discard the old id.
    for (const bool isLogout : {true, false}) {
        SCOPED_TRACE(isLogout ? "after a logout" : "after a session that ended by itself");
        logIn();
        javaCalls("nativeOnAPI", "/me", R"({"id": "1007", "name": "Ann"})");
        loggedIn = false;
        if (isLogout)
            FacebookHelper::Ins().logout();

        logIn();
        // If the old id were still there, the new session would count as that of person 1007 until
        // the profile arrives.
        EXPECT_EQ(FacebookHelper::Ins().getFacebookId(), "") << "the response to /me hasn't arrived yet";
        javaCalls("nativeOnAPI", "/me", R"({"id": "1008", "name": "Bob"})");
        EXPECT_EQ(FacebookHelper::Ins().getFacebookId(), "1008");
        EXPECT_EQ(stored(KEY_USER_NAME), "Bob");
        loggedIn = false;
    }
    // Two rounds with two logins each make four requests for the profile.
    EXPECT_EQ(callsOf("callMyGraphAPI"), 4);
}

// The session has expired, and the player changes the picture. The server must not take the guest's name for that of a
// new player later.
TEST_F(SocialLogin, ReportsTheEndOfTheSessionTogetherWithTheGuestsName) {
    loggedIn = true;
    javaCalls("nativeOnAPI", "/me", R"({"id": "1007", "name": "Ann"})");
    // Lets the requests caused by the login finish, so that the function installed below records
    // only the later update.
    game.settle(0);
    std::string reported;
    engine::http().setAnswer([&reported](const engine::RefPtr<engine::HttpRequest>& request) {
        if (request->url().find("createOrUpdate") != std::string::npos)
            reported = request->url();
        // Only the address matters here, so the response needs no valid HTTP status.
        return engine::make<engine::HttpResponse>(request, -1);
    });
    loggedIn = false;
    // The changed picture causes an update to the server, and by then the helper must have noticed
    // that the session is over.
    SignalManager::onProfilePicChanged();
    game.settle(0);
    // The function refers to the local variable above, so it must be removed before the test
    // returns.
    engine::http().setAnswer({});
    // The id must be sent as an empty parameter and not be left out.
    EXPECT_NE(reported.find("facebookId=&"), std::string::npos) << reported;
    EXPECT_NE(reported.find("name=Guest"), std::string::npos) << reported;
}

TEST_F(SocialLogin, InvalidResponsesChangeNothing) {
    loggedIn = true;
    // In this order: another path, an array instead of an object, text that is cut off, a missing
    // id, and an id that is a number instead of a string.
    const std::pair<const char*, const char*> answers[] = {
        {"/friends", R"({"id": "1"})"}, {"/me", "[]"},           {"/me", "{"},
        {"/me", R"({"name": "X"})"},    {"/me", R"({"id": 7})"},
    };
    for (const auto& [path, response] : answers)
        javaCalls("nativeOnAPI", path, response);
    EXPECT_TRUE(heard.empty());
    EXPECT_EQ(stored(KEY_FACEBOOK_ID), "");
    EXPECT_EQ(stored(KEY_USER_NAME), "Guest12");

    javaCalls("nativeOnAPI", "/me", R"({"id": "9"})");
    // A response with an id but no name is accepted. The helper then returns a name of its own,
    // while the stored one stays as it was.
    EXPECT_EQ(FacebookHelper::Ins().getUserName(), "Brisvale");
    EXPECT_EQ(stored(KEY_USER_NAME), "Guest12") << "the placeholder name must not be stored";
}

TEST_F(SocialLogin, ReportsRefusedAndGrantedPermissions) {
    javaCalls("nativeOnPermission", false, "not now");
    EXPECT_EQ(takeHeard(), Heard{"no not now"});
    // A refusal is passed on with its text, whereas a granted permission leads to a request for
    // the profile.
    javaCalls("nativeOnPermission", true, "");
    EXPECT_EQ(callsOf("callMyGraphAPI"), 1);
}

TEST_F(SocialLogin, RejectsUserIdsThatCouldBePaths) {
    const std::string folder = engine::files::writablePath() + "facebook/";
    // This file lies just above the folder with the pictures, so "../secret" would be found if the
    // id were used as a path without a check.
    engine::files::writeText(engine::files::writablePath() + "secret", "x");
    FacebookHelper& helper = FacebookHelper::Ins();
    EXPECT_FALSE(helper.isProfilePicPresentForUserId("1007"));
    // The existence of a folder named after the id is enough to count as a picture.
    engine::files::makeDirectory(folder + "1007");
    EXPECT_TRUE(helper.isProfilePicPresentForUserId("1007"));
    // The empty id and "." would both lead to the parent folder, which exists by now, so testing
    // for existence alone would accept them.
    for (const char* id : {"../secret", "", ".", "a/b", "1007?", "é"})
        EXPECT_FALSE(helper.isProfilePicPresentForUserId(id)) << id;
}
