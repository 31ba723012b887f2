#pragma once

#include "Classes/server/BotDetails.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"
#include "benchmarks/MeasureRound.h"

// What a room sends during one round, from the first bet to the end.
template <typename Room>
struct Round {
    struct Rules {
        EGameId game;
        const char* settings;
        int players;
        int64_t leastBuyIn;
        int64_t mostBuyIn;
        EGameVariation variation;
        // The round ends with this phase.
        int32_t lastPhase;
    };

    // Acts for a player if somebody has to act. Returns true if the room accepted the action.
    using Act = std::function<bool(Room&)>;

    Round(const Rules& rules, const Act& act) {
        prepareDevice();
        SceneManager::getInst()->setCurrentGameId(rules.game);
        ServerLog::setLogLevel(0);
        const ServerConfig config(ServerConfig::ESource::TEXT, engine::files::readText(rules.settings));
        Room room(1, false, rules.leastBuyIn, rules.mostBuyIn, config, rules.variation);
        for (int i = 0; i < rules.players; ++i) {
            const auto client = ClientInfo::createNew(nullptr);
            client->money = rules.leastBuyIn * 4;
            client->name = "Player " + std::to_string(i);
            client->profilePicIdV2 = 5 * i + 1;
            clients.addClient(client);
            room.addPlayer(client);
        }
        room.startGame();
        while (room.gameState->phase != rules.lastPhase && states.size() < 1'000) {
            engine::testing::moveClocks(0.1);
            const bool changed = room.periodicCheck();
            if (act(room) || changed)
                room.gameState->serializeToFlatBufferFinal(states.emplace_back());
        }
    }

    std::deque<flatbuffers::FlatBufferBuilder> states;
    VADClientListClass clients;
};
