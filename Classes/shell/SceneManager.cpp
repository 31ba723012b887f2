/*
 * Switches the app between the loading, login, main menu and table screens. changeScene() refuses
 * what can't be built, drops what belongs to the old screen, builds the new one and then reports
 * the change. Most steps read currentScene, so it is set before the music, the teardown and the
 * build. A screen is a fresh scene with its content at the bottom, popups above it and toasts on
 * top. At a table, the content and the connection belong to a TableScene, which must be left
 * before another one replaces it.
 */
#include "Classes/shell/SceneManager.h"

#include "Classes/lobby/MainMenuLayer.h"
#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/FirebaseHelper.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/shell/LoadingLayer.h"
#include "Classes/shell/LoginLayer.h"
#include "Classes/table/GameManager.h"
#include "Classes/ui/popups/ComingSoon.h"
#include "Classes/ui/popups/ToastLayer.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/WorldTourPopup.h"
#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/drawing/Textures.h"
#include "engine/input/TouchDispatcher.h"

namespace {

constexpr const char* menuTrack = "sounds/electric_drizzle.mp3";
constexpr float menuVolume = 0.3f;
constexpr std::array blackjackTracks = {"sounds/bg_poker_jazz_idea_archer.mp3",
                                        "sounds/bg_freepd_finally_see_the_light.mp3"};
constexpr float blackjackVolume = 0.1f;

// Played when a Blackjack table opens.
constexpr const char* crowd = "sounds/crowd_sound1.mp3";
constexpr float crowdDelay = 1;

} // namespace

SceneManager::SceneManager() : currentScene(SceneEnum::NONE), previousScene(SceneEnum::NONE) {}

SceneManager* SceneManager::getInst() {
    // Never destroyed, since nodes and threads that end after main() may still use it.
    static auto* instance = new SceneManager;
    return instance;
}

void SceneManager::changeScene(int number) {
    // Checked before anything changes, so a refusal leaves the current screen, its table and its
    // music as they were.
    if (!canBuild(number)) {
        engine::log("SceneManager: scene %d cannot be built", number);
        sayComingSoon();
        return;
    }
    SignalManager::onSceneChangeStart(currentScene, number);
    previousScene = currentScene;
    currentScene = number;

    // Forget the old screen's layers now, so that nothing is added to them. The player wouldn't see it.
    removeAllTouchCallbacksOnCurrentScene();
    // Toasts requested from here until startScene() are dropped, because showToastMessage() finds
    // no layer.
    toastLayer = nullptr;
    popupLayer = nullptr;
    mainMenuLayer = nullptr;
    // Needs the new value of currentScene to pick the right track.
    checkAndPlayBGMusic(true);
    // The old table has to be left before build(), since buildTable() overwrites the pointer to
    // it.
    disconnectBeforeSceneChage();
    // Comes before build(), because buildMainMenu() may open the world tour popup, which has to
    // stay.
    PopupManager::getInstance()->removeAll();

    build();
    engine::TouchDispatcher::instance().ignoreDoubleTap();

    FirebaseHelper& analytics = FirebaseHelper::getInstance();
    if (currentScene == SceneEnum::IN_GAME)
        analytics.setLastGamePlayed(getCurrentGameId());
    analytics.logEventsOnSceneChange();
    playSceneEnterSound();
    // Runs after build(), so that textures the new screen shares with the old one are in use again
    // and stay loaded.
    purgeTextures();
    SignalManager::onSceneChangeEnd(previousScene, currentScene);
    SignalManager::analytics_logCurrentScreenAndClassChange();
}

bool SceneManager::canBuild(int number) {
    // A table needs a maker for the current game. Numbers that aren't listed here, such as NONE,
    // are refused.
    if (number == SceneEnum::IN_GAME)
        return TableScene::makerFor(getCurrentGameId()) != nullptr;
    return number == SceneEnum::LOADING || number == SceneEnum::LOGIN || number == SceneEnum::MAIN_MENU;
}

void SceneManager::build() {
    if (currentScene == SceneEnum::IN_GAME) {
        buildTable();
        return;
    }
    // Tables have returned above, so the connection context and running effects are kept when a
    // table opens.
    clearConnectionContext();
    GameSoundManager::getInstance().stopAllEffects();
    switch (currentScene) {
    case SceneEnum::LOADING:
        showScreen(LoadingLayer::create());
        break;
    case SceneEnum::LOGIN:
        showScreen(LoginLayer::create());
        break;
    // canBuild() has let through only four screens, so the one left is the main menu.
    default:
        buildMainMenu();
    }
}

void SceneManager::buildMainMenu() {
    UserCurrencyManager::getInstance().flushPendingSyncs();
    FacebookHelper::Ins().clearFacebookIDIfLoggedOut();
    const auto menu = MainMenuLayer::create();
    // This raw pointer stays valid because the scene keeps the menu alive. changeScene() clears it
    // before the next screen is built.
    mainMenuLayer = menu.get();
    showScreen(menu);

    // If the player returns from a table of the world tour, open its map at that location.
    SagaMapManager& worldTour = SagaMapManager::getInstance();
    if (worldTour.currentLocationId >= 0) {
        WorldTourPopup::show();
        worldTour.locationIdToFocus = worldTour.currentLocationId;
        // Reset, so that the map opens once per return. With location 4, the map focuses on 4 and
        // this becomes -1, so the next visit to the menu skips the block. Location 0 counts as a
        // real one.
        worldTour.currentLocationId = -1;
    }
    if (const auto tournaments = SitNGoConfigManager::getInstance())
        tournaments->currentConfig = nullptr;
}

void SceneManager::buildTable() {
    SessionVariables& session = SessionVariables::getInstance();
    // Clears what an earlier tournament left in the session, before the new table can read it.
    session.tournamentOverShown = false;
    session.lastTournamentRank = -1;

    startScene();
    // The pointer is used without a test because changeScene() has already checked it through
    // canBuild().
    table = (*TableScene::makerFor(getCurrentGameId()))();
    table->addLayersTo(*scene);
    addUpperLayers();
    // Connects last, when the layers are in the scene and have their manager, and getGameManager()
    // already returns it.
    table->connect();
}

void SceneManager::startScene() {
    scene = ZvScene::create();
    engine::showScene(scene);
    // Both layers are only created here. The screen's content must be added before them, or it
    // would cover them.
    popupLayer = ZvLayer::create();
    toastLayer = ToastLayer::create();
}

void SceneManager::addUpperLayers() {
    scene->addChild(popupLayer);
    scene->addChild(toastLayer);
}

void SceneManager::showScreen(const engine::RefPtr<ZvLayer>& screen) {
    startScene();
    scene->addChild(screen);
    addUpperLayers();
}

// Does nothing if no table is open. Afterwards, getGameManager() and the getters of the table's
// layers return null.
void SceneManager::disconnectBeforeSceneChage() {
    if (table)
        table->leave();
    table = nullptr;
}

// Runs the task at once if there is no table, otherwise the next time the manager's signal fires,
// and only once.
void SceneManager::whenCardsLieOpen(const std::function<void()>& task) {
    const auto manager = getGameManager();
    if (!manager)
        return task();
    // The handler needs its own connection, which doesn't exist until connect() returns, so both
    // share this holder. The handler's copy also keeps the connection open after this function
    // ends.
    const auto once = std::make_shared<ScopedConnection>();
    *once = manager->onCardsLieOpen.connect([once, task] {
        // Disconnects first, so that the task isn't run again if it makes the signal fire.
        once->disconnect();
        task();
    });
}

void SceneManager::reportAbuse(int64_t clientId, int64_t userId) {
    if (const auto manager = getGameManager())
        manager->sendReportAbuseMsg(clientId, userId);
}

void SceneManager::applicationWillEnterForeground() {
    if (table)
        table->comeToForeground();
    AssetDownloadQueueV2::inst().clearVersionHistoryFromPreferences();
    CDNCentralConfigManager::getInstance().checkAndDownloadCentralConfig();
}

void SceneManager::playSceneEnterSound() {
    if (currentScene == SceneEnum::IN_GAME && getCurrentGameId() == EGameId::BLACKJACK && table)
        GameSoundManager::getInstance().playEffectAfterDelay(crowd, scene, crowdDelay);
}

// The player's music setting comes first, then the game. A track passed by the caller overrides
// neither of them.
void SceneManager::checkAndPlayBGMusic(bool advanceTrack, const std::string& track) {
    GameSoundManager& sounds = GameSoundManager::getInstance();
    const bool inMenus = currentScene != SceneEnum::IN_GAME;
    if (!AppSettings::getInstance().isBGMusicOn())
        return sounds.pauseBackgroundMusic();
    // Only Blackjack tables have music.
    if (!inMenus && getCurrentGameId() != EGameId::BLACKJACK)
        return sounds.endBackgroundMusic();
    // The counter only grows, and the remainder below picks the track. It starts at 0, so with
    // music on, the first Blackjack table gets 1 % 2 = 1, the second track, and the next one 2 % 2
    // = 0, the first.
    if (!inMenus && advanceTrack)
        ++blackjackTrack;
    std::string wanted = inMenus ? menuTrack : blackjackTracks[blackjackTrack % blackjackTracks.size()];
    if (!track.empty())
        wanted = track;
    // Loading, login and the main menu share a track, which plays on without a restart when the
    // player moves between them.
    if (sounds.isBackgroundMusicPlaying() && sounds.getCurrentBackgroundMusic() == wanted)
        return;
    const float volume = inMenus ? menuVolume : blackjackVolume;
    // Set on both sides of the start, so that the track neither begins at the last screen's level
    // nor keeps one that starting it may have set.
    sounds.setBackgroundMusicVolume(volume);
    sounds.playBackgroundMusic(wanted);
    sounds.setBackgroundMusicVolume(volume);
}

void SceneManager::removeAllTouchCallbacksOnCurrentScene() {
    if (engine::Scene* running = engine::runningScene())
        running->removeListeners();
}

void SceneManager::purgeTextures() {
    engine::purgeUnusedTextures();
}

void SceneManager::showToastMessage(const std::string& text, float duration, float delay, EToastStyle style,
                                    bool standalone, const std::vector<uint16_t>& cardIds, engine::Vec2 position,
                                    EToastAnimType animType) {
    // The cast relies on startScene(), which puts a ToastLayer here.
    if (auto* toasts = static_cast<ToastLayer*>(toastLayer.get()))
        toasts->showToastMessage(text, duration, delay, style, standalone, cardIds, position, animType);
}
