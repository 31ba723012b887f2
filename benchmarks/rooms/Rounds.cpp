// Rounds of the table games, played only by bots. The packaged configurations set the number of seats.

#include "Classes/rooms/BlackJackRoom.h"
#include "Classes/rooms/ChaadarGameRoom.h"
#include "Classes/rooms/TeenPattiGameRoom.h"
#include "Classes/server/Bot.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"

#include <benchmark/benchmark.h>

namespace {

// Returns the game's packaged configuration.
std::string prepare(const std::string& game) {
    // Each benchmark calls this while building its configuration, so the log level and the guest
    // bots are set before a room exists.
    engine::testing::startTest();
    ServerLog::setLogLevel(1);
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    return engine::files::readText("serverconfig_" + game + "_local.conf");
}

void fillWithBots(GameRoom& room, const ServerConfig& config) {
    // Checks again after each addition, so a call in the middle of a round fills only the seats
    // that have become free.
    while (!room.isFull(true, true, true))
        room.addBot(BotDetails::getIns().getRandomBotId(room.getBotIds(), config), "");
}

void step(GameRoom& room) {
    // A quarter of a second of game time passes at once. The callers recognise a round by its
    // phases, so a step must not skip over one.
    engine::testing::moveClocks(0.25);
    room.periodicCheck();
}

// Measures complete rounds. Each ends when the room reaches resultPhase, in which the players see the result.
void playRounds(benchmark::State& state, GameRoom& room, const ServerConfig& config, int32_t resultPhase) {
    fillWithBots(room, config);
    room.startGame();
    for (auto _ : state) {
        // The loop ends only on a step that enters resultPhase from another phase. The first value
        // of before forces at least one step. In the next iteration the room is still in
        // resultPhase, so it must leave that phase and reach it again.
        for (int32_t before = resultPhase; before == resultPhase || room.gameState->phase != resultPhase;) {
            before = room.gameState->phase;
            step(room);
            fillWithBots(room, config);
        }
    }
    state.SetItemsProcessed(state.iterations());
}

} // namespace

static void TeenPattiRounds(benchmark::State& state) {
    const ServerConfig config(ServerConfig::ESource::TEXT, prepare("teenpatti"));
    TeenPattiGameRoom room(1, false, 100'000, 300'000, config, EGameVariation::NONE);
    playRounds(state, room, config, TeenPattiPhase::result);
}
BENCHMARK(TeenPattiRounds);

static void BlackjackRounds(benchmark::State& state) {
    const ServerConfig config(ServerConfig::ESource::TEXT, prepare("blackjack"));
    BlackJackRoom room(1, false, 1'000, 10'000'000'000, config, EGameVariation::NONE);
    playRounds(state, room, config, BlackJackPhase::clearing);
}
BENCHMARK(BlackjackRounds);

// In each round, every bot places one card. Nine of these rounds are a game.
static void ChaadarRounds(benchmark::State& state) {
    const ServerConfig config(ServerConfig::ESource::TEXT, prepare("chaadar"));
    std::shared_ptr<ChaadarGameRoom> room;
    for (auto _ : state) {
        // With four seats, an iteration is four moves. The room is kept between iterations and
        // replaced only when its game is over.
        for (int moves = 0; moves < config.max_players_in_room;) {
            if (!room || room->isGameOver()) {
                room = std::make_shared<ChaadarGameRoom>(1, false, 10'000, 10'000, config, EGameVariation::NONE);
                fillWithBots(*room, config);
                room->startGame();
            }
            const int32_t before = room->gameState->phase;
            step(*room);
            // Adds 1 only for a step that leads from turn straight to scoring.
            moves += before == ChaadarPhase::turn && room->gameState->phase == ChaadarPhase::scoring;
        }
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(ChaadarRounds);
