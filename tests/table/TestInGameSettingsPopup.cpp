/*
 * Opens the settings popup at a table and checks that a switch changes one setting and that an
 * entry leads to the right place. The settings are read as one string of digits, so a switch that
 * also touched another setting would be noticed. Entries that raise a signal are recorded in the
 * order of the taps, while leaving for the lobby is judged by the current scene.
 */
#include "Classes/table/InGameSettingsPopup.h"

#include "Classes/table/AppSpecificSignalManager.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "tests/table/TableRig.h"

namespace {

// Returns 1 or 0 for each of these settings: chat, emojis, sound, music, voice.
std::string settings() {
    const AppSettings& all = AppSettings::getInstance();
    std::string text;
    for (const bool on :
         {all.isChatOn(), all.isEmojisOn(), all.isGameSoundOn(), all.isBGMusicOn(), all.isInGameVoiceSoundOn()})
        text += on ? '1' : '0';
    return text;
}

TEST(InGameSettingsPopup, EachSwitchChangesItsOwnSetting) {
    // Each row holds a check box, the settings expected once it is off, and the toast. The emoji
    // box, for example, clears only the second digit and gives "10111".
    const std::tuple<const char*, const char*, const char*> switches[] = {
        {"chat_check_box", "01111", "Chat : Off"},   {"emoji_check_box", "10111", "Emojis : Off"},
        {"sound_check_box", "11011", "Sound : Off"}, {"music_check_box", "11101", "Music : Off"},
        {"voice_check_box", "11110", "Voice : Off"},
    };
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    InGameSettingsPopup::show();
    rig.advance(1);
    ASSERT_EQ(settings(), "11111");
    for (const auto& [box, after, toast] : switches) {
        rig.tap(box);
        EXPECT_EQ(settings(), after);
        EXPECT_EQ(rig.textsOn(rig.node(box)).back(), "Off");
        EXPECT_EQ(rig.textsOn(TableRig::scenes().getToastLayer()), std::vector<std::string>{toast});
        // The toast layer is expected to hold exactly one text, so the old toast needs time to go
        // before the next box is tapped.
        rig.advance(4);
        rig.tap(box);
        EXPECT_EQ(settings(), "11111");
        rig.advance(4);
    }
    // Switching the sound off must also stop an effect that is already playing. Music is exempt
    // from the check below because it has its own switch.
    GameSoundManager::getInstance().doPlayEffect("sounds/clock_2_ticks.mp3", true, false);
    rig.tap("sound_check_box");
    EXPECT_TRUE(std::ranges::all_of(engine::testing::sounds(), [](const auto& s) { return s.music || s.stopped; }));
}

TEST(InGameSettingsPopup, EachEntryOpensItsScreen) {
    TableRig rig;
    std::vector<std::string> asked;
    using Signals = AppSpecificSignalManager;
    // The handlers write to the local vector by reference. The connections are declared after it
    // and so end before it is destroyed.
    const ScopedConnection info = Signals::onHUDInfoClick.connect([&] { asked.push_back("info"); });
    const ScopedConnection ranking = Signals::onHUDHandRankingClick.connect([&] { asked.push_back("ranking"); });
    const ScopedConnection friends = Signals::onHUDFriendsButtonClick.connect([&] { asked.push_back("friends"); });
    rig.sitDown(2, TableRig::state(2));
    GameUserPreferences::Inst().setFriendSectionNotificationPending(true);
    const auto open = [&rig] {
        InGameSettingsPopup::show();
        rig.advance(1);
    };
    // There is news about friends. The icon for it is shown until the player opens the list of friends.
    for (const char* entry : {"table_info", "hand_ranking", "friends"}) {
        open();
        EXPECT_TRUE(rig.shows("notif_icon"));
        // The friends entry has to be the last of the three: tapping it ends the news, and a later
        // pass would no longer find the icon.
        rig.tap(entry);
        rig.advance(1);
    }
    EXPECT_EQ(asked, (std::vector<std::string>{"info", "ranking", "friends"}));

    // Set the game before the popup is opened, so that the popup is built for Chaadar.
    TableRig::scenes().setCurrentGameId(EGameId::CHAADAR);
    open();
    EXPECT_FALSE(rig.shows("hand_ranking")) << "Chaadar has no hand ranking";
    rig.tap("exit_to_lobby");
    rig.advance(1);
    // Leaving has to be confirmed. The right button keeps the player at the table, and the left
    // one, tapped further down, takes them to the main menu.
    rig.tap("right_button");
    rig.advance(1);
    EXPECT_EQ(TableRig::scenes().getCurrentScene(), SceneEnum::IN_GAME);
    open();
    rig.tap("exit_to_lobby");
    rig.advance(1);
    rig.tap("left_button");
    EXPECT_EQ(TableRig::scenes().getCurrentScene(), SceneEnum::MAIN_MENU);
}

} // namespace
