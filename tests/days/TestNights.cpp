#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/days/Player.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t hour = 3600;
constexpr int64_t wholeDay = 24 * hour;
constexpr int64_t firstEvening = 20'850 * wholeDay + 20 * hour;
constexpr int nights = 3;

// Collects everything that opens. Returns the player's chips.
std::string collect(Visit& visit) {
    visit.clear();
    return std::to_string(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN));
}

} // namespace

// Phones keep an app running for days. A player who never closes it must get the same each evening as after a new
// start.
TEST(Nights, BringTheSameWithAndWithoutANewStart) {
    std::string chipsOfStarts;
    {
        Player player;
        for (int night = 0; night <= nights; ++night)
            chipsOfStarts = player.comes(firstEvening + night * wholeDay, collect);
        player.forget();
    }
    Player player;
    const std::string chips = player.comes(firstEvening, [](Visit& visit) {
        collect(visit);
        for (int night = 1; night < nights; ++night) {
            visit.sleepUntil(firstEvening + night * wholeDay);
            collect(visit);
        }
        visit.sleepUntil(firstEvening + nights * wholeDay);
        return collect(visit);
    });
    EXPECT_EQ(chips, chipsOfStarts);
}

// A hotel's network responds in the server's place until the player has signed in there, in another app.
TEST(Hotel, GivesHimHisListsWhenHeComesBackFromItsPage) {
    using EMishap = backend::LocalBackend::EMishap;
    static std::atomic<bool> isSignedIn{false};
    const auto areListsThere = [] {
        return UserCollectableManagerV2::getInstance()
            .getDSForUserCollectables(UserDetailManager::localUserId())
            .hasCome();
    };
    Player player;
    player.beforeStart = [](Visit& visit) {
        visit.server().setMishaps([](const std::string&, const std::string& path) {
            return !isSignedIn && path.ends_with("/getByType") ? EMishap::SIGN_IN_PAGE : EMishap::NONE;
        });
    };
    player.comes(firstEvening, [&](Visit& visit) {
        visit.advance(180);
        EXPECT_FALSE(areListsThere());
        isSignedIn = true;
        visit.sleepUntil(Visit::now() + 20);
        visit.advance(11);
        EXPECT_TRUE(areListsThere());
        return std::string();
    });
}
