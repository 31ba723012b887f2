#pragma once

#include "Classes/cards/CardGroups.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"
#include "app_core/settings/AppConfig.h"
#include "cmake/Places.h"
#include "engine/core/Core.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

#include <deque>
#include <fstream>
#include <string>

// Random numbers for tests. Returns the numbers in `script` first. After that, the numbers depend only on `start`, so a
// failed test can be repeated.
class ScriptedRandom : public engine::RandomSource {
public:
    explicit ScriptedRandom(uint32_t start) { RandomSource::seed(start); }
    int32_t random31() override {
        if (script.empty())
            return RandomSource::random31();
        const int32_t next = script.front();
        script.pop_front();
        return next;
    }
    // Does nothing. Otherwise the room's first shuffle would replace the seed that the test has chosen.
    void seed(uint32_t) override {}
    uint32_t deviceRandom() override { return static_cast<uint32_t>(random31()); }

    std::deque<int32_t> script;
};

// Runs a table without a server: with a simulated clock, repeatable random numbers, the game's packaged configuration,
// and players without sockets.
class RoomRig {
public:
    // `settings` contains lines of key=value, which override the packaged configuration.
    explicit RoomRig(const std::string& game = "poker", const std::string& settings = "", uint32_t seed = 1)
        : random(seed),
          config(ServerConfig::ESource::TEXT, readFile("serverconfig_" + game + "_local.conf") + settings) {
        engine::testing::startTest();
        engine::setRandom(&random);
        // Simulated time passes faster than pings can arrive. With pings enabled, connections would count as lost.
        AppConfig::Ins().ping_enabled = false;
        ServerLog::setLogLevel(0);
        BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    }
    ~RoomRig() { engine::setRandom(nullptr); }
    RoomRig(const RoomRig&) = delete;
    RoomRig& operator=(const RoomRig&) = delete;

    static std::string readFile(const std::string& asset) {
        std::ifstream file(inSource("/assets/") + asset);
        EXPECT_TRUE(file) << asset;
        return {std::istreambuf_iterator<char>(file), {}};
    }

    // Creates a player with these chips who isn't in a room yet.
    static std::shared_ptr<ClientInfo> player(int64_t money) {
        auto client = ClientInfo::createNew(nullptr);
        client->money = money;
        client->userId = client->sid;
        return client;
    }

    static void advance(double milliseconds) { engine::testing::moveClocks(milliseconds / 1000); }

    // Advances the clock and lets the room take one step. Returns whether the room changed.
    bool frame(GameRoom& room, double milliseconds = 50) {
        advance(milliseconds);
        return room.periodicCheck();
    }

    // Runs the room until it enters the phase. Fails the test after 15 minutes of game time.
    void runTo(GameRoom& room, int32_t phase) {
        for (int frames = 0; frames < 15 * 60 * 20; ++frames) {
            const int32_t before = room.gameState->phase;
            frame(room);
            if (room.gameState->phase == phase && before != phase)
                return;
        }
        ADD_FAILURE() << "the room hangs in phase " << room.gameState->phase << ", not in " << phase;
    }

    // Puts the named cards on top of the deck, in the order in which they will be dealt.
    static void stackDeck(const VADGameStateClass& state, const std::string& inOrderOfDealing) {
        const auto deck = state.getHandById(VADHandClass::deckId);
        auto top = cardsFromText(inOrderOfDealing);
        std::ranges::reverse(top);
        deck->initializeHandWithFullDeck(false, 0);
        for (const auto& card : top)
            deck->removeCard(card->id, 0);
        for (const auto& card : top)
            deck->addCard(card->id, 0);
    }

    ScriptedRandom random;
    ServerConfig config;
};
