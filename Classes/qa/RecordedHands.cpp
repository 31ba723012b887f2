#include "Classes/qa/RecordedHands.h"

#include "Classes/qa/BackTestingPokerGameRoom.h"
#include "Classes/qa/BackTestingPokerGameServer.h"
#include "Classes/qa/IRCDataParser.h"
#include "Classes/qa/PokerHQDataParser.h"
#include "Classes/rooms/RCGamePlayRecord.h"
#include "Classes/server/ServerConfig.h"
#include "engine/app/SteppedClock.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

#include <fmt/format.h>

namespace {

// Length of a frame, in seconds of game time.
constexpr int frame = 1;
// Seconds of game time after which a hand counts as unfinished.
constexpr int patience = 10 * 60;

// While it exists, replaces the process's clock with one that this program advances itself, starting at the current
// time.
class TableClock {
public:
    TableClock() : before(engine::clock()) {
        clock.wall = before.wallMicros();
        clock.awake = before.awakeMicros();
        clock.boot = before.bootMicros();
        engine::setClock(&clock);
    }
    ~TableClock() { engine::setClock(&before); }
    TableClock(const TableClock&) = delete;
    TableClock& operator=(const TableClock&) = delete;

    engine::SteppedClock clock;

private:
    engine::Clock& before;
};

std::string dollars(int64_t cents) {
    const auto amount = static_cast<uint64_t>(std::abs(cents));
    return fmt::format("{}${}.{:02}", cents < 0 ? "-" : "", amount / 100, amount % 100);
}

struct Difference {
    std::string gameId;
    BackTestingPokerGameRoom::Outcome outcome;

    int64_t size() const { return std::abs(outcome.won - outcome.recorded); }
};

// Prints the results and returns the exit code.
int printSummary(size_t hands, size_t usable, const BackTestingPokerGameServer& server) {
    size_t equal = 0;
    size_t uncalled = 0;
    std::vector<Difference> others;
    std::vector<std::string> unfinished;
    const auto rooms = server.getBackTestingRooms();
    for (const auto& room : rooms) {
        const std::string gameId = room->getReplayRecord()->getGameinfo()->getGameid();
        if (!room->isBackTestCompleted())
            unfinished.push_back(gameId);
        for (const auto& outcome : room->getOutcomes()) {
            const Difference difference{gameId, outcome};
            if (difference.size() == 0)
                ++equal;
            else if (difference.size() == outcome.uncalled)
                ++uncalled;
            else
                others.push_back(difference);
        }
    }
    std::ranges::stable_sort(others, std::ranges::greater(), &Difference::size);

    std::printf("\nHands in the file: %zu, usable: %zu, replayed: %zu\n", hands, usable, rooms.size());
    std::printf("Winners with the recorded amount: %zu\n", equal);
    std::printf("Winners whose amount differs by their own uncalled last raise: %zu\n", uncalled);
    std::printf("Winners with a different amount: %zu\n", others.size());
    for (const auto& [gameId, outcome] : others)
        std::printf("  game %s: %s won %s instead of the recorded %s\n", gameId.c_str(), outcome.player.c_str(),
                    dollars(outcome.won).c_str(), dollars(outcome.recorded).c_str());
    std::printf("Hands that did not end within ten minutes of game time: %zu\n", unfinished.size());
    for (const std::string& gameId : unfinished)
        std::printf("  game %s\n", gameId.c_str());
    return !rooms.empty() && others.empty() && unfinished.empty() ? 0 : 1;
}

} // namespace

int RecordedHands::backTest(const std::string& file) {
    PokerHQDataParser& parser = PokerHQDataParser::getInstance();
    const size_t hands = parser.parseData(file);
    const size_t usable = parser.gamePlayRecords->size();
    if (hands == 0) {
        std::fprintf(
            stderr,
            "No hands found in %s. Hands must be separated by two empty lines, and lines must end with CR LF.\n",
            file.c_str());
        return 1;
    }

    ServerConfig config(ServerConfig::ESource::TEXT, engine::files::readText("serverconfig_poker_local.conf"));
    config.store_game_records = true;
    config.rake_enabled = false;
    TableClock table;
    BackTestingPokerGameServer server(config);
    std::istringstream skipped(engine::files::readText(file + ".skip"));
    for (std::string gameId; skipped >> gameId;)
        server.skippedGameIds.insert(gameId);

    const auto isOver = [&] {
        return std::ranges::all_of(server.getBackTestingRooms(), &BackTestingPokerGameRoom::isBackTestCompleted);
    };
    server.runFrame();
    for (int seconds = 0; seconds < patience && !isOver(); seconds += frame) {
        table.clock.move(frame);
        server.runFrame();
    }
    return printSummary(hands, usable, server);
}

int RecordedHands::countIRCHands(const std::string& folder) {
    IRCDataParser& parser = IRCDataParser::getInstance();
    parser.parseHDBFile(folder + "/");
    parser.parsePDBFiles(folder + "/");
    const auto isComplete = [&](const auto& entry) {
        const auto players = parser.pdbDataByTimestamp.find(entry.first);
        return players != parser.pdbDataByTimestamp.end() &&
               static_cast<int64_t>(players->second.size()) == entry.second->playerCount;
    };
    const size_t hands = parser.hdbDataByTimestamp.size();
    std::printf("Hands: %zu\nPlayer lines: %zu\nSkipped lines: %zu\nHands for which all players were found: %td\n",
                hands, parser.playerLines, parser.skippedLines,
                std::ranges::count_if(parser.hdbDataByTimestamp, isComplete));
    return hands == 0 ? 1 : 0;
}
