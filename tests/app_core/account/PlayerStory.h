#pragma once

#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/http/ServerReports.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "backend/LocalBackend.h"
#include "cmake/Places.h"
#include "engine/device/Java.h"
#include "tests/app_core/account/AccountTest.h"

// A player, his device and the backend, whose file outlives both. Each run of the app starts a backend on that file, so
// that no thread is there when an earlier run begins.
class PlayerStory : public AccountTest {
protected:
    // It is the login's password.
    ~PlayerStory() override { EXPECT_FALSE(engine::testing::logged(deviceId)); }

    // What the app does on its way to the main menu.
    void launch() {
        engine::testing::connectNetwork();
        backend.emplace(content, players);
        backend->recordCalls();
        backend->start();
        engine::java::answer("PlatformUtilities", "getDeviceId1", [this](const auto&) { return deviceId; });
        engine::java::answer("PlatformUtilities", "isConnectedToInternet", [](const auto&) { return true; });
        AppConfig::Ins().rest_server_base_url = backend->address();
        UserDetailManager::initSharedInstance(facebookHelper);
        UserCurrencyManager::getInstance();
        UserCollectableManagerV2::getInstance();
        ServerReports::getInstance().start();
        ServerRestAPI::getInstance().getAppConfigDataFromServer();
        UserCurrencyManager::getInstance().initUserBalanceForFirstTimeIfNeeded();
        UserDetailManager::inst()->createNewUserOnGameStartIfNeeded();
        settle();
        ASSERT_GT(UserDetailManager::localUserId(), 0);
    }
    // The calls to a path, each with its query.
    std::vector<std::string> callsTo(const std::string& path) const {
        std::vector<std::string> found;
        for (const auto& call : backend->calls())
            if (call.address.starts_with(path))
                found.push_back(call.address.substr(path.size()));
        return found;
    }

    std::string deviceId = "0d6cbb1e-stories-device";
    IFacebookHelper* facebookHelper = nullptr;
    std::string content = inSource("/backend/content");
    const std::string players = engine::files::writablePath() + "players.db";
    std::optional<backend::LocalBackend> backend;
};
