/*
 * Gives a player chips, trophies and a banner, then empties the phone before each later start and
 * expects everything to come back, although one request is lost or late. All starts share one
 * Player, so what the first visit left on the server serves each mishap in turn.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"
#include "tests/days/Player.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

using EMishap = backend::LocalBackend::EMishap;
using enum EUserSelectionType;

// A Tuesday, 10:00 GMT.
constexpr int64_t firstMorning = 1'798'538'400;

std::string belongings() {
    const int64_t me = UserDetailManager::localUserId();
    // Both lookups can return null. Printing 0 then makes a failed restore a readable difference
    // instead of a crash.
    const auto trophy = UserCollectableManagerV2::getInstance().getUserCollectableById(me, 4002);
    const auto banner = UserSelectionDataManager::getInstance().getUserSelectionByType(me, SELECTION_TYPE_BANNER);
    return fmt::format("{} chips, {} trophies, banner {}, {} first phone",
                       UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), trophy ? trophy->count : 0,
                       banner ? banner->selectionId : 0,
                       GameUserPreferences::Inst().didClearData() ? "not his" : "his");
}

} // namespace

TEST(NewPhone, RestoresThePlayersDataEvenIfARequestFails) {
    Player player;
    player.comes(firstMorning, [](Visit& visit) {
        visit.clear();
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 4'901'000, ECurrencySource::SPIN_WHEEL);
        UserCollectableManagerV2::getInstance().addMyUserCollectable(4002, int64_t{3}, false);
        UserSelectionDataManager::getInstance().addOrUpdateUserSelectionToServer(SELECTION_TYPE_BANNER, 2005);
        visit.advance(1);
        return belongings();
    });
    const std::pair<const char*, EMishap> mishaps[] = {
        {"createOrUpdateV2", EMishap::NEVER_ARRIVES},
        {"createOrUpdateV2", EMishap::FIVE_SECONDS_LATE},
        {"userCollectable/getByType", EMishap::NEVER_ARRIVES},
        {"userSelection", EMishap::NEVER_ARRIVES},
    };
    for (const auto& one : mishaps) {
        // This runs before each start, because the previous pass has filled the phone again.
        // Without the wipe, the data could come from the phone instead of the server.
        player.beforeStart = [one](Visit& visit) {
            engine::store().wipe();
            engine::files::removeDirectory(engine::files::writablePath() + "cdn_others");
            // Of the requests whose path contains this string, only the first fails.
            visit.server().setMishaps([=, happened = std::make_shared<std::atomic<bool>>(false)](
                                          const std::string&, const std::string& path) {
                // The path is checked first, so that other requests don't use up the mishap. The
                // exchange returns false only for the first match, even if two threads ask at
                // once.
                return path.find(one.first) != std::string::npos && !happened->exchange(true) ? one.second
                                                                                              : EMishap::NONE;
            });
        };
        const auto lookAround = [](Visit& visit) {
            // This has to cover the response that is five seconds late as well as the repetition
            // of a lost request.
            visit.advance(25);
            return belongings();
        };
        // The end of the text also requires that didClearData() is true after the wipe.
        EXPECT_EQ(player.comes(firstMorning + 7200, lookAround),
                  "4901000 chips, 3 trophies, banner 2005, not his first phone")
            << one.first << " " << static_cast<int>(one.second);
    }
}
