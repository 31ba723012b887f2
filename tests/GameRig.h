#pragma once

#include "Classes/shell/GameApp.h"
#include "Classes/shell/SceneManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/SceneEnum.h"
#include "cmake/Places.h"
#include "desktop/Ports.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "tests/PlayerAtScreen.h"

// The whole game on a simulated phone without a network. The test launches it and runs its frames. To change what the
// phone's Java side returns, call answer() before the launch.
class GameRig : public PlayerAtScreen {
public:
    // `pixels` is the size of the phone's screen. If `directory` is set, the game continues with the files that an
    // earlier run left there.
    explicit GameRig(engine::Size pixels = {1040, 608}, const std::string& directory = "") : app(pixels) {
        if (directory.empty())
            engine::testing::startTest();
        else
            engine::testing::startTest(directory);
        engine::files::addSearchPath(inBuild("/assets"));
        desktop::takeOwnPorts();
        engine::http().setAnswer([](const engine::RefPtr<engine::HttpRequest>& request) {
            return engine::make<engine::HttpResponse>(request, -1);
        });
        answer("isGDPRUser", int32_t{0});
        // Without this permission, the lobby would first ask for it.
        answer("hasNotificationPermission", true);
        // Without this, the lobby would first ask for the player's name.
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_EDITUSERNAME_SHOWN, 1);
    }

    static void answer(const char* method, engine::java::Value value) {
        engine::java::answer("PlatformUtilities", method, [value](const auto&) { return value; });
    }
    void launch() { engine::testing::launch(app); }
    // Opens the lobby directly, without the loading screen and the sign-in.
    void launchIntoLobby() {
        launch();
        engine::testing::step();
        open(SceneEnum::MAIN_MENU);
    }
    static void open(int scene) {
        SceneManager::getInst()->changeScene(scene);
        engine::testing::step();
    }
    // Waits until all requests are answered, including those that follow from the responses. Then runs the game for
    // this many seconds.
    void settle(double seconds = 1) const {
        for (int i = 0; i < 4; ++i) {
            advance(0.1);
            engine::testing::stepUntil([] { return GameHttpHelper::inst().isIdle(); });
        }
        advance(seconds);
    }
    static int scene() { return SceneManager::getInst()->getCurrentScene(); }

    static void setUserId(int64_t userId) {
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, userId);
    }

    GameApp app;
};
