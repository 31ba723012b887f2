#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/rewards/SpinWheelPopupV3.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/device/Java.h"
#include "tests/days/Player.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

using EMishap = backend::LocalBackend::EMishap;

// A Tuesday, 10:00 GMT.
constexpr int64_t firstMorning = 1'798'538'400;

int64_t balance(ECurrency currency) {
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    return wallet.getUserBalance(currency) + wallet.getPendingCurrency(currency);
}

// What purchases change. Each event begins with some keys.
std::string belongings(bool withKeys = true) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    return fmt::format("{} chips, {} gems, {} keys, pass {}, member {}, {} times for the tour, extra time {}, wheel {}",
                       balance(ECurrency::COIN), balance(ECurrency::GEMS),
                       withKeys ? MetaGameSystemManager::getInstance().getNumOfUserKeys() : 0,
                       BattlePassDataManager::getInstance().getUserBattlePassLevel(),
                       preferences.getBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, false),
                       preferences.getIntegerForKey("SAGAMAP_PAID_TIME_EXTENSIONS", 0),
                       MetaGameSystemManager::getInstance().hasExtraTime(), SpinWheelPopupV3::isSuperSpinActive());
}

// The store repeats what it has sold at each start. Gives back what brought nothing now, by product.
std::set<std::string> deliverAll(Visit& visit) {
    std::set<std::string> without;
    int order = 0;
    for (const auto& item : InAppItemsManagerV2::getInstance().getAllItems()) {
        const std::string before = belongings();
        engine::java::deliver("PurchaseNativeHelperInJava", "nativeOnPayResult2", int32_t{0}, item->getProductId(),
                              "receipt", "", "GPA." + std::to_string(++order), "");
        visit.advance(0.1);
        // Sales bring what the server says.
        if (belongings() == before && item->getType() != EInAppType::PLACEHOLDER_SALE)
            without.insert(item->getProductId());
    }
    return without;
}

} // namespace

// Nobody has named him yet, and no configuration came: what packs of keys and the Golden Pass bring is not known.
TEST(PurchasesBeforeTheFirstAnswer, AreThereAtTheNextStartOnce) {
    Player player;
    player.beforeStart = [](Visit& visit) {
        visit.server().setMishaps([](const std::string&, const std::string& path) {
            return path == "/user/createOrUpdateV2" || path.find("cdn_configs") != std::string::npos
                       ? EMishap::NEVER_ARRIVES
                       : EMishap::NONE;
        });
    };
    const std::string bought = player.comes(firstMorning, [](Visit& visit) {
        EXPECT_EQ(deliverAll(visit),
                  (std::set<std::string>{"v2_battle_pass_1", "v2_battle_pass_2", "v2_meta_game_system_keys_1",
                                         "v2_meta_game_system_keys_2", "v2_meta_game_system_keys_3"}));
        return belongings();
    });
    player.beforeStart = nullptr;
    const std::string withPass = Utils::replaceSubstring(bought, "pass 0", "pass 2");
    const std::string withKeys = player.comes(firstMorning + 600, [&](Visit& visit) {
        EXPECT_EQ(belongings(false), withPass);
        deliverAll(visit);
        return belongings();
    });
    EXPECT_NE(withKeys.find(", 36 keys"), std::string::npos) << withKeys;
    EXPECT_EQ(player.comes(firstMorning + 700,
                           [](Visit& visit) {
                               deliverAll(visit);
                               return belongings();
                           }),
              withKeys);
}
