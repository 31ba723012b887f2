/*
 * Follows purchases from the store's report to the player's balances. deliver() plays the part of
 * the store and hands a report to the game, which processes it in the next frame, so result() also
 * advances one. The tests check the amounts, bonuses and signals, that an order is paid once, and
 * that a purchase is saved completely or not at all, even if the app dies in the middle. The last
 * ones cover prices from the store and blocked purchases. startGame() has to run before anything
 * is delivered.
 */
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/LocalInAppItemDefinitions.h"
#include "Classes/store/PurchaseBonus.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"
#include "tests/EarlierRun.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* store = "PurchaseNativeHelperInJava";
// Tests end the app with this code, to simulate that the system has killed it.
const int exitCode = 0;
constexpr int64_t now = 1'700'000'000;

InAppItemV2* item(const std::string& id) {
    return InAppItemsManagerV2::getInstance().getItemWithId(id);
}

int64_t balance(ECurrency currency) {
    return UserCurrencyManager::getInstance().getUserBalance(currency);
}

// Delivers a result from the store, on the current thread.
void deliver(const std::string& product, const std::string& order, int32_t state = 0) {
    EXPECT_TRUE(engine::java::deliver(store, "nativeOnPayResult2", state, product, "receipt", "", order, ""));
}

// Delivers a result and runs the frame in which the game handles it. Without the step, the
// balances would still be the old ones.
void result(const std::string& product, const std::string& order, int32_t state = 0) {
    deliver(product, order, state);
    engine::testing::step();
}

void setMembership(bool isVip) {
    GameUserPreferences::Inst().setBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, isVip);
}

// Starts the game with its catalogue. A new player has empty balances.
void startGame() {
    AppConfig::Ins().setValueForKey("server_unix_timestamp", std::to_string(now * 1000));
    // Has to come before the store is initialised, because the ids of the catalogue's products are
    // passed to its initIAP call.
    LocalInAppItemDefinitions::getInstance().initializeInAppItems();
    PurchaseHelper::getInstance();
    // The server has no sales.
    InAppItemsManagerV2::getInstance().onItemListFromServer(rapidjson::Document(rapidjson::kArrayType));
    // A negative balance means that none has been set yet. Others are left alone, so that a
    // restart with the same directory keeps what was saved.
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS, ECurrency::XP})
        if (balance(currency) < 0)
            UserCurrencyManager::getInstance().setUserBalance(currency, 0, ECurrencySource::INIT_USER_BALANCE);
}

class Purchases : public testing::Test {
protected:
    // Members are constructed before this body runs, so the rig is ready when the game starts,
    // although it's declared further down.
    Purchases() { startGame(); }

    ScreenRig rig;
};

} // namespace

TEST_F(Purchases, BringTheAmountsOfTheProduct) {
    using enum ECurrencySource;
    struct Case {
        const char* product;
        bool isVip;
        int64_t chips;
        int64_t gems;
        int64_t xp;
        ECurrencySource source;
        // The battle pass adds 20 % to packs.
        bool hasPass = false;
    };
    // The membership doubles the chips of packs and sales: 150,000 becomes 300,000. The pass adds
    // its 20 % to packs only, so 150,000 becomes 180,000 while the sale stays at 1,000,000.
    const Case cases[] = {
        {"v2_regular_inapp_2", false, 150'000, 0, 100, RAGULAR_INAPP},
        {"v2_regular_inapp_2", true, 300'000, 0, 100, RAGULAR_INAPP},
        {"v2_regular_inapp_2", false, 180'000, 0, 100, RAGULAR_INAPP, true},
        {"v2_1_regular_inapp_1", true, 0, 100, 100, RAGULAR_INAPP},
        {"v2_starter_pack_shop_1", false, 5'000'000, 10, 0, RAGULAR_INAPP},
        {"v2_sale_happy_hr_1", true, 2'000'000, 0, 0, SALE_INAPP},
        {"v2_sale_happy_hr_1", false, 1'000'000, 0, 0, SALE_INAPP, true},
        // These products change no balance here. The features to which they belong pay their benefits.
        {"v2_piggy_pack_1", true, 0, 0, 0, UNKOWN},
        {"v2_battle_pass_1", false, 0, 0, 0, UNKOWN},
        {"v2_sagamap_time_extension_pack_1", false, 0, 0, 0, UNKOWN},
    };
    ECurrencySource source{};
    // Records the source of the latest change. The loop resets it before each purchase, so it
    // stays UNKOWN if no balance changes.
    const ScopedConnection changes = SignalManager::currencyBalanceChangedSignal.connect(
        [&](ECurrency, int64_t, int64_t, int, int, ECurrencySource heard, int64_t) { source = heard; });
    std::string sold;
    const ScopedConnection sales = SignalManager::onPurchaseSuccess.connect([&](const std::string& id) { sold = id; });
    for (const Case& one : cases) {
        SCOPED_TRACE(one.product);
        setMembership(one.isVip);
        // The unary plus turns each lambda into a plain function pointer, which gives both
        // branches the same type.
        PurchaseBonus::getPassPercent = one.hasPass ? +[] { return int64_t{20}; } : +[] { return int64_t{0}; };
        source = UNKOWN;
        // The balances add up over the cases, so only the differences are compared.
        const int64_t chips = balance(ECurrency::COIN);
        const int64_t gems = balance(ECurrency::GEMS);
        const int64_t xp = balance(ECurrency::XP);
        rig.advance(0.2);
        // Forgets the sounds made so far, so that only those of this purchase are counted.
        engine::testing::sounds().clear();
        // The index of the case serves as the order id. The first three cases sell the same
        // product, and with a common id only the first would be paid.
        result(one.product, std::to_string(&one - cases));
        EXPECT_EQ(balance(ECurrency::COIN) - chips, one.chips);
        EXPECT_EQ(balance(ECurrency::GEMS) - gems, one.gems);
        EXPECT_EQ(balance(ECurrency::XP) - xp, one.xp);
        EXPECT_EQ(source, one.source);
        EXPECT_EQ(sold, one.product);
        // In the lobby, the chips of a sale are heard when they reach the wallet.
        EXPECT_EQ(engine::testing::sounds().size(), one.source == RAGULAR_INAPP ? 1u : 0u);
    }
    EXPECT_TRUE(GameUserPreferences::Inst().getIsUserPayer());
    // Counts deliveries of this product, which was sold in a single case.
    EXPECT_EQ(GameUserPreferences::Inst().getInt64ForKey(
                  InAppItemsManagerV2::getKeyForNumOfTimesItemPurchased(item("v2_starter_pack_shop_1")), 0),
              1);
}

TEST_F(Purchases, AreDeliveredOnceForEachOrder) {
    // The store may report the same order repeatedly, but it's paid only the first time.
    for (int i = 0; i < 3; ++i)
        result("v2_regular_inapp_2", "GPA.1234");
    EXPECT_EQ(balance(ECurrency::COIN), 150'000);
    // Another order of the same product, and two without an order id.
    result("v2_regular_inapp_2", "GPA.1235");
    // Without an id, a repeated report can't be told from a new purchase, so both are paid.
    // Together with the two orders above, that makes four packs.
    result("v2_regular_inapp_2", "");
    result("v2_regular_inapp_2", "");
    EXPECT_EQ(balance(ECurrency::COIN), 4 * 150'000);

    // Cancelled, failed, and an unknown state.
    result("v2_regular_inapp_2", "GPA.1", 1);
    result("v2_regular_inapp_2", "GPA.1", 2);
    result("v2_regular_inapp_2", "GPA.1", 7);
    // The state is a success, but the catalogue has no such product, so nothing is paid.
    result("nowhere", "GPA.1");
    EXPECT_EQ(balance(ECurrency::COIN), 4 * 150'000);
    // None of the unsuccessful reports has used up the order id. The same order is still paid once
    // it succeeds, which makes five packs.
    result("v2_regular_inapp_2", "GPA.1");
    EXPECT_EQ(balance(ECurrency::COIN), 5 * 150'000);
}

// If the app is killed, either the whole purchase is saved or nothing.
TEST_F(Purchases, AreSavedAtomically) {
    // The first write creates the file. Each further one adds a line.
    result("v2_regular_inapp_2", "GPA.1");
    // Counts the writes to the saved data, since each one ends with a line break.
    const auto lines = [] {
        return std::ranges::count(engine::files::readText(engine::files::writablePath() + "store.json"), '\n');
    };
    const auto before = lines();
    result("v2_starter_pack_shop_1", "GPA.2");
    // This product changes chips, gems and its purchase count, and its order must be remembered
    // too. All of that has to share one write. With two, an app killed in between could pay the
    // order twice or lose part of it.
    EXPECT_EQ(lines(), before + 1);
}

TEST(PurchasesOfAKilledApp, AreDeliveredWithTheStoresNextReport) {
    engine::testing::startTest();
    // Remembered so that the last start below finds the files that the killed runs left behind.
    const std::string directory = engine::files::writablePath();
    inEarlierRun([] {
        startGame();
        // Ends the process in the middle of the purchase, as soon as a balance changes. It's
        // connected after startGame(), which sets balances itself.
        const ScopedConnection killer = SignalManager::currencyBalanceChangedSignal.connect(
            [code = exitCode](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { _exit(code); });
        result("v2_regular_inapp_2", "GPA.1");
        // Reached only if the signal was never sent, in which case the test would prove nothing.
        ADD_FAILURE() << "the app must have been killed";
    });
    inEarlierRun([] {
        startGame();
        // The membership changes no balance that could be listened to here, so this run dies at
        // the signal for the new member.
        const ScopedConnection killer =
            SignalManager::onVIPMembershipGained.connect([code = exitCode] { _exit(code); });
        result("vip_membership", "GPA.2");
        ADD_FAILURE() << "the app must have been killed";
    });
    engine::testing::startTest(directory);
    startGame();
    // Nothing of the interrupted purchase was saved, neither the chips nor, as the reports below
    // show, its order id.
    EXPECT_EQ(balance(ECurrency::COIN), 0);
    int members = 0;
    const ScopedConnection gained = SignalManager::onVIPMembershipGained.connect([&] { ++members; });
    // The first round delivers both purchases, and the second must be ignored. The pack comes
    // before the membership, so its chips aren't doubled and 150,000 is the exact result.
    for (int i = 0; i < 2; ++i) {
        result("v2_regular_inapp_2", "GPA.1");
        result("vip_membership", "GPA.2");
    }
    EXPECT_EQ(balance(ECurrency::COIN), 150'000);
    EXPECT_EQ(members, 1);
}

TEST(PurchasesFromAnotherThread, AreProcessedInTheNextFrame) {
    // Doesn't use the fixture, whose constructor starts the game. The answer to initIAP has to be
    // in place before that.
    ScreenRig rig;
    // The store reports a purchase while the game is still initialising it.
    engine::java::answer(store, "initIAP", [](const engine::java::Arguments& given) -> engine::java::Value {
        EXPECT_NE(std::get<std::string>(given.at(0)).find("v2_regular_inapp_2"), std::string::npos);
        // Joining the thread makes sure that both reports have arrived before initIAP returns, so
        // the outcome doesn't depend on timing.
        std::thread([] {
            deliver("v2_regular_inapp_2", "GPA.1");
            engine::java::deliver(store, "nativeOnRequestResult", 0, "", "[]", "");
        }).join();
        return true;
    });
    startGame();
    // The report has arrived but must not change anything yet. Purchase and validation both take
    // effect in the step below.
    EXPECT_EQ(balance(ECurrency::COIN), 0);
    EXPECT_FALSE(item("v2_regular_inapp_2")->getValidatedByServer());
    engine::testing::step();
    EXPECT_EQ(balance(ECurrency::COIN), 150'000);
    EXPECT_TRUE(item("v2_regular_inapp_2")->getValidatedByServer());
}

TEST_F(Purchases, HaveThePricesOfTheStore) {
    // Simulates the store's list of product details and runs the frame that applies it.
    const auto details = [](const std::string& text) {
        engine::java::deliver(store, "nativeOnRequestResult", 0, "", text, "");
        engine::testing::step();
    };
    const std::string good = R"({"id": "v2_regular_inapp_2", "title": "Chips", "desc": "", "currencyCode": "EUR",
                                 "price": "3,19 €"})";
    // If one entry is invalid, the whole list is ignored.
    details("[" + good + R"(, {"id": "v2_regular_inapp_3", "title": "Chips", "price": "1 €"}])");
    // An object instead of a list is ignored as well. The catalogue's price remains, and the
    // products still count as not validated.
    details("{}");
    EXPECT_EQ(item("v2_regular_inapp_2")->getPriceStr(), "$ 2.99");
    EXPECT_FALSE(item("v2_regular_inapp_2")->getValidatedByServer());
    details("[" + good + "]");
    EXPECT_EQ(item("v2_regular_inapp_2")->getPriceStr(), "3,19 €");
    // Now that the store has responded, all products of the catalogue can be bought.
    for (const auto& one : InAppItemsManagerV2::getInstance().getAllItems())
        EXPECT_TRUE(one->getValidatedByServer()) << one->getProductId() << " must also be in store_products.json";
}

TEST_F(Purchases, AreBlockedIfTheyAreForbidden) {
    std::string asked;
    engine::java::answer(store, "purchase", [&](const engine::java::Arguments& given) -> engine::java::Value {
        asked += std::get<std::string>(given.at(0)) + " ";
        return true;
    });
    int bannedHere = 0;
    const ScopedConnection banned =
        SignalManager::PurchaseBannedInLocaleButUserTriedToPurchase.connect([&] { ++bannedHere; });
    const auto pay = [](bool isKnown) { PurchaseHelper::getInstance().payForProductId("pack", isKnown); };
    // A product that isn't known never reaches the store.
    pay(false);
    EXPECT_EQ(asked, "");
    pay(true);
    EXPECT_EQ(asked, "pack ");

    // A ban of the user blocks the purchase silently, without the signal for a banned locale.
    AppConfig::Ins().purchase_banned_for_user = true;
    pay(true);
    EXPECT_EQ(bannedHere, 0);
    // The billing locale is now on the list of banned ones. The signal is sent although the ban of
    // the user is still set, and the store isn't asked again.
    GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::BANNED_LOCALES_FOR_PURCHASE, "XX");
    GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::PLAY_STORE_BILLING_LOCALE, "XX");
    pay(true);
    EXPECT_EQ(bannedHere, 1);
    EXPECT_EQ(asked, "pack ");
}
