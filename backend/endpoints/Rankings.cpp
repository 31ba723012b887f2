/*
 * Calculates the tournament rankings anew for each request and writes them as JSON. Both endpoints
 * get a Board from boardOf(), which scores the simulated and the real players for one period,
 * sorts them, reduces each person to one account, and only then numbers and cuts the list.
 * rankingsOf() and listOf() turn the finished board into text.
 */
#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/EScoreType.h"
#include "app_core/settings/EGameId.h"
#include "app_core/text/Utils.h"
#include "backend/Content.h"
#include "backend/Players.h"
#include "backend/Tournaments.h"
#include "backend/endpoints/Endpoints.h"
#include "engine/core/Json.h"

#include <fmt/format.h>

namespace backend {

namespace {

using enum EWho;

// The number of players in a ranking. The caller is listed too, even if their place is lower.
constexpr int64_t listedPlaces = 20;

// The rank counts from 0 for the best player. It's only a placeholder until boardOf() has sorted
// the list and removed the extra accounts.
struct Place {
    int64_t rank;
    int64_t player;
    Tournaments::Score score;
};

struct Board {
    EScoreType scoreType;
    EScoreDurationType duration;
    ScorePeriod period;
    std::vector<Place> places;
};

// Returns how many simulated players take part in the rankings.
size_t rivals(const Call& call) {
    rapidjson::Document settings;
    settings.Parse(call.content.json("rankings.json").value_or("{}"));
    const auto found = settings.FindMember("rivals");
    // Without the file or this member, only real players are ranked. GetUint() needs a whole
    // number that isn't negative.
    return found == settings.MemberEnd() ? 0 : found->value.GetUint();
}

// Keeps only the best account of each person, but for the caller the one that they are using. The points of several
// accounts aren't added up, since the game pays the reward for a place on each phone.
void listEachOnce(const Call& call, std::vector<Place>& places) {
    // The accounts to remove. The places must already be sorted from best to worst, since the
    // first account found of a person hides the others.
    std::set<int64_t> others;
    const auto hideOthers = [&](int64_t player) {
        for (const int64_t account : call.players.accountsOf(player))
            if (account != player)
                others.insert(account);
    };
    // This has to come before the loop. If the caller uses account 5 but their account 8 has more
    // points, 8 is hidden here, so the loop skips it and it can't hide 5.
    if (std::ranges::find(places, call.caller, &Place::player) != places.end())
        hideOthers(call.caller);
    for (const Place& place : places)
        if (!others.contains(place.player))
            hideOthers(place.player);
    std::erase_if(places, [&others](const Place& place) { return others.contains(place.player); });
}

Board boardOf(const Call& call, EGameId game, int64_t buyIn, EScoreType scoreType, EScoreDurationType duration,
              int64_t previousIndex) {
    Board board{scoreType, duration, ScorePeriod::at(duration, call.now()).before(previousIndex), {}};
    // Other score types get a valid reply with the right period, but with empty lists.
    if (scoreType != EScoreType::POINTS)
        return board;
    std::vector<int64_t> players = call.players.madeUp();
    // The minimum keeps resize() from growing the list: with 50 simulated players and a setting of
    // 80, it would otherwise add 30 players with the id 0.
    players.resize(std::min(players.size(), rivals(call)));
    for (const int64_t player : Tournaments::playersIn(call.records))
        players.push_back(player);
    for (const int64_t player : players) {
        const auto score = Tournaments::scoreOf(call.players, player, game, buyIn, board.period, call.now());
        // Players without a match in this period are left out. Those without a name are seen only
        // by themselves.
        if (score.matches > 0 && (player == call.caller || call.players.hasName(player)))
            board.places.push_back({0, player, score});
    }
    // With equal points, players keep the order in which they were gathered, so simulated ones
    // come before real ones. They still get different ranks.
    std::ranges::stable_sort(board.places, std::greater(), [](const Place& place) { return place.score.points; });
    listEachOnce(call, board.places);
    // Number the places after the extra accounts are gone, so that there are no gaps, but before
    // the list is cut. A caller at index 34 thus keeps rank 34, although they become the 21st
    // entry.
    for (size_t i = 0; i < board.places.size(); ++i)
        board.places[i].rank = static_cast<int64_t>(i);
    std::erase_if(board.places,
                  [&call](const Place& place) { return place.rank >= listedPlaces && place.player != call.caller; });
    return board;
}

template <typename Fn>
std::string listOf(const Board& board, Fn text) {
    std::vector<std::string> elements;
    elements.reserve(board.places.size());
    for (const Place& place : board.places)
        elements.push_back(text(place));
    return jsonArray(elements);
}

// The three lists belong together by position: the first id, rank and score describe the same
// player. listOf() ensures this by always going through the places in order.
std::string rankingsOf(const Board& board) {
    return fmt::format(
        R"({{"scoreType":"{}","durationType":"{}","startTimeStamp":{},"endTimeStamp":{},"userIdList":{},"rankList":{},"scoreList":{}}})",
        EScoreType_toString(board.scoreType), EScoreDurationType_toString(board.duration), board.period.start,
        board.period.end, listOf(board, [](const Place& place) { return std::to_string(place.player); }),
        listOf(board, [](const Place& place) { return std::to_string(place.rank); }),
        listOf(board, [](const Place& place) { return std::to_string(place.score.points); }));
}

Reply leaderboard(const Call& call) {
    const Board board = boardOf(call, EGameId_fromString(call.text("gameId")), call.number("buyInAmount"),
                                EScoreType_fromString(call.text("scoreType")),
                                EScoreDurationType_fromString(call.text("durationType")), call.number("previousIndex"));
    return {200, fmt::format(R"({{"rankings":{},"userList":{}}})", rankingsOf(board),
                             listOf(board, [&call](const Place& place) { return call.players.user(place.player); }))};
}

// Returns the daily and weekly rankings of all Sit-and-Go tournaments, with each player's results.
Reply allRankings(const Call& call) {
    std::vector<std::string> rankings;
    std::vector<std::string> stats;
    // Somebody may be in both the daily and the weekly ranking. The set lists their user data
    // once, while their results are added for each period.
    std::set<int64_t> players;
    for (const EScoreDurationType duration : {EScoreDurationType::DAILY, EScoreDurationType::WEEKLY}) {
        const Board board = boardOf(call, EGameId::SITNGO, Tournaments::anyBuyIn, EScoreType::POINTS, duration, 0);
        const std::string name = EScoreDurationType_toString(duration);
        rankings.push_back(jsonText(name) + ":" + rankingsOf(board));
        // The names are bound by position, so they must follow the order of the members of Place.
        for (const auto& [rank, player, score] : board.places) {
            players.insert(player);
            stats.push_back(
                fmt::format(R"({{"userId":{},"type":"{}","numMatches":{},"numWins":{},"numLosses":{},"points":{}}})",
                            player, name, score.matches, score.wins, score.matches - score.wins, score.points));
        }
    }
    std::vector<std::string> users;
    users.reserve(players.size());
    for (const int64_t player : players)
        users.push_back(call.players.user(player));
    return {200, fmt::format(R"({{"rankingsMap":{{{}}},"userList":{},"userStatsList":{}}})", Utils::join(rankings, ","),
                             jsonArray(users), jsonArray(stats))};
}

constexpr Endpoint rows[] = {
    {"GET", "/stats/rankings/getall", TOKEN, allRankings},
    {"GET", "/stats/rankings/getallV2", TOKEN, leaderboard},
};

} // namespace

std::span<const Endpoint> rankingEndpoints() {
    return rows;
}

} // namespace backend
