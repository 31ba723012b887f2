/*
 * Plays a first session that collects from the inbox and spins the wheel, then starts the game
 * again ten minutes later and expects the same chips.
 */
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/days/Player.h"

#include <gtest/gtest.h>

namespace {

// A Tuesday, 10:00 GMT.
constexpr int64_t firstMorning = 1'798'538'400;

std::string chips() {
    return std::to_string(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN));
}

} // namespace

TEST(FirstDay, IsStillThereAtTheNextStart) {
    Player player;
    const std::string evening = player.comes(firstMorning, [](Visit& visit) {
        visit.clear();
        visit.tap("inbox_button");
        visit.tap("~Collect");
        visit.clear();
        visit.tap("wheel_node/button");
        visit.tap("button_spin");
        visit.clear();
        return chips();
    });
    EXPECT_GT(std::atoll(evening.c_str()), 310'000);
    // The balances must match exactly, so a gift that is paid again at the second start fails here
    // just as a lost one does.
    EXPECT_EQ(player.comes(firstMorning + 600,
                           [](Visit& visit) {
                               visit.clear();
                               return chips();
                           }),
              evening);
}
