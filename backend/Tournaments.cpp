#include "backend/Tournaments.h"

#include "app_core/settings/EGameId.h"
#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "backend/Players.h"
#include "engine/core/Json.h"

#include <fmt/format.h>

namespace backend::Tournaments {

namespace {

constexpr int64_t hour = 60 * 60;

constexpr const char* kind = "tournament";

// The points that players get for the first six places of a tournament. Later places get none.
constexpr int64_t pointsOfPlaces[] = {10, 6, 4, 3, 2, 1};
constexpr int32_t tableSize = std::size(pointsOfPlaces);

// The results of simulated players are random. If a ranking counts only tournaments with a certain buy-in, one in this
// many of their tournaments has that buy-in.
constexpr uint64_t entries = 16;
// If this is above 1, simulated players win more often than the others at their table.
constexpr double skill = 1.6;

void add(Score& score, int32_t place) {
    ++score.matches;
    score.wins += place == 0;
    score.points += place >= 0 && place < tableSize ? pointsOfPlaces[place] : 0;
}

// Pseudo-random numbers, always the same for the same seed.
class Draw {
public:
    explicit Draw(uint64_t seed) : state(seed) {}

    uint64_t next() {
        state += 0x9e3779b97f4a7c15;
        uint64_t mixed = (state ^ (state >> 30)) * 0xbf58476d1ce4e5b9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
        return mixed ^ (mixed >> 31);
    }
    // Returns a number from 0 up to, but not including, 1.
    double part() { return static_cast<double>(next() >> 11) * 0x1p-53; }

private:
    uint64_t state;
};

Score drawn(int64_t player, int64_t perDay, EGameId game, int64_t buyIn, const ScorePeriod& period, int64_t now) {
    Score score;
    for (int64_t begin = period.start; begin < std::min(period.end, now + 1); begin += hour) {
        Draw draw(static_cast<uint64_t>(player) * 1'000'003 + static_cast<uint64_t>(game));
        Draw ofHour(draw.next() ^ static_cast<uint64_t>(begin));
        const auto count = static_cast<int>(static_cast<double>(perDay) / 24 + ofHour.part());
        for (int i = 0; i < count; ++i) {
            const auto second = static_cast<int64_t>(ofHour.next() % hour);
            const auto place = static_cast<int32_t>(tableSize * std::pow(ofHour.part(), skill));
            const bool isOfEntry = ofHour.next() % entries == static_cast<uint64_t>(buyIn) % 31 % entries;
            if (begin + second <= now && (buyIn == anyBuyIn || isOfEntry))
                add(score, place);
        }
    }
    return score;
}

} // namespace

Score scoreOf(const Players& players, int64_t player, EGameId game, int64_t buyIn, const ScorePeriod& period,
              int64_t now) {
    if (const int64_t perDay = players.tournamentsPerDay(player); perDay > 0)
        return drawn(player, perDay, game, buyIn, period, now);
    Score score;
    for (const Records::Record& record : players.all(player, kind)) {
        const std::vector<std::string> key = Utils::split(record.key, '_');
        const int64_t played = Utils::stringToInt64(key[0]) * hour;
        if (played < period.start || played >= period.end || key[1] != EGameId_toString(game) ||
            (buyIn != anyBuyIn && Utils::stringToInt64(key[2]) != buyIn))
            continue;
        rapidjson::Document places;
        places.Parse(record.json);
        for (const auto& place : places.GetArray())
            add(score, place.GetInt());
    }
    return score;
}

// Adds each player's place to their record for this hour, game and buy-in. That takes only one write per player, which
// matters because the game server waits for it.
void keep(Records& records, const std::string& report, int64_t now) {
    rapidjson::Document room;
    room.Parse(report);
    const std::string key =
        fmt::format("{}_{}_{}", now / hour, room["gameId"].GetString(), room["minBuyIn"].GetInt64());
    for (const auto& result : room["userRoomStats"].GetArray()) {
        const int64_t player = result["userId"].GetInt64();
        rapidjson::Document places;
        places.Parse(records.get(player, kind, key, "[]"));
        places.PushBack(result["rank"].GetInt() - 1, places.GetAllocator());
        records.keep(player, kind, key, toJsonText(places));
    }
}

std::vector<int64_t> playersIn(const Records& records) {
    std::vector<int64_t> players = records.playersWith(kind);
    // Remove the bots that played at the players' tables. They have no device, and don't take part in the rankings.
    std::erase_if(players, [&records](int64_t player) { return records.deviceOf(player).empty(); });
    return players;
}

void forget(Records& records, int64_t player) {
    records.forget(player, kind);
}

} // namespace backend::Tournaments
