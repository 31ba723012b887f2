#pragma once

#include "app_core/account/UserDetailManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/settings/AppConfig.h"
#include "backend/LocalBackend.h"
#include "cmake/Places.h"
#include "engine/device/Java.h"
#include "engine/http/HttpClient.h"
#include "tests/app_core/account/AccountTest.h"

// A test on a device that can reach a running backend. The player is registered but not logged in yet.
class BackendTest : public AccountTest {
protected:
    static constexpr int64_t playerId = 42;
    static constexpr const char* deviceId = "0d6cbb1e-device-of-the-test";

    // `content` returns the folder with the backend's content. It's called once the device is ready, so it can create
    // the folder there.
    explicit BackendTest(std::string (*content)() = [] { return inSource("/backend/content"); }) : backend(content()) {
        engine::java::answer("PlatformUtilities", "getDeviceId1",
                             [](const auto&) -> engine::java::Value { return std::string(deviceId); });
        engine::testing::connectNetwork();
        backend.recordCalls();
        EXPECT_TRUE(backend.start());
        AppConfig::Ins().rest_server_base_url = backend.address();
        UserDetailManager::initSharedInstance(nullptr);
        register_(playerId);
    }
    ~BackendTest() override {
        backend.stop();
        GameHttpHelper::inst().stop();
        engine::http().stop();
        // Device ids and tokens give access to an account, so they must not be in the log.
        EXPECT_FALSE(engine::testing::logged(deviceId));
        for (const auto& call : backend.calls())
            EXPECT_FALSE(!call.token.empty() && engine::testing::logged(call.token));
    }

    backend::LocalBackend backend;
};
