#pragma once

#include "Classes/cards/CardGroups.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"
#include "cmake/Places.h"
#include "engine/core/Core.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

#include <deque>
#include <fstream>
#include <string>

// Gives the draws of the script, then those of its seed.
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
    // The first shuffle seeds the generator; a test keeps its own.
    void seed(uint32_t) override {}
    uint32_t deviceRandom() override { return static_cast<uint32_t>(random31()); }

    std::deque<int32_t> script;
};

// A table without a server: a set clock and chance, the packaged configuration of its game, players without sockets.
class RoomRig {
public:
    // The settings are lines of key=value that replace packaged ones.
    explicit RoomRig(const std::string& game = "poker", const std::string& settings = "", uint32_t seed = 1)
        : random(seed),
          config(ServerConfig::ESource::TEXT, readFile("serverconfig_" + game + "_local.conf") + settings) {
        engine::testing::startTest();
        engine::setRandom(&random);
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

    // A connected player with these chips, not yet in any room.
    static std::shared_ptr<ClientInfo> player(int64_t money) {
        auto client = ClientInfo::createNew(nullptr);
        client->money = money;
        client->userId = client->sid;
        return client;
    }

    static void advance(double milliseconds) { engine::testing::moveClocks(milliseconds / 1000); }

    // Moves the clock, then lets the room take one step. True when it changed.
    bool frame(GameRoom& room, double milliseconds = 50) {
        advance(milliseconds);
        return room.periodicCheck();
    }

    // Runs the room until it has entered the phase; at most a quarter of an hour of its time.
    void runTo(GameRoom& room, int32_t phase) {
        for (int frames = 0; frames < 15 * 60 * 20; ++frames) {
            const int32_t before = room.gameState->phase;
            frame(room);
            if (room.gameState->phase == phase && before != phase)
                return;
        }
        ADD_FAILURE() << "the room hangs in phase " << room.gameState->phase << ", not in " << phase;
    }

    // The named cards lie on top of the deck in the order in which they will be dealt, the others below.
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
