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

// A player's device and a backend that saves its players in a file. Each run of the app starts its own backend with
// launch(), since inEarlierRun() must be called before there are threads.
class PlayerStory : public AccountTest {
protected:
    // The device id serves as the password, so it must not be in the log.
    ~PlayerStory() override { EXPECT_FALSE(engine::testing::logged(deviceId)); }

    // Starts the backend, then does what the app does on its way to the lobby.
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
    // Returns the rest of the address, such as the query, of each call whose address starts with `path`.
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
