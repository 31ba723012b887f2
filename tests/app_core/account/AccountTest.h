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

// A player's device with nothing on it, and a count of what is announced.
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

    // From the first answer on no request leaves the device: one whose address holds the part is answered so, any other
    // with 404.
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
    // The addresses with that part, in the order of sending.
    std::vector<std::string> sent(const std::string& part) {
        std::lock_guard lock(mutex);
        std::vector<std::string> found;
        std::ranges::copy_if(addresses, std::back_inserter(found),
                             [&](const std::string& address) { return address.find(part) != std::string::npos; });
        return found;
    }
    // Until all calls have their answers.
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
