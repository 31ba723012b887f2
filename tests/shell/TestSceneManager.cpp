/*
 * Checks what happens around a change of scene: the life of a table, the music, the signals, the
 * popups, and requests that can't be fulfilled. The tests start the game through GameRig and
 * change scenes with GameRig::open. To see what a table goes through, openTable replaces the
 * game's table class with one that writes a word for each call into a list owned by the test. The
 * music is judged by the sounds that the engine recorded, in the order in which they started.
 */
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppSettings.h"
#include "engine/sound/Sound.h"
#include "tests/GameRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* menuTrack = "sounds/electric_drizzle.mp3";

// Filters the recorded sounds down to music and keeps their order and repetitions, so a track that
// starts twice is listed twice.
std::vector<std::string> musicPlayed() {
    std::vector<std::string> tracks;
    for (const auto& sound : engine::testing::sounds())
        if (sound.music)
            tracks.push_back(sound.path);
    return tracks;
}

// A table that records what happens to it.
class NotedTable : public TableScene {
public:
    explicit NotedTable(std::vector<std::string>& heard) : notes(heard) { notes.emplace_back("made"); }
    ~NotedTable() override { notes.emplace_back("gone"); }
    void addLayersTo(ZvScene&) override { notes.emplace_back("shown"); }
    void connect() override { notes.emplace_back("connects"); }
    void leave() override { notes.emplace_back("left"); }
    void comeToForeground() override { notes.emplace_back("back"); }

private:
    // The list belongs to the test, so the word \"gone\" can still be read after the table was
    // destroyed.
    std::vector<std::string>& notes;
};

// Makes NotedTable the class of the game's tables, and opens one.
void openTable(EGameId game, std::vector<std::string>& notes) {
    *TableScene::makerFor(game) = [&notes] { return std::make_unique<NotedTable>(notes); };
    // The game must be chosen before the scene opens, because the IN_GAME scene has no other hint
    // about which table to make.
    SceneManager::getInst()->setCurrentGameId(game);
    GameRig::open(SceneEnum::IN_GAME);
}

} // namespace

TEST(SceneManager, ATableIsLeftOnceBeforeTheNextScreenOpens) {
    GameRig game;
    game.launchIntoLobby();
    std::vector<std::string> notes;
    openTable(EGameId::POKER, notes);
    engine::testing::toBackground();
    engine::testing::toForeground();
    EXPECT_EQ(SceneManager::getInst()->getCurrentGameId(), EGameId::POKER);
    // When the player leaves, the table calls this function before the scene changes.
    SceneManager::getInst()->disconnectBeforeSceneChage();
    // The table has already been left by the call above. The scene change must not leave it a
    // second time, so \"left\" appears once, and before \"gone\".
    GameRig::open(SceneEnum::MAIN_MENU);
    EXPECT_EQ(notes, (std::vector<std::string>{"made", "shown", "connects", "back", "left", "gone"}));
    EXPECT_EQ(SceneManager::getInst()->getCurrentGameId(), EGameId::INVALID)
        << "leaving the table must clear the chosen game";
}

TEST(SceneManager, PlaysTheMusicOfEachGame) {
    GameRig game;
    game.launchIntoLobby();
    std::vector<std::string> notes;
    openTable(EGameId::POKER, notes);
    // The poker table ends the lobby's music and starts none of its own.
    EXPECT_FALSE(engine::sound::isMusicPlaying());
    for (int i = 0; i < 3; ++i)
        openTable(EGameId::BLACKJACK, notes);
    const std::string jazz = "sounds/bg_poker_jazz_idea_archer.mp3";
    const std::string light = "sounds/bg_freepd_finally_see_the_light.mp3";
    // The first track comes from the lobby and the other three from the blackjack tables, which
    // alternate between two tracks.
    EXPECT_EQ(musicPlayed(), (std::vector<std::string>{menuTrack, light, jazz, light}));
}

TEST(SceneManager, ReportsTheOldAndTheNewScene) {
    std::vector<std::pair<int, int>> started;
    std::vector<std::pair<int, int>> ended;
    // Both signals are connected before the game exists, since the first change happens during the
    // launch.
    const ScopedConnection start =
        SignalManager::onSceneChangeStart.connect([&](int from, int to) { started.emplace_back(from, to); });
    const ScopedConnection end =
        SignalManager::onSceneChangeEnd.connect([&](int from, int to) { ended.emplace_back(from, to); });
    GameRig game;
    game.launchIntoLobby();
    GameRig::open(SceneEnum::MAIN_MENU);
    // 4 stands for the state before the first scene and 2 is the main menu. The launch gives 4 to
    // 0 and then 0 to 2. Opening the menu from the menu is still reported, as 2 to 2.
    const std::vector<std::pair<int, int>> expected{{4, 0}, {0, 2}, {2, 2}};
    EXPECT_EQ(started, expected);
    EXPECT_EQ(ended, expected);
}

TEST(SceneManager, ClosesPopupsWhenTheSceneChanges) {
    GameRig game;
    game.launchIntoLobby();
    zvui::GenericTwoButtonPopupV2::show({.title = "Old", .text = "Of the scene before"});
    EXPECT_EQ(game.popups(), 1);
    GameRig::open(SceneEnum::LOGIN);
    EXPECT_EQ(game.popups(), 0);
    EXPECT_FALSE(game.shows("center_button"));
}

TEST(SceneManager, PopupsDoNotOpenDuringASceneChange) {
    GameRig game;
    game.launchIntoLobby();
    // The lobby asks for the country while it's being built. At that moment, try to open a popup.
    bool asked = false;
    engine::java::answer("PlatformUtilities", "getBillingCountryLocale", [&asked](const auto&) {
        // The exchange sets the flag and returns its old value, so a second question during the
        // same change doesn't open another popup.
        if (!std::exchange(asked, true))
            zvui::GenericTwoButtonPopupV2::show({.title = "Where are you?", .text = "Nobody would see this"});
        return std::string("US");
    });
    GameRig::open(SceneEnum::MAIN_MENU);
    EXPECT_TRUE(asked);
    EXPECT_EQ(game.popups(), 0) << "a hidden popup would block all others";
}

TEST(SceneManager, AnUnavailableSceneChangesNothing) {
    GameRig game;
    game.launch();
    GameRig::open(SceneEnum::LOGIN);
    // 4 is the number reported as the old scene at launch, but it can't be opened.
    for (const int impossible : {7, -1, 4}) {
        GameRig::open(impossible);
        EXPECT_EQ(GameRig::scene(), SceneEnum::LOGIN);
    }
    // The scene number is valid this time, but no table can be opened for this game.
    SceneManager::getInst()->setCurrentGameId(EGameId::LUDO);
    GameRig::open(SceneEnum::IN_GAME);
    game.advance(1);
    game.tap("as_guest");
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU) << "the old screen must still react to touches";
}

TEST(SceneManager, StartsTheMenuMusicOnlyOnce) {
    GameRig game;
    game.launchIntoLobby();
    GameRig::open(SceneEnum::MAIN_MENU);
    // Opening the menu again must let the running track continue, not start it anew.
    EXPECT_EQ(musicPlayed(), std::vector<std::string>{menuTrack});

    AppSettings::getInstance().setBGMusicOn(false);
    SceneManager::getInst()->checkAndPlayBGMusic(false);
    AppSettings::getInstance().setBGMusicOn(true);
    SceneManager::getInst()->checkAndPlayBGMusic(false);
    // One start comes from the lobby and one from the second check, after the setting was on
    // again.
    EXPECT_EQ(musicPlayed().size(), 2) << "the music must start again after it was switched off and on";
}
