#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/SpinWheelPopupV3.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/ui/Destinations.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"
#include "tests/days/Player.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

using EMishap = backend::LocalBackend::EMishap;

// A Tuesday, 10:00 GMT.
constexpr int64_t firstMorning = 1'798'538'400;
constexpr const char* store = "PurchaseNativeHelperInJava";

// The server's list of sales. It alone defines what the "dummy" packs contain. The first two packs contain more than
// without the list. The last entry adds 50 percent to a pack of the shop.
constexpr const char* saleList = R"([
    {"productId": "v2_sale_starter_pack", "type": "STARTER_PACK", "currency1Amount": 10000000},
    {"productId": "v2_sale_gem_sale_01", "type": "GEMS_SALE_1", "currency1Amount": 110},
    {"productId": "v2_dummy_pack_for_sale_1", "type": "ONCE_BETWEEN_TIME", "currency1Amount": 3000000},
    {"productId": "v2_dummy_pack_for_sale_2", "type": "KING_SALE", "currency1": "GEMS", "currency1Amount": 70},
    {"productId": "v2_dummy_pack_for_sale_3", "type": "NON_SPENDER_PACK", "currency1Amount": 400000,
     "currency2": "GEMS", "currency2Amount": 25},
    {"productId": "v2_dummy_pack_for_sale_4", "type": "ONCE_BETWEEN_TIME", "currency1Amount": 50000},
    {"productId": "v2_store_sale_extra_value_dummy", "type": "STORE_DISCOUNT_EXTRA_VALUE", "isActive": true,
     "saleStartTime": 1, "saleEndTime": 4000000000, "genericStrLongMap1": {"v2_regular_inapp_8": 50}}])";

int64_t balance(ECurrency currency) {
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    return wallet.getUserBalance(currency) + wallet.getPendingCurrency(currency);
}

// Everything that purchases can change.
std::string belongings() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    return fmt::format("{} chips, {} gems, {} XP, {} points of the pass, {} keys, pass {}, member {}, {} times for the "
                       "tour, extra time {}, wheel {}",
                       balance(ECurrency::COIN), balance(ECurrency::GEMS), balance(ECurrency::XP),
                       balance(ECurrency::BATTLE_PASS_POINTS), MetaGameSystemManager::getInstance().getNumOfUserKeys(),
                       BattlePassDataManager::getInstance().getUserBattlePassLevel(),
                       preferences.getBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, false),
                       preferences.getIntegerForKey("SAGAMAP_PAID_TIME_EXTENSIONS", 0),
                       MetaGameSystemManager::getInstance().hasExtraTime(), SpinWheelPopupV3::isSuperSpinActive());
}

void report(const std::string& product, const std::string& order) {
    engine::java::deliver(store, "nativeOnPayResult2", int32_t{0}, product, "receipt", "", order, "");
}

void reportAll() {
    for (const auto& item : InAppItemsManagerV2::getInstance().getAllItems())
        report(item->getProductId(), "GPA." + item->getProductId());
}

// Lets the server send this list of sales. It refuses the first request, which the app sends without a token and must
// repeat with one.
void publishSales(Visit& visit, const char* list = saleList) {
    const std::string path = "/appconfig/getactivesalesV2";
    visit.server().answerNext(path, 401);
    for (int i = 0; i < 5; ++i)
        visit.server().answerNext(path, 200, list);
}

// Reports all products as sold, as the store does at each start. Returns those that changed what the player has.
std::set<std::string> deliverAll(Visit& visit) {
    std::set<std::string> brought;
    for (const auto& item : InAppItemsManagerV2::getInstance().getAllItems()) {
        const std::string before = belongings();
        report(item->getProductId(), "GPA." + item->getProductId());
        visit.advance(0.1);
        if (belongings() != before)
            brought.insert(item->getProductId());
    }
    return brought;
}

int reportsToServer(Visit& visit) {
    return static_cast<int>(std::ranges::count_if(visit.server().calls(), [](const auto& call) {
        return call.address.find("/submitPurchaseDetails") != std::string::npos;
    }));
}

} // namespace

// The app hasn't received its user id, the sales and the configurations yet. So it doesn't know what most packs, keys
// and the Golden Pass contain, and can deliver them only after the next start.
TEST(PurchasesBeforeTheFirstAnswer, AreDeliveredOnceAtTheNextStart) {
    Player player;
    player.beforeStart = [](Visit& visit) {
        visit.server().setMishaps([](const std::string&, const std::string& path) {
            return path == "/user/createOrUpdateV2" || path.find("cdn_configs") != std::string::npos
                       ? EMishap::NEVER_ARRIVES
                       : EMishap::NONE;
        });
    };
    player.comes(firstMorning, [](Visit& visit) {
        EXPECT_EQ(deliverAll(visit),
                  (std::set<std::string>{"vip_membership", "v2_sagamap_time_extension_pack_1", "v2_piggy_pack_1",
                                         "v2_piggy_pack_2", "v2_piggy_pack_3", "v2_piggy_pack_4", "v2_piggy_pack_5",
                                         "v2_meta_game_poker_blitz_extra_time", "v2_wheel_upgrade_1"}));
        return "";
    });
    player.beforeStart = nullptr;
    const std::string all = player.comes(firstMorning + 600, [&](Visit& visit) {
        EXPECT_NE(belongings().find("pass 2"), std::string::npos) << belongings();
        EXPECT_EQ(deliverAll(visit).size(), 32) << "packs, sales and keys";
        EXPECT_EQ(reportsToServer(visit), InAppItemsManagerV2::getInstance().getAllItems().size());
        // The reward for the new XP level waits for the messages about purchases.
        visit.clear();
        return belongings();
    });
    EXPECT_NE(all.find(", 36 keys"), std::string::npos) << all;
    player.comes(firstMorning + 700, [&](Visit& visit) {
        EXPECT_EQ(deliverAll(visit), std::set<std::string>{});
        EXPECT_EQ(reportsToServer(visit), 0);
        EXPECT_EQ(belongings(), all);
        return "";
    });
}

// However late an order arrives, it must bring what its offer promised. The store reports it in the first frames of the
// next start, before the app has received any list or the server's time, on a phone whose clock is slow.
TEST(PurchasesOfAKilledApp, BringAsMuchAsWithoutADelay) {
    const auto buyAll = [](bool isLate, bool hasNewPhone) {
        Player player;
        player.beforeStart = [](Visit& visit) { publishSales(visit); };
        player.comes(firstMorning, [&](Visit& visit) {
            visit.clear();
            engine::java::answer(store, "purchase",
                                 [](const engine::java::Arguments&) -> engine::java::Value { return true; });
            for (const auto& item : InAppItemsManagerV2::getInstance().getAllItems()) {
                PurchaseHelper::getInstance().payForProductId(item->getProductId(), true);
                if (!isLate)
                    report(item->getProductId(), "GPA." + item->getProductId());
                visit.advance(0.1);
            }
            // Collect prizes that need a tap. The reward for the new XP level waits for the messages about purchases.
            visit.clear();
            visit.advance(4);
            return "";
        });
        player.beforeStart = [&](Visit& visit) {
            // The sales have ended. Only a new phone still gets their list, since it has no other source.
            publishSales(visit, hasNewPhone ? saleList : "[]");
            Visit::setNow(Visit::now() - 3 * 3600);
            if (hasNewPhone) {
                engine::store().wipe();
                engine::files::removeDirectory(engine::files::writablePath() + "cdn_others");
            }
            // Report the orders right after the catalogue was created.
            engine::java::answer(store, "initIAP", [&](const engine::java::Arguments&) -> engine::java::Value {
                if (isLate)
                    reportAll();
                return true;
            });
        };
        return player.comes(firstMorning + 600, [&](Visit& visit) {
            visit.clear();
            // A new phone has lost everything else.
            return hasNewPhone ? fmt::format("{} chips, {} gems", balance(ECurrency::COIN), balance(ECurrency::GEMS))
                               : belongings();
        });
    };
    for (const bool hasNewPhone : {false, true})
        EXPECT_EQ(buyAll(true, hasNewPhone), buyAll(false, hasNewPhone));
}

// On a slow network, the lobby opens before the app knows what the pass brings this season.
TEST(GoldenPass, RaisesTheDailyBonusOnASlowNetwork) {
    for (const bool isOpenedByHand : {false, true}) {
        SCOPED_TRACE(isOpenedByHand);
        Player player;
        player.comes(firstMorning, [](Visit& visit) {
            visit.clear();
            SignalManager::onPurchaseSuccess("v2_battle_pass_1");
            visit.advance(1);
            return "";
        });
        player.beforeStart = [](Visit& visit) {
            visit.server().setMishaps([](const std::string&, const std::string& path) {
                return path.find("central_config") != std::string::npos ? EMishap::FIVE_SECONDS_LATE : EMishap::NONE;
            });
        };
        player.comes(firstMorning + 24 * 60 * 60, [isOpenedByHand](Visit& visit) {
            int64_t bonus = 0;
            const ScopedConnection balances = SignalManager::currencyBalanceChangedSignal.connect(
                [&bonus](ECurrency, int64_t before, int64_t now, int, int, ECurrencySource source, int64_t) {
                    if (source == ECurrencySource::DAILY_BONUS)
                        bonus = now - before;
                });
            if (isOpenedByHand) {
                Destinations::open(EDestination::DAILY_BONUS);
                for (int i = 0; i < 30 && DailyBonusPopup::isPassAwaited(); ++i)
                    visit.advance(1);
                visit.advance(2);
            }
            visit.clear();
            EXPECT_EQ(bonus, 20'000 + 200 + 2'000) << "with 1 % for the league and 10 % for the pass";
            return "";
        });
    }
}
