#pragma once

#include "app_core/settings/ProtectedSettings.h"
#include "app_core/ui_core/Popup.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "desktop/Settings.h"
#include "desktop/TestersTools.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

// Settings that the game reads only once, so they must be set before it starts.
struct TestersSettings {
    static constexpr const char* code = "4711";

    explicit TestersSettings(bool qa) {
        engine::testing::startTest();
        desktop::changeSetting("protected.ini", "qa_device_ids", "tester");
        desktop::changeSetting("appconfig.base.ini", "qa_interface_enabled", qa ? "true" : "false");
        // Use own ports. With the packaged ones, the game would find the tables of another test that runs at the same
        // time. GameRig changes the ports again, so nothing listens on the port that console.open() stores for online
        // poker. The game then uses its usual server.
        desktop::takeOwnPorts();
        console.open(code, 8081);
    }

    desktop::AdminAccess console;
};

// A tester's device in the lobby. Both the QA interface and the admin console can be switched off.
class TestersRig : public TestersSettings, public GameRig {
public:
    explicit TestersRig(bool qa = true, bool admin = true)
        : TestersSettings(qa), GameRig({1040, 608}, engine::files::writablePath()) {
        answer("getDeviceId1", std::string("tester"));
        launch();
        engine::testing::step();
        AppConfig::Ins().qaBuild = true;
        AppConfig::Ins().adminModeAllowed = admin;
        UserCurrencyManager::getInstance().initUserBalanceForFirstTimeIfNeeded();
        setServerTime(1'750'000'000);
        open(SceneEnum::MAIN_MENU);
        advance(1);
        closePopups();
    }

    // Returns the credentials that the console sends with each request.
    static std::string credentials() {
        return ProtectedSettings::get("admin_status_credential1") + "\n" +
               ProtectedSettings::get("admin_status_credential2");
    }

    void closePopups() const {
        for (int i = 0; i < 20 && popups() > 0; ++i) {
            topPopup()->close(false);
            advance(0.2);
        }
    }
    // Taps the button and closes the popups that it opens.
    void tapAndClose(const std::string& button) const {
        tap(button);
        advance(0.5);
        closePopups();
    }
};
