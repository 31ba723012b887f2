#pragma once

#include "app_core/events/SignalManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/GameUserPreferences.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

// A test on a new, empty device. `announced` records each state that the app reports with
// SignalManager::onRestServerDataChange.
class AccountTest : public testing::Test {
protected:
    AccountTest() {
        engine::testing::startTest();
        engine::files::addSearchPath(engine::files::writablePath(), true);
        listening = SignalManager::onRestServerDataChange.connect(
            [this](const RestAPIDataState& state) { announced.push_back(state); });
    }

    static rapidjson::Document json(const std::string& text) {
        rapidjson::Document document;
        document.Parse(text);
        return document;
    }
    static void register_(int64_t userId) {
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, userId);
    }

    // Answers all requests whose address contains `part`. After the first call of this function, all other requests get
    // status 404, and none uses the network.
    void answer(const std::string& part, const std::string& body, int status = 200) {
        std::lock_guard lock(mutex);
        answers[part] = {body, status};
        engine::http().setAnswer([this](const engine::RefPtr<engine::HttpRequest>& request) {
            std::lock_guard inner(mutex);
            addresses.push_back(request->url());
            for (const auto& [known, reply] : answers)
                if (request->url().find(known) != std::string::npos)
                    return engine::make<engine::HttpResponse>(request, reply.second, reply.first);
            return engine::make<engine::HttpResponse>(request, 404);
        });
    }
    // Returns the addresses of all requests so far that contain `part`. They are recorded after the first answer().
    std::vector<std::string> sent(const std::string& part) {
        std::lock_guard lock(mutex);
        std::vector<std::string> found;
        std::ranges::copy_if(addresses, std::back_inserter(found),
                             [&](const std::string& address) { return address.find(part) != std::string::npos; });
        return found;
    }
    // Waits until all requests are answered.
    static void settle() {
        engine::testing::step();
        EXPECT_TRUE(engine::testing::stepUntil([] { return GameHttpHelper::inst().isIdle(); }));
    }

    std::vector<RestAPIDataState> announced;

private:
    ScopedConnection listening;
    std::mutex mutex;
    std::map<std::string, std::pair<std::string, int>> answers;
    std::vector<std::string> addresses;
};
