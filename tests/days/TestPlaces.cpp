/*
 * Wins tournaments on two days, reporting each win both to the server and to the ledger, and then
 * checks that later visits to the lobby bring exactly one prize for each day.
 */
#include "Classes/table/SitNGoLedger.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameVariation.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/days/Player.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// 10:00 GMT.
constexpr int64_t saturday = 1'796'464'800;
constexpr int64_t day = 24 * 60 * 60;

constexpr int64_t entry = 100'000;
constexpr int64_t prizeOfDay = 500'000'000;
// The tournaments that the player wins on each day, more than any opponent.
constexpr int wins = 100;

} // namespace

// The player leads in the tournaments of two days, and then only visits the lobby, days later.
TEST(TournamentPlaces, ArePaidHoweverLateThePlayerReturns) {
    Player player;
    player.comes(saturday, [](Visit& visit) {
        visit.clear();
        // The first round is played on Saturday, the second after the clocks have moved on to
        // Sunday.
        for (const int64_t passed : {int64_t{0}, day}) {
            engine::testing::moveClocks(static_cast<double>(passed));
            for (int i = 0; i < wins; ++i)
                visit.server().takeTournament(
                    fmt::format(R"({{"gameId":"SITNGO","minBuyIn":{},"userRoomStats":[{{"userId":{},"rank":1}}]}})",
                                entry, UserDetailManager::localUserId()));
            SitNGoLedger({EGameId::SITNGO, EGameId::SITNGO, EGameVariation::NONE, EConnectionMode::ONLINE, entry})
                .onRank(1, 4 * entry);
        }
        return std::string();
    });
    // The second visit, an hour later, must not bring the prizes again.
    for (const int64_t visits : {0, 1}) {
        const std::string prizes = player.comes(saturday + 3 * day + visits * 3600, [](Visit& visit) {
            visit.clear();
            // The division drops smaller sums. Even 200 wins of 400,000 chips are only 80,000,000,
            // so 1,080,000,000 chips give 2. A missing prize would give 1.
            return std::to_string(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN) / prizeOfDay);
        });
        EXPECT_EQ(prizes, "2") << "after visit " << visits;
    }
}
