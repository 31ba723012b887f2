/*
 * Starts the game and reacts to what happens to its window. onLaunch() goes from services and
 * files to the window, the configuration, consent and ads, and ends with the loading scene. Later
 * steps use what earlier ones have set up, so the order matters. Entering the background saves
 * pending work and stops the loop, and entering the foreground starts it again. Closing the window
 * asks the player first, with `question` as the memory between two attempts.
 */
#include "Classes/shell/GameApp.h"

#include "Classes/platform/AdsHelper.h"
#include "Classes/platform/CrossPromoManager.h"
#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/FirebaseHelper.h"
#include "Classes/platform/GDPRHelper.h"
#include "Classes/shell/FeatureLinks.h"
#include "Classes/shell/LocalNotificationManager.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/shell/ServerAnswers.h"
#include "Classes/table/InGameSettingsPopup.h"
#include "Classes/ui/popups/GameSpecificPopupIDConverter.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/RestAPIAuthHandler.h"
#include "app_core/settings/GameSpecificAppConfig.h"
#include "app_core/settings/GameSpecificUserPrefences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/app/Window.h"
#include "engine/core/Core.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/input/TouchDispatcher.h"

namespace {

constexpr const char* title = "Marigold Cards";
constexpr engine::Size designSize{1040, 608};
// Screens with an aspect ratio between these values (both excluded) show more of the table at the sides.
constexpr float widenedFrom = 1040.0f / 608.0f + 0.1f;
constexpr float widenedUpTo = 2.3f;
constexpr double frameInterval = 1.0 / 60;

} // namespace

bool GameApp::onLaunch() {
    FirebaseHelper::getInstance().initializeFirebase();
    // The cast isn't checked, so the shared instance must really be of this class.
    static_cast<GameSpecificPopupIDConverter*>(GameSpecificPopupIDConverter::getInstance())->initialize();
    initFileSystem();
    // Without a usable window the launch ends here, before configuration, links and ads are set
    // up.
    if (!initGLView())
        return false;

    GameSpecificAppConfig::initInstance();
    GameSpecificUserPrefences::Inst();
    AppConfig::Ins().applyCachedServerConfig();
    PlatformUtilities::listenToJava();
    connectServerAnswers();
    linkFeatures();
    // Must run before initAds(), which asks the same helper which ad networks may start.
    GDPRHelper::getInstance().checkAndSetGDPRUserStatus();
    engine::log("User GDPR status = %d", PlatformUtilities::isGDPRUser());
    initAds();

    initGraphics();
    AppConfig::Ins().setScreenSizeRelatedConfigs();
    UserDetailManager::initSharedInstance(&FacebookHelper::Ins());
    PopupManager::initSharedInstance(&AdsHelper::Ins(), SceneManager::getInst());
    engine::keepScreenOn(true);
    SceneManager::getInst()->changeScene(SceneEnum::LOADING);
    // The seed is the time in whole seconds, so two launches within the same second get the same
    // random numbers.
    engine::seedRandom(static_cast<uint32_t>(engine::clock().wallMicros() / 1'000'000));
    return true;
}

void GameApp::initFileSystem() {
    const std::string path = engine::files::writablePath();
    engine::log("writable_path: %s", path.c_str());
    engine::files::addSearchPath(path);
}

bool GameApp::initGLView() {
    // An existing view is kept, so the second call, from initGraphics(), doesn't open another
    // window.
    const bool opened = engine::hasView() || engine::createView(title, {0, 0, window.width, window.height});
    // If a screen is needed, an open view isn't enough: the window must also be seen.
    return opened && (!needsScreen || engine::window::isSeen());
}

void GameApp::initAds() {
    GDPRHelper& consent = GDPRHelper::getInstance();
    AdsHelper& ads = AdsHelper::Ins();
    // Unity's ads need both the player's consent status and the configuration to allow them. If
    // either says no, they are stopped. These flags are set before the listeners and the first ads
    // are requested.
    ads.setForceStopUnityGDPR(!consent.shouldInitUnitySDKOnAppStart() || !AppConfig::unityAdsEnabled());
    ads.setForceStopAdmobGDPR(!consent.shouldInitAdmobSDKOnAppStart());
    ads.checkAndInitListeners();
    ads.cacheRequiredAds("");
}

void GameApp::setFolders(const std::string& data, const std::string& package, bool printsLog) {
    engine::files::setWritablePath(data);
    // The writable path must be set first, since the log file is placed in it. The file name is
    // appended directly, so the path must end with a slash.
    engine::setLogFile(engine::files::writablePath() + "marigold.log", printsLog);
    engine::files::setPackagePath(package);
}

// Keeps the height at 608 and widens the design for long screens. A frame of 2400 x 1080 has a
// ratio of 2.22 and gives about 1351 x 608. One of 1920 x 1080 has 1.78, which is below the lower
// limit of about 1.81, so it keeps 1040 x 608.
engine::Size GameApp::designSizeFor(engine::Size frame) {
    const float shape = frame.width / frame.height;
    if (shape > widenedFrom && shape < widenedUpTo)
        return {shape * designSize.height, designSize.height};
    return designSize;
}

void GameApp::initGraphics() {
    // The result can be ignored, since onLaunch() has already stopped if there is no view.
    initGLView();
    engine::setFrameInterval(frameInterval);
    engine::setDesignSize(designSizeFor(engine::frameSize()));
}

void GameApp::onEnterBackground() {
    UserCurrencyManager::getInstance().flushPendingSyncs();
    engine::stopLoop();
    // The old reminders are cancelled even if no new ones may follow. This also keeps them from
    // piling up with each visit to the background.
    LocalNotificationManager::getinstance().cancelAll();
    // Don't remind players who have deleted their account or are too young to play.
    if (!RestAPIAuthHandler::getInstance().submissionsBlocked &&
        !PlayAgeSignalManager::getInstance().isGamePlayBlocked())
        LocalNotificationManager::getinstance().scheduleAll();
    SignalManager::applicationDidEnterBackground();
    ZvFileUtils::getInstance().copyToFiles();
}

void GameApp::onEnterForeground() {
    engine::startLoop();
    GameHttpHelper::inst().endPauses();
    CrossPromoManager::getInstance().checkAndShowPrizePopup();
    SceneManager* scenes = SceneManager::getInst();
    scenes->applicationWillEnterForeground();
    // Continue with the current track, since a table can have several.
    scenes->checkAndPlayBGMusic(false, GameSoundManager::getInstance().getCurrentBackgroundMusic());
    SignalManager::applicationWillEnterForeground();
}

// Quitting has to wait while HTTP requests are still under way.
bool GameApp::canQuit() {
    return GameHttpHelper::inst().isIdle();
}

void GameApp::onCloseWindow() {
    const int64_t now = engine::clock().awakeMicros();
    // `question` doesn't own the time. Only the callback below does, so lock() succeeds as long as
    // that callback exists, which means that the question is still open. Closing the window again
    // then counts as a yes.
    if (const auto askedMicros = question.lock()) {
        // The second half of a double click is no answer.
        if (now - *askedMicros >= engine::noticeMicros)
            engine::quit();
        return;
    }
    const auto askedMicros = std::make_shared<int64_t>(now);
    question = askedMicros;
    // The callback captures the time only to keep it alive. Once the callback is released,
    // `question` expires and the next attempt asks again.
    InGameSettingsPopup::askBeforeLoss([askedMicros] { engine::quit(); });
}

void GameApp::onGameServerStopped() {
    // Scenes may only be changed on the main thread, so the change is handed over in case this is
    // called from another one.
    engine::onMainThread([] { SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU); });
}
