/*
 * Checks how the desktop program answers the calls that go to Java on a phone.
 * desktop::answerForJava installs these answers, so each test calls it before it relies on them.
 * The tests then change something through one call and observe it through another: a getter, a
 * signal, the text of reminders.txt or a popup. Results that come by signal or popup are checked
 * only after game.advance.
 */
#include "app_core/events/SignalManager.h"
#include "app_core/settings/PlatformUtilities.h"
#include "desktop/JavaSide.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "tests/lobby/LobbyRig.h"

using Phone = PlatformUtilities;

TEST(Phone, ReturnsTheAnswersThatATesterChose) {
    LobbyRig game;
    game.enter();
    desktop::PhoneAnswers answers;
    // The defaults checked below show that a refused choice leaves the answers as they were.
    for (const char* wrong : {"", "consent", "consent:no", "age:OLD", "age:"})
        EXPECT_FALSE(answers.take(wrong)) << wrong;
    desktop::answerForJava(answers);
    EXPECT_EQ(Phone::isGDPRUser(), 0);
    EXPECT_TRUE(Phone::hasNotificationPermission());
    EXPECT_FALSE(Phone::hasPlayAgeSignalDebugOverride());
    for (const char* choice : {"consent:yes", "notifications:ask", "age:NETWORK_ERROR"})
        EXPECT_TRUE(answers.take(choice)) << choice;
    desktop::answerForJava(answers);
    EXPECT_EQ(Phone::isGDPRUser(), 1);
    EXPECT_TRUE(Phone::hasPlayAgeSignalDebugOverride());

    std::vector<int> told;
    // Keeps only the status, the age and the error, in this order. DECLARED_18_PLUS must therefore
    // end with the age 18 and the error 0.
    const ScopedConnection connection =
        SignalManager::onPlayAgeSignalResult.connect([&told](int status, int age, int, int64_t, const std::string&,
                                                             int error, int64_t) { told = {status, age, error}; });
    Phone::fetchPlayAgeSignals();
    game.advance(0.1);
    EXPECT_EQ(told, (std::vector{4, -1, -3}));
    Phone::testPlayAgeSignals("DECLARED_18_PLUS");
    game.advance(0.1);
    EXPECT_EQ(told, (std::vector{5, 18, 0}));

    // With "notifications:ask", the permission is missing until the game asks for it. It is then
    // granted at once, without a frame in between.
    EXPECT_FALSE(Phone::hasNotificationPermission());
    Phone::askForNotificationPermission();
    EXPECT_TRUE(Phone::hasNotificationPermission());
    Phone::clearAllUserPreferences();
    EXPECT_FALSE(Phone::hasNotificationPermission()) << "clearing all data must reset the permission";
}

TEST(Phone, SavesRemindersInAFile) {
    engine::testing::startTest();
    desktop::answerForJava();
    const auto show = [](const std::string& text, int id) {
        engine::java::callVoid("AppActivity", "showLocalNotification", "(Ljava/lang/String;II)V", text, 3600, id);
    };
    // Runs one frame before reading, so the file may be written later than the call that changes
    // it.
    const auto file = [] {
        engine::testing::step();
        return engine::files::readText(engine::files::writablePath() + "reminders.txt");
    };
    show("A gift", 100);
    show("Come\nback", 1000);
    // Uses the id 100 again, so it must replace "A gift". The line break in "Come\nback" must
    // become a space, or the file would have three lines instead of two.
    show("A better gift", 100);
    EXPECT_EQ(std::ranges::count(file(), '\n'), 2);
    EXPECT_TRUE(file().find(" Come back\n") != std::string::npos &&
                file().find(" A better gift\n") != std::string::npos)
        << file();
    engine::java::callVoid("AppActivity", "cancelLocalNotification", "(I)V", 100);
    EXPECT_TRUE(file().starts_with("1000 ")) << file();
}

TEST(Phone, SimulatesTheInstallationOfAnApp) {
    LobbyRig game({1040, 608});
    game.enter();
    desktop::answerForJava();
    EXPECT_FALSE(Phone::isAppInstalled("com.marigold.blackjack"));
    engine::openUrl("market://details?id=com.marigold.blackjack");
    game.advance(1);
    EXPECT_EQ(game.text("title_label"), "TEST STORE");
    game.savePicture("test_store_page");
    game.tap("right_button");
    game.advance(1);
    EXPECT_TRUE(Phone::isAppInstalled("com.marigold.blackjack"));
    // The plus turns each lambda into a function pointer. Without it, the two would have different
    // types and couldn't share a list.
    for (const auto open : {+[] { engine::openUrl("market://details?id=com.marigold.blackjack"); },
                            +[] { Phone::openGooglePlayStoreReviewPage(false); }}) {
        open();
        game.advance(1);
        game.tap("center_button");
        game.advance(1);
        EXPECT_EQ(game.popups(), 0);
    }
}
