/*
 * Checks the settings popup and the popups around it: switches, language, account deletion and
 * consent. The tests tap widgets by name and then compare the screen with the settings, the stored
 * consent or the answer given in place of the server. Several tables run on one open app, where
 * each row starts from what the last one left, so their order is part of the test. The last two
 * tests open the popups one after another on different screens and save a picture of each.
 */
#include "Classes/platform/GDPRConsentManager.h"
#include "Classes/platform/GDPRPopup3.h"
#include "Classes/platform/SettingsPopupMain.h"
#include "Classes/platform/UserDataDeletionPopup.h"
#include "Classes/platform/unused/GDPRPopup1.h"
#include "Classes/platform/unused/LanguageSelectPopup.h"
#include "Classes/platform/unused/PrivacyPolicyPopup.h"
#include "Classes/platform/unused/TeenPattiSettingsPopup.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/TextField.h"
#include "tests/GameRig.h"
#include "tests/ScreenRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <gtest/gtest.h>

namespace {

// Needs a popup with both a field named textfield_name and a title_label, since the title is what
// gets tapped to leave the field.
void type(const GameRig& game, const std::string& text) {
    game.tap("textfield_name");
    engine::testing::type(text);
    engine::testing::step();
    // A tap next to the field ends the typing.
    game.tap("title_label");
}

// The flag stands for the device's answer, 1 or 0, and is set before the launch. It must decide
// about the consent button in all three editions, whether the player is logged in or not.
void checkButtons(bool isAsked) {
    GameRig game;
    GameRig::answer("isGDPRUser", int32_t{isAsked});
    game.launchIntoLobby();
    bool isLoggedIn = false;
    // Captures the variable by reference, so assigning to it in the loop changes the answer
    // without installing a new one.
    engine::java::answer("FacebookNativeHelperInJava", "isLoggedIn", [&isLoggedIn](const auto&) { return isLoggedIn; });
    for (const int edition : {6, 7, 9})
        for (const bool loggedIn : {false, true}) {
            SCOPED_TRACE(testing::Message() << "edition " << edition << (loggedIn ? ", logged in" : ""));
            AppConfig::Ins().app_id = edition;
            // The login state and the edition are set before the popup opens, and the popup is
            // closed at the end of the round, so every combination gets a new one.
            isLoggedIn = loggedIn;
            SettingsPopupMain::show();
            game.advance(1);
            EXPECT_EQ(game.shows("fblogin"), !loggedIn);
            EXPECT_EQ(game.shows("fblogout"), loggedIn);
            EXPECT_EQ(game.shows("consent_button"), isAsked);
            EXPECT_TRUE(game.shows("account_delete_button"));
            game.tap("close_button");
            game.advance(1);
        }
}

void answerDeletion(int status, const std::string& body) {
    // Copies the status and the body into the function, because it is called after
    // answerDeletion() has returned. It gives this answer to every request, whatever its address,
    // until it is replaced.
    engine::http().setAnswer([=](const engine::RefPtr<engine::HttpRequest>& request) {
        return engine::make<engine::HttpResponse>(request, status, body);
    });
}

} // namespace

TEST(Settings, EachSwitchTakesEffectAtOnce) {
    GameRig game;
    game.launchIntoLobby();
    AppSettings& settings = AppSettings::getInstance();
    // Pairs each check box with the getter of the setting it controls. The getters are called
    // through member pointers, so a new switch needs just another row.
    const std::pair<const char*, bool (AppSettings::*)() const> rows[] = {
        {"game_sound_check_box", &AppSettings::isGameSoundOn},
        {"background_music_check_box_0", &AppSettings::isBGMusicOn},
        {"vibration_check_box", &AppSettings::isVibrationOn},
        {"auto_topoff_check_box", &AppSettings::isAutoBuyInOn},
    };
    SettingsPopupMain::show();
    game.advance(1);
    // Gives the sound switch something to silence. Without a playing effect, the check after the
    // loop could pass although the switch stops nothing.
    GameSoundManager::getInstance().doPlayEffect("sounds/clock_2_ticks.mp3", true, false);
    for (const auto& [box, isOn] : rows) {
        // Compares with the value before the tap, so the rows work for switches that start on as
        // well as for those that start off.
        const bool before = (settings.*isOn)();
        game.tap(box);
        EXPECT_EQ((settings.*isOn)(), !before) << box;
    }
    // Music may go on here, but every other sound must have been stopped by the taps.
    EXPECT_TRUE(std::ranges::all_of(engine::testing::sounds(), [](const auto& s) { return s.music || s.stopped; }));
    // The player must confirm that the safe chat is switched off.
    game.tap("safe_chat_check_box");
    EXPECT_TRUE(settings.isSafeChatOn());
    // Declining comes first, since it leaves the safe chat on for the second round, in which the
    // player agrees.
    for (const bool sure : {false, true}) {
        game.tap("safe_chat_check_box");
        EXPECT_TRUE(settings.isSafeChatOn());
        game.advance(1);
        game.tap(sure ? "left_button" : "right_button");
        game.advance(1);
        EXPECT_EQ(settings.isSafeChatOn(), !sure);
        // The box must agree with the setting. After the player declines, it has to be selected
        // again although it was tapped.
        EXPECT_EQ(dynamic_cast<engine::CheckBox*>(game.node("safe_chat_check_box"))->selected(), !sure);
    }
}

TEST(Settings, OfferLogoutAndConsentInEachEdition) {
    checkButtons(true);
}

TEST(Settings, HideTheConsentButtonIfNoneIsRequired) {
    checkButtons(false);
}

TEST(Settings, ANewLanguageAppliesToTheWholeLobby) {
    GameRig game;
    game.launchIntoLobby();
    // German comes first so that both rows change the language, and English is set again at the
    // end.
    for (const auto& [box, language] :
         {std::pair("german_check_box", ELanguage::GERMAN), std::pair("english_check_box", ELanguage::ENGLISH)}) {
        SettingsPopupMain::show();
        game.advance(1);
        game.tap(box);
        game.advance(1);
        EXPECT_EQ(game.popups(), 0);
        EXPECT_EQ(AppSettings::getInstance().getPreferedLanguage(), language);
        // Reads the lobby that was open all along. The expected word is translated after the
        // switch, so it is in the new language, and finding it shows that the lobby's texts were
        // replaced.
        const auto texts = GameRig::textsOn(engine::runningScene());
        const std::string expected = translated("Friends");
        EXPECT_TRUE(std::ranges::count(texts, expected)) << expected;
    }
}

TEST(AccountDeletion, NeedsTheCodeAndTheServersApproval) {
    GameRig game;
    game.launchIntoLobby();
    UserDataDeletionPopup::show();
    game.advance(1);
    // Looks the button up at each use, so that no pointer is kept while the popup changes.
    const auto confirm = [&] { return dynamic_cast<engine::Widget*>(game.node("center_button")); };
    EXPECT_FALSE(confirm()->enabled());
    // Eight digits must leave the button disabled. The same digits with a 6 at the end enable it.
    type(game, "50274183");
    EXPECT_FALSE(confirm()->enabled());
    type(game, "502741836");
    EXPECT_TRUE(confirm()->enabled());

    // If the server refuses, nothing is deleted.
    answerDeletion(200, R"({"success": false})");
    game.tap("center_button");
    game.settle();
    EXPECT_EQ(game.text("title_label"), "Delete account");

    answerDeletion(200, R"({"success": true})");
    game.tap("center_button");
    game.settle();
    // The title is read after the back key and a tap on the button, so the final message must
    // survive both.
    game.back();
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.text("title_label"), "Data Deleted");
}

TEST(Consent, IsStoredAsAnswered) {
    // The last three rows depend on the order: the third leaves true, a tap makes it false, the
    // next tap makes it true, and saving without a tap keeps it.
    const std::tuple<std::vector<std::string>, bool> rows[] = {
        {{"button_accept_all_1"}, true},
        {{"button_reject_all_1"}, false},
        {{"button_customize", "button_accept_all_2"}, true},
        // The check box starts with the previous answer, so a tap reverses it.
        {{"button_customize", "google_analytics_consent_check_box", "button_pref"}, false},
        {{"button_customize", "google_analytics_consent_check_box", "button_pref"}, true},
        {{"button_customize", "button_pref"}, true},
    };
    ScreenRig rig;
    for (const auto& [taps, recorded] : rows) {
        GDPRPopup3::show();
        rig.advance(3);
        // The back key must not close the popup without an answer, otherwise the taps that follow
        // would find no buttons.
        rig.back();
        for (const std::string& name : taps)
            rig.tap(name);
        rig.advance(0.2);
        EXPECT_EQ(rig.popups(), 0);
        EXPECT_EQ(GDPRConsentManager::getInstance().getConsentstatus("analytics_storage"), recorded) << taps.back();
    }
}

// Saves pictures to be checked by a person, also in the language with the longest texts.
static void takePictures(engine::Size size, ELanguage language, const std::string& end) {
    ScreenRig rig({.screen = size, .draws = true, .language = language});
    rig.mayMiss("fblogin");
    // Waits for the popup to come to rest, saves it and then removes all popups, so that the next
    // picture shows nothing of this one.
    const auto picture = [&](const std::string& name) {
        rig.advance(3);
        // The ending keeps the pictures of the two screens from overwriting each other.
        rig.savePicture("settings_" + name + "_" + end);
        PopupManager::getInstance()->removeAll();
        rig.advance(0.2);
    };
    SettingsPopupMain::show();
    picture("main");
    UserDataDeletionPopup::show();
    picture("deletion");
    GDPRPopup3::show();
    picture("consent");
    // Has to be opened again, because taking the first picture removed it. The second page is
    // reached through the button.
    GDPRPopup3::show();
    rig.advance(0.5);
    rig.tap("button_customize");
    picture("consent_2");
    GDPRPopup1::show();
    rig.advance(0.5);
    // Saved directly and not through picture(), which would remove the popup before its button can
    // be tapped.
    rig.savePicture("settings_old_consent_1_" + end);
    rig.tap("button_yes");
    picture("old_consent_2");
    LanguageSelectPopup::show();
    picture("language");
    PrivacyPolicyPopup::show();
    picture("privacy");
    TeenPattiSettingsPopup::show();
    picture("older");
    zvui::GenericTwoButtonPopupV2::showTextOnlyPopup("csd_resources/faq_popup.csb", -1);
    picture("questions");
}

TEST(Settings, AllPopupsOpenOnASmallScreen) {
    takePictures({1040, 608}, ELanguage::GERMAN, "de");
}

TEST(Settings, AllPopupsOpenOnAWidePhone) {
    takePictures({2400, 1080}, ELanguage::ENGLISH, "wide");
}
