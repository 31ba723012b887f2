/*
 * Starts the engine anew for each test and collects the states that the app announces while the
 * test runs. The listener is connected in the constructor, so a test sees announcements from its
 * first line on.
 */
#pragma once

#include "app_core/GameUserPreferences.h"
#include "app_core/RestAPIDataState.h"
#include "app_core/SignalManager.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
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

    std::vector<RestAPIDataState> announced;

private:
    // The callback writes to `announced`. This member is declared after it and so destroyed before
    // it.
    ScopedConnection listening;
};
