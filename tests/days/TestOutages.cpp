#include "Classes/buy_in/WayToTable.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameVariation.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "desktop/JavaSide.h"
#include "tests/days/Player.h"

#include <gtest/gtest.h>

namespace {

using EMishap = backend::LocalBackend::EMishap;

// A Tuesday, 10:00 GMT.
constexpr int64_t morning = 1'798'538'400;

std::string pathOf(const std::string& address) {
    return address.substr(0, address.find('?'));
}

// Returns whether the lobby has fetched the sales, the player's items, the World Tour and the invitations.
bool isEverythingThere() {
    const GenericFeatureConfigManager& configs = GenericFeatureConfigManager::getInstance();
    return InAppItemsManagerV2::getInstance().getDSForItemList().hasCome() &&
           UserCollectableManagerV2::getInstance()
               .getDSForUserCollectables(UserDetailManager::localUserId())
               .hasCome() &&
           configs.getFeatureConfig(EAppFeature::SAGA_MAP) && configs.getFeatureConfig(EAppFeature::REFERRAL);
}

// `isOut` must outlive the game's network threads.
void loseCallsWhile(const std::atomic<bool>& isOut, Player& player) {
    player.beforeStart = [&isOut](Visit& visit) {
        visit.server().setMishaps([&isOut](const std::string&, const std::string&) {
            return isOut ? EMishap::NEVER_ARRIVES : EMishap::NONE;
        });
    };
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

// The phone's own connection never changes here, so no signal reports that the server can be reached again.
TEST(Outage, TheServersTimeIsKnownSoonAfterALongSilence) {
    static std::atomic<bool> isOut{true};
    Player player;
    loseCallsWhile(isOut, player);
    player.comes(morning, [](Visit& visit) {
        visit.advance(160);
        EXPECT_FALSE(GameClock::isServerTimeKnown());
        isOut = false;
        visit.advance(20);
        EXPECT_TRUE(GameClock::isServerTimeKnown());
        return "";
    });
}

// Sessions can last for days, so a call that is made only once, and lost, would be missed for days. If this test names
// a call of a new feature, the feature needs a row in SessionData.cpp.
TEST(Outage, EachLostCallIsRepeated) {
    Player player;
    player.comes(morning, [](Visit& visit) {
        visit.clear();
        return "";
    });
    // The first call of each address gets no response. Configurations have the same path, but different queries.
    player.beforeStart = [](Visit& visit) {
        desktop::setInviter("KWE9EYBK");
        visit.server().setMishaps([&server = visit.server()](const std::string&, const std::string& path) {
            const auto calls = server.calls();
            // Calls of the same path are sent one after the other, so the last one is the current one.
            const auto current = std::find_if(calls.rbegin(), calls.rend(),
                                              [&](const auto& call) { return pathOf(call.address) == path; });
            const auto isSame = [&](const auto& call) { return call.address == current->address; };
            return std::ranges::count_if(calls, isSame) == 1 ? EMishap::NEVER_ARRIVES : EMishap::NONE;
        });
    };
    player.comes(morning + 3600, [](Visit& visit) {
        visit.advance(120);
        std::map<std::string, int> counts;
        for (const auto& call : visit.server().calls())
            ++counts[call.address];
        // Friend requests are fetched every five minutes anyway.
        std::erase_if(counts, [](const auto& entry) { return pathOf(entry.first).ends_with("/friend-requests"); });
        for (const auto& [address, count] : counts)
            EXPECT_GT(count, 1) << address;
        return "";
    });
}

// Hands only count for quests and events once the server's time is known. A player who starts the game in a tunnel and
// sits down right away may play for hours before they see the lobby again.
TEST(Outage, EndsAtATableToo) {
    static std::atomic<bool> isOut{true};
    Player player;
    loseCallsWhile(isOut, player);
    player.comes(morning, [](Visit& visit) {
        BaseSceneManager::getInst()->setContextVariables(EGameId::POKER, EGameVariation::NONE,
                                                         EConnectionMode::OFFLINE);
        WayToTable::sitDown(10'000, 0);
        // Sleep for a moment in each step, so that the table's thread can keep up.
        const auto play = [&visit](int seconds) {
            for (int i = 0; i < 10 * seconds; ++i) {
                visit.advance(0.1);
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
        };
        play(20);
        EXPECT_FALSE(GameClock::isServerTimeKnown());
        isOut = false;
        play(40);
        EXPECT_EQ(BaseSceneManager::getInst()->getCurrentScene(), SceneEnum::IN_GAME);
        EXPECT_TRUE(GameClock::isServerTimeKnown());
        return "";
    });
}

TEST(Outage, EventsAppearOnceTheContentCanBeReached) {
    Player player;
    for (const EMishap mishap : {EMishap::NEVER_ARRIVES, EMishap::SIGN_IN_PAGE}) {
        player.takePhone(std::to_string(static_cast<int>(mishap)));
        player.beforeStart = [mishap](Visit& visit) {
            const int64_t end = engine::clock().awakeMicros() + 20'000'000;
            visit.server().setMishaps([=](const std::string&, const std::string& path) {
                const bool isHit = path.starts_with("/content/") && engine::clock().awakeMicros() < end;
                return isHit ? mishap : EMishap::NONE;
            });
        };
        player.comes(morning, [mishap](Visit& visit) {
            visit.advance(60);
            EXPECT_TRUE(SitNGoEventDataManager::getInstance().shouldShowTileOnDashboard()) << static_cast<int>(mishap);
            return "";
        });
    }
}

// After the sign-in on a new phone, "Welcome back!" must come even if one of its calls is lost.
TEST(Outage, TheOldProgressIsOfferedEvenIfACallIsLost) {
    static std::atomic<bool> isNextLost{false};
    Player player;
    player.comes(morning, [](Visit& visit) {
        visit.signIn();
        visit.clear();
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 5'000'000, ECurrencySource::SPIN_WHEEL);
        return "";
    });
    for (const std::string call : {"createOrUpdateV2", "getFullProfileInfo"}) {
        player.takePhone(call);
        player.beforeStart = [call](Visit& visit) {
            visit.server().setMishaps([call](const std::string&, const std::string& path) {
                return path.ends_with(call) && isNextLost.exchange(false) ? EMishap::NEVER_ARRIVES : EMishap::NONE;
            });
        };
        player.comes(morning + 3600, [&](Visit& visit) {
            visit.clear();
            isNextLost = true;
            visit.signIn();
            visit.restore();
            EXPECT_FALSE(isNextLost);
            EXPECT_GE(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), 5'000'000) << call;
            return "";
        });
    }
}
