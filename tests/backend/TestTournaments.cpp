/*
 * Checks how tournament scores are computed, for simulated players and for real ones, and what the
 * rankings built on them rely on. One fixture holds the records, the content and the players, and
 * its helpers ask for scores at a moment the test passes in, so no result hangs on the real clock.
 * The tests go from the bounds of score periods, through the growth and size of simulated scores,
 * to match reports that are kept, counted and forgotten. The last one compares the simulated
 * profiles with the catalogue and picture files in the source tree.
 */
#include "app_core/account/EScoreDurationType.h"
#include "app_core/settings/EGameId.h"
#include "backend/Content.h"
#include "backend/Players.h"
#include "backend/Tournaments.h"
#include "cmake/Places.h"
#include "engine/core/Json.h"

#include <gtest/gtest.h>

namespace {

using namespace backend;
using Tournaments::anyBuyIn;
using enum EScoreDurationType;

constexpr int64_t hour = 60 * 60;
constexpr int64_t day = 24 * hour;
// Must match a userId in the report below, because mine() asks for this player's score.
constexpr int64_t me = 7;
// Sunday, 6 December 2026, 0:00 GMT.
constexpr int64_t sunday = 1'796'515'200;

class TournamentResults : public testing::Test {
protected:
    // Scores come in the order of players.madeUp(), so two results can be compared index by index.
    std::vector<int64_t> points(int64_t buyIn, const ScorePeriod& period, int64_t now) const {
        std::vector<int64_t> all;
        for (const int64_t player : players.madeUp())
            all.push_back(Tournaments::scoreOf(players, player, EGameId::SITNGO, buyIn, period, now).points);
        return all;
    }
    // Uses the day that contains now, so moving now past midnight also moves the period that is
    // counted.
    Tournaments::Score mine(EGameId game, int64_t buyIn, int64_t now) const {
        return Tournaments::scoreOf(players, me, game, buyIn, ScorePeriod::at(DAILY, now), now);
    }

    // Members are built in the order of declaration, and players takes the other two, so it has to
    // stay last.
    Records records{""};
    Content content{inSource("/backend/content"), [] { return ""; }};
    Players players{records, content};
};

} // namespace

TEST_F(TournamentResults, DaysBeginAtMidnightAndWeeksOnMonday) {
    struct Row {
        EScoreDurationType duration;
        int64_t previous;
        int64_t now;
        int64_t start;
        int64_t end;
    };
    // The end is exclusive: one second before Monday 0:00 still belongs to the week that began six
    // days before this Sunday, while Monday 0:00 opens the next. ALLTIME has no bounds and gives 0
    // for both.
    const Row rows[] = {{DAILY, 0, sunday + day - 1, sunday, sunday + day},
                        {DAILY, 0, sunday + day, sunday + day, sunday + 2 * day},
                        {DAILY, 1, sunday + day, sunday, sunday + day},
                        {WEEKLY, 0, sunday + day - 1, sunday - 6 * day, sunday + day},
                        {WEEKLY, 0, sunday + day, sunday + day, sunday + 8 * day},
                        {HOURLY, 1, sunday, sunday - hour, sunday},
                        {ALLTIME, 0, sunday, 0, 0}};
    for (const Row& row : rows) {
        // before(1) steps one whole period back: from Monday 0:00 a DAILY period becomes Sunday
        // 0:00 to Monday 0:00.
        const auto period = ScorePeriod::at(row.duration, row.now).before(row.previous);
        EXPECT_EQ(std::pair(period.start, period.end), std::pair(row.start, row.end)) << (&row - rows);
    }
}

TEST_F(TournamentResults, OfSimulatedPlayersGrowDuringTheDay) {
    const auto today = ScorePeriod::at(DAILY, sunday);
    // Starts at zero for each player, so the first pass also checks that no score is negative.
    std::vector<int64_t> before(players.madeUp().size());
    for (int64_t now = sunday; now < sunday + day; now += hour / 2) {
        const std::vector<int64_t> after = points(anyBuyIn, today, now);
        for (size_t i = 0; i < after.size(); ++i)
            EXPECT_GE(after[i], before[i]);
        before = after;
    }
    const std::vector<int64_t> atTheEnd = points(anyBuyIn, today, sunday + day - 1);
    // Once the day is over its scores must stay frozen, even when asked for two days later.
    EXPECT_EQ(atTheEnd, points(anyBuyIn, today, sunday + 3 * day));

    // The size of the prizes was chosen for about these scores of the first and the twentieth place.
    const auto placed = [&](int64_t buyIn, size_t place) {
        std::vector<int64_t> sorted = points(buyIn, today, sunday + day);
        std::ranges::sort(sorted, std::greater());
        // The place counts from zero, so 19 is the twentieth player.
        return static_cast<double>(sorted[place]);
    };
    // The tolerance is absolute: 600 with 120 accepts 480 to 720.
    EXPECT_NEAR(placed(anyBuyIn, 0), 600, 120);
    EXPECT_NEAR(placed(anyBuyIn, 19), 250, 50);
    EXPECT_NEAR(placed(100'000, 0), 50, 25);
    EXPECT_NEAR(placed(100'000, 19), 12, 8);
}

TEST_F(TournamentResults, OfRealPlayersAreCountedByGameAndBuyIn) {
    const std::string report = R"({"gameId":"SITNGO","minBuyIn":100000,"maxBuyIn":100000,"userRoomStats":)"
                               R"([{"userId":7,"rank":2},{"userId":8,"rank":7}]})";
    Tournaments::keep(records, report, sunday + hour);
    // The same report five seconds later counts as another match: two second places give 2
    // matches, no wins and 12 points, 6 for each.
    Tournaments::keep(records, report, sunday + hour + 5);
    const auto score = mine(EGameId::SITNGO, anyBuyIn, sunday + 2 * hour);
    EXPECT_EQ(std::tuple(score.matches, score.wins, score.points), std::tuple(2, 0, 12));
    EXPECT_EQ(mine(EGameId::SITNGO, 100'000, sunday + 2 * hour).points, 12);
    // A buy-in or game without a report has no matches, while anyBuyIn above takes in the 100'000
    // ones.
    EXPECT_EQ(mine(EGameId::SITNGO, 1'000'000, sunday + 2 * hour).matches, 0);
    EXPECT_EQ(mine(EGameId::CHAADAR, anyBuyIn, sunday + 2 * hour).matches, 0);
    EXPECT_EQ(mine(EGameId::SITNGO, anyBuyIn, sunday + day).matches, 0) << "a new day starts without matches";
    EXPECT_ANY_THROW(Tournaments::keep(records, R"({"gameId":"SITNGO"})", sunday));

    // The time asked for is the one that gave two matches before, so only forgetting can explain
    // the zero.
    Tournaments::forget(records, me);
    EXPECT_EQ(mine(EGameId::SITNGO, anyBuyIn, sunday + 2 * hour).matches, 0);
}

// Profiles that open from a ranking must be complete: their items are in the catalogue and have pictures.
TEST_F(TournamentResults, SimulatedPlayersHaveCompleteProfiles) {
    rapidjson::Document catalogue;
    catalogue.Parse(content.json("configs/collectablev2_config/collectablev2_config.json").value());
    std::set<int64_t> items;
    for (const auto& item : catalogue["collectables"].GetArray())
        items.insert(item["collectableId"].GetInt64());
    std::set<std::string> pictures;
    EXPECT_EQ(players.madeUp().size(), 60U);
    for (const int64_t player : players.madeUp()) {
        SCOPED_TRACE(player);
        // insert() reports false in second when an earlier player already has this picture.
        EXPECT_TRUE(pictures.insert(players.get(player, "profile", "profilePicId2")).second)
            << "each player needs their own picture";
        for (const char* number : {"numFriends", "numGameLikes"})
            EXPECT_NE(players.get(player, "social", number), "");
        for (const char* currency : {"COIN", "XP", "FAMEPOINTS"})
            EXPECT_NE(players.get(player, "currency", currency), "");
        std::vector<std::string> worn;
        // A selection holds the item's id in its value, whereas a collectableV2 record below has
        // it in its key.
        for (const Records::Record& record : players.all(player, "selection"))
            worn.push_back(record.json);
        EXPECT_EQ(worn.size(), 3U);
        for (const Records::Record& record : players.all(player, "collectableV2"))
            worn.push_back(record.key);
        for (const std::string& item : worn) {
            // An id that is not a number makes stoll throw, which fails the test too.
            EXPECT_TRUE(items.contains(std::stoll(item))) << item;
            EXPECT_TRUE(content.hasFile("cdn_others/collectablev2/coll_img_main_" + item + ".png")) << item;
        }
    }
}
