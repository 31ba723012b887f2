/*
 * Starts the game with a date that is too early and checks that points, the battle pass and the
 * welcome bonus are intact once the date is right again. Each visit ends in belongings(), whose
 * string sums up what the player has. The results of visits with a wrong date are ignored, since
 * only a lasting loss counts.
 */
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/rewards/EntryBonusManagerV2.h"
#include "app_core/events/SignalManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/days/Player.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

constexpr int64_t day = 24 * 60 * 60;
// 29 December 2026, 10:00 GMT. A season of the leagues begins two days later.
constexpr int64_t firstMorning = 1'798'538'400;
// The first day of 1980.
constexpr int64_t longAgo = 315'532'800;

// Has the form of a visit, so it can be passed to Player::comes as it is or called at the end of a
// longer one.
std::string belongings(Visit& visit) {
    visit.clear();
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    return fmt::format("{} league points, {} pass points, pass level {}, day {} of the welcome bonus",
                       wallet.getUserBalance(ECurrency::FAMEPOINTS),
                       wallet.getUserBalance(ECurrency::BATTLE_PASS_POINTS),
                       BattlePassDataManager::getInstance().getUserBattlePassLevel(),
                       EntryBonusManagerV2::getInstance().getNextBonusIndex());
}

} // namespace

// The game is started once with an earlier date, for instance because the battery was empty.
TEST(WrongDates, TakeNothingAwayForGood) {
    // The second case goes back only three days, from the new league season to two days before its
    // beginning.
    for (const auto& [what, wrong] : {std::pair{"1980", longAgo}, {"before the league's season began", firstMorning}}) {
        SCOPED_TRACE(what);
        Player player;
        player.comes(firstMorning, &belongings);
        player.comes(firstMorning + 3 * day, [](Visit& visit) {
            visit.clear();
            SignalManager::onPurchaseSuccess("v2_battle_pass_1");
            UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
            // Set after the purchase and outright, so 300 is the final number and not 310.
            wallet.setUserBalance(ECurrency::BATTLE_PASS_POINTS, 300, ECurrencySource::SPIN_WHEEL);
            wallet.setUserBalance(ECurrency::FAMEPOINTS, 900'000, ECurrencySource::SPIN_WHEEL);
            return belongings(visit);
        });
        player.comes(wrong, &belongings);
        EXPECT_EQ(player.comes(firstMorning + 4 * day, &belongings),
                  "900000 league points, 300 pass points, pass level 1, day 4 of the welcome bonus");
    }
}

// Here the wrong date comes first. The pass bought in 1980 stays, while the welcome bonus begins
// at day 0 on the first right date.
TEST(WrongDates, AtTheFirstStartTakeNothingAway) {
    Player player;
    player.comes(longAgo, [](Visit& visit) {
        visit.clear();
        SignalManager::onPurchaseSuccess("v2_battle_pass_1");
        return belongings(visit);
    });
    EXPECT_EQ(player.comes(firstMorning, &belongings),
              "0 league points, 10 pass points, pass level 1, day 0 of the welcome bonus");
}
