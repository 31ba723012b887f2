#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "tests/days/Player.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

constexpr int64_t hour = 3600;
constexpr int64_t day = 24 * hour;
// Each week, the World Tour has an event until Wednesday, 0:00 GMT. Players can collect its reward until Thursday,
// 0:00.
constexpr int64_t firstWednesday = 20'852 * day;

// The chips of a pot that brings 20 travel points. The event requires 300, or 30 for the smaller prize.
constexpr int64_t pot = 1'000'000;

} // namespace

// The app ends before the player returns to the map. On Thursday, the next event has begun.
TEST(WorldTourRewards, ArePaidOnceIfThePlayerDidNotCollectThem) {
    const struct {
        const char* title;
        int pots;
        bool isCollected;
        const char* paid;
    } weeks[] = {
        {"complete", 15, false, "200000 chips, 3 gems"},
        {"has taken part", 2, false, "20000 chips, 0 gems"},
        {"already collected", 15, true, "0 chips, 0 gems"},
    };
    int64_t chips = 0;
    int64_t gems = 0;
    const ScopedConnection counting = SignalManager::currencyBalanceChangedSignal.connect(
        [&](ECurrency currency, int64_t before, int64_t now, int, int, ECurrencySource source, int64_t) {
            if (source == ECurrencySource::SAGAMAP_LOCATION_REWARD)
                (currency == ECurrency::COIN ? chips : gems) += now - before;
        });
    const auto paid = [&](Visit& visit) {
        visit.advance(2);
        return fmt::format("{} chips, {} gems", chips, gems);
    };
    Player player;
    int64_t wednesday = firstWednesday;
    for (const auto& week : weeks) {
        SCOPED_TRACE(week.title);
        player.comes(wednesday - 4 * hour, [&](Visit& visit) {
            EXPECT_EQ(paid(visit), "0 chips, 0 gems");
            SagaMapManager& tour = SagaMapManager::getInstance();
            tour.currentLocationId = UserSagaMapLocationManager::getInstance().getCurrentEventLocation()->locationId;
            for (int i = 0; i < week.pots; ++i)
                tour.onPotWin(pot);
            if (week.isCollected)
                tour.claimRewards(tour.currentLocationId, true);
            return std::string();
        });
        EXPECT_EQ(player.comes(wednesday + 25 * hour, paid), week.paid);
        wednesday += 7 * day;
    }
}
