#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "tests/days/Player.h"

#include <gtest/gtest.h>

namespace {

using EMishap = backend::LocalBackend::EMishap;

// A Tuesday, 10:00 GMT.
constexpr int64_t morning = 1'798'538'400;

// Returns whether the lobby has fetched the sales, the player's items, the World Tour and the invitations.
bool isEverythingThere() {
    const GenericFeatureConfigManager& configs = GenericFeatureConfigManager::getInstance();
    return InAppItemsManagerV2::getInstance().getDSForItemList().hasCome() &&
           UserCollectableManagerV2::getInstance()
               .getDSForUserCollectables(UserDetailManager::localUserId())
               .hasCome() &&
           configs.getFeatureConfig(EAppFeature::SAGA_MAP) && configs.getFeatureConfig(EAppFeature::REFERRAL);
}

} // namespace

// The longer a server refuses calls, the less often the game sends them. It must still notice soon that the server is
// back.
TEST(Outage, IsOverSoonAfterTheServerIsBack) {
    static std::atomic<bool> isOut{true};
    Player player;
    player.comes(morning, [](Visit& visit) {
        visit.clear();
        return "";
    });
    player.beforeStart = [](Visit& visit) {
        visit.server().setMishaps(
            [](const std::string&, const std::string&) { return isOut ? EMishap::REFUSED : EMishap::NONE; });
    };
    player.comes(morning + 3600, [](Visit& visit) {
        visit.clear();
        visit.advance(16 * 60);
        EXPECT_FALSE(isEverythingThere());
        isOut = false;
        visit.advance(130);
        EXPECT_TRUE(isEverythingThere());
        return "";
    });
}
