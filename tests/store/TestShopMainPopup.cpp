/*
 * Plays through the shop as a player would: the tests open it, feed it sales, item configurations
 * and lists of owned items, tap buttons by name, and compare balances, texts and open popups.
 * StoreRig stands between the tests and the game, and rig.advance() gives animations and delayed
 * work time to happen. Two things arrive from outside at awkward moments, namely store payments
 * and server data, and much of the code checks that the player still gets what was on the screen.
 * Amounts expected in chips include the 30,000 the player starts with, unless a test sets the
 * balance.
 */
#include "Classes/store/PurchasePopupTile2.h"
#include "Classes/store/ShopItemConfig.h"
#include "Classes/store/ShopItemDataManager.h"
#include "Classes/store/ShopMainPopup.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/http/HttpClient.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "tests/store/StoreRig.h"

#include <future>

namespace {

using Tab = ShopMainPopup::EShopMainPopupTab;

// Returns the amounts of the packs in a panel.
std::string packs(const ShopMainPopup& shop, const char* panel) {
    std::string text;
    // The tiles are collected by type from anywhere below the panel. An amount is cut to
    // thousands, so a membership without chips appears as 0, and a tile without an item as
    // "friend".
    ZvUI::findNodeWithName(shop.getBgNode(), panel)->find("//.*", [&text](engine::Node* node) {
        if (const auto* tile = dynamic_cast<const PurchasePopupTile2*>(node))
            text += tile->getInAppItem() ? std::to_string(tile->getInAppItem()->getCurrency1Amount() / 1000) + " "
                                         : "friend ";
        // Returning false keeps the search going to the next node, so that the text covers all
        // tiles.
        return false;
    });
    return text;
}

// Returns the amounts of all regular packs of a currency.
std::string regularPacks(ECurrency currency) {
    // Uses the same format as packs(), so that the two strings can be compared directly and the
    // test needs no copy of the price list.
    std::string text;
    for (const InAppItemV2* item : InAppItemsManagerV2::getInstance().getAllItems(EInAppType::RAGULAR, currency))
        text += std::to_string(item->getCurrency1Amount() / 1000) + " ";
    return text;
}

// Builds a sales list with one entry that adds the given percentage to a single pack: with 20, its
// 500,000 chips become 600,000. With 0 the entry is still sent and takes the place of the earlier
// percentage.
std::string discount(int percent) {
    return R"([{"productId": "v2_store_sale_extra_value_dummy", "type": "STORE_DISCOUNT_EXTRA_VALUE", "isActive": true,
                "saleStartTime": 1, "saleEndTime": 2000000000, "genericStrLongMap1": {"v2_regular_inapp_3": )" +
           std::to_string(percent) + "}}]";
}

// One item with two banners, one item for rich players, and one that costs chips.
constexpr const char* items = R"({
    "validTillServerTimeSeconds": 1700090000,
    "tabShopItemMap": {"0": [1, 2, 99], "1": [3]},
    "shopItems": [
        {"itemID": 1, "type": 1, "rewards": [{"type": 2, "prizeID": 2005, "amount": 1}, {"type": 2, "prizeID": 2006, "amount": 1}],
         "prices": [{"type": 0, "prizeID": 2, "amount": 100}, {"type": 0, "prizeID": 2, "amount": 70}],
         "stringMap": {"btm_text1": "Two banners"}},
        {"itemID": 2, "type": 1, "rewards": [{"type": 2, "prizeID": 2007, "amount": 1}],
         "prices": [{"type": 0, "prizeID": 2, "amount": 1}], "eligibilityCriteriaMap": {"minCoins": 1000000000}},
        {"itemID": 3, "type": 1, "rewards": [{"type": 2, "prizeID": 4006, "amount": 1}],
         "prices": [{"type": 0, "prizeID": 0, "amount": 20000}], "stringMap": {"btm_text1": "A title"}}]})";

} // namespace

TEST(ShopItemDataManager, ReadsTheValidPartsOfAConfiguration) {
    StoreRig rig;
    ShopItemDataManager& manager = ShopItemDataManager::getInstance();
    EXPECT_FALSE(manager.getShopItemConfig());
    // A row holds the text, the expected end time, and the numbers of tabs and items. Unusable
    // parts fall back on their own: the tab "x" is dropped, a 7 among the items empties the whole
    // item list but leaves the tabs, and an end time given as a string becomes -1. Even text that
    // isn't JSON counts as a success with an empty configuration.
    const std::tuple<const char*, int64_t, size_t, size_t> cases[] = {
        {R"({"validTillServerTimeSeconds": 5, "tabShopItemMap": {"1": [4], "x": 3}, "shopItems": [{"itemID": 4}, {"itemID": 4, "type": 1}]})",
         5, 1, 2},
        {R"({"validTillServerTimeSeconds": 6, "tabShopItemMap": {"1": [4]}, "shopItems": [{"itemID": 4}, 7]})", 6, 1,
         0},
        {R"({"validTillServerTimeSeconds": "7", "shopItems": {}})", -1, 0, 0},
        {"no configuration", -1, 0, 0},
    };
    for (const auto& [text, end, tabs, count] : cases) {
        bool success = false;
        // Connected anew in each round and after the flag it writes to, so it's disconnected
        // before that flag goes out of scope.
        const ScopedConnection parsed = SignalManager::onParsingCDNConfigJsonFile.connect(
            [&](int type, bool ok, const std::shared_ptr<GenericFeatureConfig>&) { success = ok && type == 1; });
        StoreRig::fetchShopConfig(text);
        EXPECT_TRUE(success) << text;
        const auto config = manager.getShopItemConfig();
        ASSERT_TRUE(config) << text;
        EXPECT_EQ(config->validTillServerTimeSeconds, end) << text;
        EXPECT_EQ(config->tabShopItemMap.size(), tabs) << text;
        EXPECT_EQ(config->shopItems.size(), count) << text;
        // Both entries have the ID 4, but just the second has a type, which shows which one the
        // lookup returns.
        if (count == 2) {
            EXPECT_EQ(config->getShopItemByID(4)->type, EShopItemType::BUY_FROM_CURRENCY)
                << "the later entry must be used";
        }
    }
}

TEST(ShopMainPopup, StaysClosedOffline) {
    StoreRig rig;
    StoreRig::setOnline(false);
    // Offline, no popup is returned, and a toast tells the player about it instead.
    EXPECT_FALSE(ShopMainPopup::show());
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_FALSE(PlayerAtScreen::textsOn(rig.toastLayer()).empty());

    StoreRig::setOnline(true);
    ShopMainPopup::showAfterActivityIndicator(Tab::GEMS);
    rig.advance(0.8);
    // Stops here on failure, as the checks below look for nodes inside the popup.
    ASSERT_EQ(rig.popups(), 1);
    EXPECT_TRUE(rig.shows("panel_gems"));
    EXPECT_FALSE(rig.shows("panel_timer"));
}

TEST(ShopMainPopup, SellsPacks) {
    StoreRig rig;
    // Read before anything is sold, and reused below to show that sales of the special packs leave
    // the regular ones alone.
    const std::string chips = regularPacks(ECurrency::COIN);
    auto shop = ShopMainPopup::show();
    shop->goToTab(Tab::CHIPS);
    rig.advance(0.5);
    // The 0 is the membership, "friend" the invitation and 5000 the starter pack with its
    // 5,000,000 chips.
    EXPECT_EQ(packs(*shop, "panel_chips"), "0 friend 5000 " + chips);
    EXPECT_EQ(packs(*shop, "panel_gems"), regularPacks(ECurrency::GEMS));
    rig.sell("vip_membership");
    rig.advance(0.1);
    // The membership's tile disappears while the shop stays open.
    EXPECT_EQ(packs(*shop, "panel_chips"), "friend 5000 " + chips);
    shop->slideOut();
    rig.advance(0.5);

    // The starter pack can only be bought once, wherever it's offered.
    ShopMainPopup::checkAndShowStarterPackPopup();
    rig.advance(0.5);
    rig.tap("right_button");
    rig.advance(0.5);
    // 30,000 at the start plus twice 5,000,000, since the membership was bought above.
    EXPECT_EQ(StoreRig::balance(ECurrency::COIN), 10'030'000) << "a member gets twice the chips";
    EXPECT_FALSE(ShopMainPopup::shouldShowStarterPack());
    shop = ShopMainPopup::show();
    EXPECT_EQ(packs(*shop, "panel_chips"), "friend " + chips);
}

TEST(ShopMainPopup, PaysTheAmountsShownOnItsTiles) {
    StoreRig rig;
    StoreRig::fetchSales(discount(20));
    const auto shop = ShopMainPopup::show();
    shop->goToTab(Tab::CHIPS);
    rig.advance(0.5);
    // The discount ends while the player is looking at it.
    StoreRig::fetchSales(discount(0));
    rig.sell("v2_regular_inapp_3");
    rig.advance(0.1);
    // 30,000 + 500,000 * 1.2. The tile still promised the extra chips, so they're paid although
    // the discount has already ended.
    EXPECT_EQ(StoreRig::balance(ECurrency::COIN), 630'000);
    // Once the shop is closed there's no promise left on the screen, so the same purchase now adds
    // the plain 500,000.
    shop->slideOut();
    rig.advance(0.5);
    rig.sell("v2_regular_inapp_3");
    rig.advance(0.1);
    EXPECT_EQ(StoreRig::balance(ECurrency::COIN), 1'130'000);

    // "Pay later": the payment arrives after both the discount and the shop have closed.
    engine::java::answer("PurchaseNativeHelperInJava", "purchase",
                         [](const engine::java::Arguments&) -> engine::java::Value { return true; });
    StoreRig::fetchSales(discount(20));
    // The amount must be remembered at this moment, as the discount is gone again on the next
    // line. The late payment adds 600,000 to 1,130,000.
    PurchaseHelper::getInstance().payForProductId("v2_regular_inapp_3", true);
    StoreRig::fetchSales(discount(0));
    rig.sell("v2_regular_inapp_3");
    rig.advance(0.1);
    EXPECT_EQ(StoreRig::balance(ECurrency::COIN), 1'730'000);
}

// The server's list can arrive while the shop is open, and change a pack.
TEST(ShopMainPopup, ShowsTheNewAmountOfAPack) {
    StoreRig rig;
    const auto shop = ShopMainPopup::show();
    shop->goToTab(Tab::CHIPS);
    rig.advance(0.5);
    StoreRig::fetchSales(R"([{"productId": "v2_regular_inapp_3", "type": "RAGULAR", "currency1Amount": 400000}])");
    // Read without advancing the clock, so the tile must have changed by the time the list has
    // been processed.
    const auto texts = StoreRig::textsOn(rig.node("panel_chips"));
    EXPECT_EQ(std::ranges::count(texts, "500K"), 0);
    EXPECT_GT(std::ranges::count(texts, "400K"), 0);
    rig.sell("v2_regular_inapp_3");
    rig.advance(0.1);
    // 30,000 + 400,000: the payment follows the new amount on the tile.
    EXPECT_EQ(StoreRig::balance(ECurrency::COIN), 430'000);
}

// Each step is a tap on "Buy", with the discount at that moment, or a response of the store.
TEST(ShopMainPopup, KeepsThePromiseOfAnOrderThatIsPaidLater) {
    StoreRig rig;
    engine::java::answer("PurchaseNativeHelperInJava", "purchase",
                         [](const engine::java::Arguments&) -> engine::java::Value { return true; });
    // The first three values are passed to the game as the store's result codes, so they have to
    // stay 0, 1 and 2. Everything from AT_0_PERCENT on is a tap, and the loop relies on that
    // order.
    enum EStep : int32_t { BOUGHT, CANCELLED, FAILED, AT_0_PERCENT, AT_50_PERCENT };
    // The pack has 500,000 chips, or 750,000 with the discount. In the first row the cancellation
    // belongs to the later tap at 0 percent, so the order made at 50 percent is the one that's
    // paid. In the last row the promise is used up by the first purchase, and the second adds the
    // plain amount: 750,000 + 500,000.
    const std::pair<std::vector<EStep>, int64_t> cases[] = {
        {{AT_50_PERCENT, AT_0_PERCENT, CANCELLED, BOUGHT}, 750'000},
        {{AT_0_PERCENT, AT_50_PERCENT, FAILED, BOUGHT}, 500'000},
        // The player taps "Buy" twice for the second payment, and the store refuses one of the taps.
        {{AT_50_PERCENT, AT_0_PERCENT, AT_0_PERCENT, FAILED, CANCELLED, BOUGHT}, 750'000},
        {{AT_0_PERCENT, AT_50_PERCENT, AT_50_PERCENT, FAILED, BOUGHT}, 750'000},
        // The payment went through, although the store reported an error.
        {{AT_50_PERCENT, FAILED, BOUGHT}, 750'000},
        {{AT_0_PERCENT, CANCELLED, AT_50_PERCENT, FAILED, BOUGHT}, 750'000},
        // The store refuses the second tap only after the purchase. The last purchase comes from another phone.
        {{AT_50_PERCENT, AT_50_PERCENT, BOUGHT, FAILED, BOUGHT}, 1'250'000},
    };
    int orders = 0;
    for (const auto& [steps, chips] : cases) {
        SCOPED_TRACE(testing::PrintToString(steps));
        // The rows share one rig, so the balance starts from zero each time to let a row's sum
        // stand alone.
        StoreRig::setBalance(ECurrency::COIN, 0);
        for (const EStep step : steps) {
            if (step >= AT_0_PERCENT) {
                // The discount exists only around the tap and is set back to 0 right after it. A
                // payment of 750,000 can therefore only come from what was remembered with the
                // order.
                StoreRig::fetchSales(discount(step == AT_50_PERCENT ? 50 : 0));
                PurchaseHelper::getInstance().payForProductId("v2_regular_inapp_3", true);
                StoreRig::fetchSales(discount(0));
            } else {
                // The counter runs on across all rows and gives each response its own order
                // number, so that no purchase can pass for a repetition of an earlier one.
                engine::java::deliver("PurchaseNativeHelperInJava", "nativeOnPayResult2", int32_t{step},
                                      "v2_regular_inapp_3", "", "", "late " + std::to_string(++orders), "");
                rig.advance(0.1);
            }
        }
        EXPECT_EQ(StoreRig::balance(ECurrency::COIN), chips);
    }
}

TEST(ShopMainPopup, SellsNoPacksInBannedCountries) {
    StoreRig rig;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // Both settings name the same country, and they're set before the shop is opened.
    preferences.setStringForKey(GameUserPreferencesKeys::BANNED_LOCALES_FOR_PURCHASE, "XX");
    preferences.setStringForKey(GameUserPreferencesKeys::PLAY_STORE_BILLING_LOCALE, "XX");
    ShopMainPopup::show()->goToTab(Tab::CHIPS);
    rig.advance(0.5);
    EXPECT_TRUE(rig.shows("no_purchase"));
    EXPECT_FALSE(rig.shows("buy_button_red"));
}

TEST(ShopMainPopup, SellsItems) {
    StoreRig rig;
    const auto shop = ShopMainPopup::show();
    rig.advance(0.5);
    EXPECT_FALSE(rig.shows("tile_button"));
    EXPECT_EQ(rig.text("spinner_text"), "Couldn't Connect To Server...");

    // The first tab also lists an ID without an item and an item for players with a billion chips,
    // so the banners are what the checks below find.
    StoreRig::fetchShopConfig(items);
    rig.advance(0.1);
    EXPECT_TRUE(rig.shows("panel_timer"));
    EXPECT_EQ(rig.text("btm_text1"), "Two banners");
    // The sum of the two prices, 100 + 70.
    EXPECT_EQ(rig.text("cost_amount_text"), "170");

    // The player has too few gems.
    StoreRig::setBalance(ECurrency::GEMS, 169);
    // The first tap opens the preview, and the second, on the preview's own button, tries to buy.
    // With 169 gems the player is one short.
    rig.tap("tile_button");
    rig.advance(0.5);
    rig.tap("tile_button");
    rig.advance(0.5);
    EXPECT_EQ(StoreRig::balance(ECurrency::GEMS), 169);
    EXPECT_EQ(StoreRig::owned(2005), 0);
    EXPECT_EQ(rig.text("title_label"), "Not enough Gems!");
    rig.tap("left_button");
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 1);
    // The button of the message leads back to the open shop, now on the tab where gems are sold.
    EXPECT_EQ(shop->getCurrentTab(), Tab::GEMS);

    // The player already owns one of the two banners and only pays for the other.
    UserCollectableManagerV2::getInstance().addMyUserCollectable(2006, true, false);
    shop->goToTab(Tab::FEATURED);
    rig.advance(0.1);
    // Prices and rewards are matched by position, so owning the second banner removes the 70 and
    // leaves the 100.
    EXPECT_EQ(rig.text("cost_amount_text"), "100");
    rig.tap("tile_button");
    rig.advance(0.5);
    // Another quick tap hits the popup while it's closing.
    rig.tap("tile_button");
    // The button may be gone after the purchase, so it's only tapped if it's still visible.
    if (rig.shows("tile_button"))
        rig.tap("tile_button");
    rig.advance(0.5);
    // 169 - 100: the extra taps must not be charged a second time.
    EXPECT_EQ(StoreRig::balance(ECurrency::GEMS), 69);
    EXPECT_EQ(StoreRig::owned(2005), 1);
    rig.tap("close_button");
    rig.advance(0.5);
    EXPECT_TRUE(rig.shows("owned_panel"));
    EXPECT_FALSE(rig.shows("buy_button_pannel"));
    rig.tap("tile_button");
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 1) << "the player already owns it";
}

TEST(ShopMainPopup, KeepsItsItemsAfterThePlayerHasSpentChips) {
    StoreRig rig;
    // Enough for the first item, which both costs and requires 20,000 chips. Buying it leaves
    // 5,000, below its own requirement, and its tile must stay nevertheless.
    StoreRig::setBalance(ECurrency::COIN, 25'000);
    const auto shop = ShopMainPopup::show();
    StoreRig::fetchShopConfig(R"({"tabShopItemMap": {"0": [1, 2]}, "shopItems": [
        {"itemID": 1, "type": 1, "rewards": [{"type": 2, "prizeID": 2005, "amount": 1}],
         "prices": [{"type": 0, "prizeID": 0, "amount": 20000}], "eligibilityCriteriaMap": {"minCoins": 20000}},
        {"itemID": 2, "type": 1, "rewards": [{"type": 2, "prizeID": 2006, "amount": 1}],
         "prices": [{"type": 0, "prizeID": 0, "amount": 4000}]}]})");
    rig.advance(0.5);
    rig.tap("tile_button");
    rig.advance(0.5);
    rig.tap("tile_button");
    rig.advance(0.5);
    rig.tap("close_button");
    rig.advance(0.5);
    // The player owns the first item now. The second still has the same price.
    EXPECT_EQ(StoreRig::owned(2005), 1);
    std::string prices;
    engine::Node* panel = ZvUI::findNodeWithName(shop->getBgNode(), "panel_featured");
    for (engine::Node* price : ZvUI::findAllNodesWithName(panel, "panel_cost_without_cut"))
        prices += ZvUI::find<engine::Text>(price, "cost_amount_text")->string() + " ";
    // The owned tile keeps its place and price in front of the second one.
    EXPECT_EQ(prices, "20,000 4,000 ");
}

TEST(ShopMainPopup, TilesDoNotMoveDuringATouch) {
    StoreRig rig;
    const auto shop = ShopMainPopup::show();
    StoreRig::fetchShopConfig(items);
    rig.advance(0.5);
    // Presses the middle of a button, lets the news arrive, and checks half a second later that
    // the button is still under the finger. The finger is then lifted at the same point, which
    // completes the tap, so whatever the button does happens as well.
    const auto whileHeld = [&rig](const char* name, const std::function<void()>& news) {
        // The pointer is used again after the news, so the button itself must survive it and not
        // be replaced by a new one.
        const engine::Node* button = rig.node(name);
        const engine::Vec2 middle = button->toWorld({button->size().width / 2, button->size().height / 2});
        engine::testing::press(0, middle);
        news();
        rig.advance(0.5);
        const engine::Vec2 after = button->toWorld({button->size().width / 2, button->size().height / 2});
        EXPECT_EQ(after, middle);
        engine::testing::lift(0, middle);
        rig.advance(0.5);
    };
    // New items arrive, and immediately afterwards the list of owned ones.
    whileHeld("tile_button", [&rig] {
        StoreRig::fetchShopConfig(R"({"tabShopItemMap": {"0": [4]}, "shopItems": [
            {"itemID": 4, "type": 1, "rewards": [{"type": 2, "prizeID": 2007, "amount": 1}],
             "prices": [{"type": 0, "prizeID": 2, "amount": 5}], "stringMap": {"btm_text1": "One banner"}}]})");
        rig.advance(0.1);
        StoreRig::learnOwned("[]");
        // Neither the new item nor the list of owned ones may rebuild the tile while it's held.
        EXPECT_EQ(rig.text("btm_text1"), "Two banners");
        EXPECT_EQ(rig.text("cost_amount_text"), "170");
    });
    EXPECT_EQ(rig.text("cost_amount_text"), "170") << "the open preview must keep its price";
    // With the touch over and the preview closed, the items that arrived in the meantime must show
    // up.
    rig.tap("close_button");
    rig.advance(0.5);
    EXPECT_EQ(rig.text("btm_text1"), "One banner");
    EXPECT_EQ(rig.text("cost_amount_text"), "5");

    // Without the starter pack, new packs slide in.
    rig.sell("v2_starter_pack_shop_1");
    shop->goToTab(Tab::CHIPS);
    rig.advance(2.5);
    // Scrolled a little, so that the view isn't at its start when a tile is about to vanish.
    ZvUI::find<engine::ScrollView>(ZvUI::findNodeWithName(shop, "panel_chips"), "scroll_view")->scrollTo(20);
    rig.advance(0.1);
    // Selling the membership removes its tile, as seen in SellsPacks, which would move the other
    // tiles under the finger.
    whileHeld("buy_button_red", [&rig] { rig.sell("vip_membership"); });
}

TEST(ShopMainPopup, PreviewWorksAfterTheShopIsClosed) {
    StoreRig rig;
    {
        const auto shop = ShopMainPopup::show();
        StoreRig::fetchShopConfig(items);
        rig.advance(0.5);
        rig.tap("tile_button");
        rig.advance(0.5);
        // The preview stays open while the shop closes, and the block then ends to drop the test's
        // own reference to the shop.
        shop->close(false);
    }
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 1);
    rig.tap("tile_button");
    rig.advance(0.5);
    // There's no shop left to switch to the gems, so the button has to open one.
    rig.tap("left_button");
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 1);
    EXPECT_TRUE(rig.shows("panel_gems"));
}

TEST(ShopMainPopup, SellsNothingUntilOwnedItemsAreKnown) {
    StoreRig rig;
    // The server takes a while to refuse.
    std::promise<void> refusal;
    // The answer waits for the promise, while the test goes on and looks at the shop in between.
    // The future is shared because more than one request may have to wait for the same signal.
    engine::http().setAnswer([refused = refusal.get_future().share()](const engine::RefPtr<engine::HttpRequest>& call) {
        refused.wait();
        return engine::make<engine::HttpResponse>(call, 500);
    });
    UserCollectableManagerV2::getInstance().makeDSForUserCollectables(StoreRig::me);
    const auto shop = ShopMainPopup::show();
    StoreRig::fetchShopConfig(items);
    rig.advance(0.5);
    // The items are already known here, but their prices depend on what the player owns, so no
    // button may appear yet.
    EXPECT_EQ(rig.text("spinner_text"), "Fetching Data From Server...");
    EXPECT_FALSE(rig.shows("tile_button"));
    // Releases the waiting requests, which now fail with status 500. Without it, the wait for an
    // idle helper below couldn't end.
    refusal.set_value();
    EXPECT_TRUE(engine::testing::stepUntil([] { return GameHttpHelper::inst().isIdle(); }));
    rig.advance(0.1);
    EXPECT_EQ(rig.text("spinner_text"), "Couldn't Connect To Server...");

    StoreRig::learnOwned(R"([{"userCollectableId":1,"userId":11,"collectableId":2006,"count":1}])");
    rig.advance(0.5);
    EXPECT_EQ(rig.text("cost_amount_text"), "100") << "the player must pay only for the other one";
    // If a refresh fails, the list of owned items is kept.
    UserCollectableManagerV2::getInstance().OnUserCollectablesFromServer({}, false, StoreRig::me);
    // Rebuilds the tiles from the data at hand. Had the failed refresh cleared the owned items,
    // the price couldn't remain at 100.
    shop->updateCollectableScrolls(true);
    rig.advance(0.5);
    EXPECT_EQ(rig.text("cost_amount_text"), "100");
}

TEST(ShopMainPopup, RequestsNewItemsUntilTheyArrive) {
    StoreRig rig;
    rig.fetchShopConfig(R"({"validTillServerTimeSeconds": 1699999999, "tabShopItemMap": {}, "shopItems": []})");
    int failures = 0;
    const ScopedConnection asked = SignalManager::onRestServerDataChange.connect([&](const RestAPIDataState& state) {
        // Adds 1 for a failed request of the shop's items and 0 for other changes.
        failures += state.dataType == RestAPIDataState::CDN_CONFIG && state.subType == 0 && state.hasError;
    });
    // The first request is made when the shop opens, the second since the items have expired, and then one each time
    // that the player changes the tab.
    const auto shop = ShopMainPopup::show();
    for (const int times : {1, 2, 3, 4}) {
        EXPECT_TRUE(engine::testing::stepUntil([&] { return failures >= times; }, 5)) << times;
        // Odd rounds go to one tab and even rounds to the other, so that consecutive rounds
        // differ. The change in round 2 causes the request that round 3 waits for.
        shop->goToTab(times % 2 ? Tab::FEATURED : Tab::ITEM_SHOP);
    }
    // The last round changes the tab once more, so a request may still be under way when the test
    // ends.
    engine::http().stop();
}
