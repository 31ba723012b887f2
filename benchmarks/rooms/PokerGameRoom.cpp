#include "Classes/rooms/PokerGameRoom.h"

#include "Classes/server/Bot.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"

#include <benchmark/benchmark.h>

#include <fcntl.h>
#include <unistd.h>

namespace {

// Discards the standard output, to which the bots write what they are thinking.
class Silence {
public:
    Silence() : output(dup(STDOUT_FILENO)) {
        const int nowhere = open("/dev/null", O_WRONLY);
        dup2(nowhere, STDOUT_FILENO);
        close(nowhere);
    }
    ~Silence() {
        std::fflush(stdout);
        dup2(output, STDOUT_FILENO);
        close(output);
    }
    Silence(const Silence&) = delete;
    Silence& operator=(const Silence&) = delete;

private:
    int output;
};

// Keeps seven bots of different levels at the table.
void fillWithBots(PokerGameRoom& room, const ServerConfig& config) {
    constexpr void (*setLevel[])(const std::shared_ptr<Bot>&) = {
        PokerGameRoom::setBotLevel0, PokerGameRoom::setBotLevel1, PokerGameRoom::setBotLevel2,
        PokerGameRoom::setBotLevel3, PokerGameRoom::setBotLevel4};
    while (room.bots.size() < 7) {
        room.addBot(BotDetails::getIns().getRandomBotId(room.getBotIds(), config), "");
        setLevel[room.botsJoinedCount % 5](room.bots.back());
    }
}

} // namespace

// Plays complete hands, from the blinds to the result.
static void PokerHands(benchmark::State& state) {
    engine::testing::startTest();
    const Silence silence;
    ServerConfig config(ServerConfig::ESource::TEXT, engine::files::readText("serverconfig_poker_local.conf"));
    ServerLog::setLogLevel(0);
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    PokerGameRoom room(1, false, 50'000, 500'000, config, EGameVariation::NONE);
    fillWithBots(room, config);
    room.startGame();

    for (auto _ : state) {
        const int32_t round = room.roundCounter;
        while (room.roundCounter == round) {
            // Advance the clocks by six seconds. That is longer than all of the room's pauses, but shorter than a
            // player's time for a turn.
            engine::testing::moveClocks(6);
            room.periodicCheck();
            fillWithBots(room, config);
        }
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(PokerHands);

BENCHMARK_MAIN();
