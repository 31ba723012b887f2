/*
 * Checks the catalogue of products on the device, the changes that a list from the server makes to
 * it, and the store discount that such a list can start. A test calls install() first, which
 * resets the engine, sets the edition and the clock and fills the catalogue. It then passes JSON
 * to fromServer(), which changes the same shared catalogue. Item pointers taken before an update
 * therefore show the new values afterwards, and updates within a test build on each other.
 */
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/LocalInAppItemDefinitions.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "app_core/settings/AppConfig.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

namespace {

// In seconds, like the start and end of a sale. The setting for the server's clock takes
// milliseconds, so install() multiplies it by 1000.
constexpr int64_t now = 1'700'000'000;

InAppItemsManagerV2& catalogue() {
    return InAppItemsManagerV2::getInstance();
}

// A failed ASSERT leaves only this helper, so the calling test goes on with an unchanged
// catalogue.
void fromServer(const std::string& text) {
    rapidjson::Document document;
    document.Parse(text.c_str());
    ASSERT_FALSE(document.HasParseError()) << text;
    catalogue().onItemListFromServer(document);
}

// Loads the catalogue of the edition, at a known time.
void install(int edition = 6) {
    engine::testing::startTest();
    // Must be set before the items are initialised, because the amounts depend on the edition: the
    // tests expect other packs for 9 than for 6.
    AppConfig::Ins().app_id = edition;
    AppConfig::Ins().setValueForKey("server_unix_timestamp", std::to_string(now * 1000));
    LocalInAppItemDefinitions::getInstance().initializeInAppItems();
}

// Builds a server list with one discount. `start` and `end` are seconds relative to `now`, so -10
// and 10 give a sale that began ten seconds ago and ends in ten. `percentages` is pasted in as it
// is and must be a JSON object.
std::string discount(int64_t start, int64_t end, const std::string& percentages) {
    return R"([{"productId": "v2_store_sale_extra_value_dummy", "type": "STORE_DISCOUNT_EXTRA_VALUE", "isActive": true,
                "saleStartTime": )" +
           std::to_string(now + start) + R"(, "saleEndTime": )" + std::to_string(now + end) +
           R"(, "genericStrLongMap1": )" + percentages + "}]";
}

// Expects each visible pack to bring more than the visible one before it, separately for gems and
// chips. Hidden packs don't count. The last check fails if a currency has no visible pack at all,
// which the loop alone would not notice.
void expectGrowingPacks() {
    for (const ECurrency currency : {ECurrency::GEMS, ECurrency::COIN}) {
        int64_t last = 0;
        for (const InAppItemV2* item : catalogue().getAllItems(EInAppType::RAGULAR, currency)) {
            if (!item->getShouldShowInPacks())
                continue;
            EXPECT_GT(item->getCurrency1Amount(), last) << item->getProductId();
            last = item->getCurrency1Amount();
        }
        EXPECT_GT(last, 0);
    }
}

} // namespace

TEST(Catalogue, ListsThePacksInOrder) {
    install();
    EXPECT_EQ(catalogue().getAllItems().front()->getProductId(), "vip_membership");
    expectGrowingPacks();
    const InAppItemV2* sale = catalogue().getItemWithId("v2_sale_starter_pack");
    EXPECT_EQ(sale->getOriginalPriceString1(), "$ 4.99");
    EXPECT_FALSE(sale->getIsActive());
    EXPECT_TRUE(dynamic_cast<const SaleInAppItemV2*>(sale));
    EXPECT_EQ(catalogue().getItemWithId("v2_battle_pass_2")->getIntegerFromMap("battlePassLevel", 0), 2);
}

TEST(Catalogue, TeenPattiEditionHasItsOwnAmounts) {
    install(9);
    expectGrowingPacks();
    EXPECT_EQ(catalogue().getItemWithId("v2_regular_inapp_2")->getCurrency1Amount(), 7'500'000);
    EXPECT_FALSE(catalogue().getItemWithId("v2_regular_inapp_11")->getShouldShowInPacks());
    EXPECT_EQ(catalogue().getItemWithId("v2_piggy_pack_4")->getCurrency1Amount(), 120'000'000);
}

TEST(Catalogue, UpdatesOnlyKnownItemsFromTheServer) {
    install();
    const InAppItemV2* pack = catalogue().getItemWithId("v2_regular_inapp_3");
    const size_t count = catalogue().getAllItems().size();
    // Neither entry may have an effect: the first has a known id but no type, and the second has a
    // type but an unknown id.
    fromServer(R"([{"productId": "v2_regular_inapp_3", "currency1Amount": 1},
                   {"productId": "v2_regular_inapp_99", "type": "RAGULAR"}])");
    EXPECT_FALSE(pack->getValidatedByServer());
    EXPECT_EQ(pack->getCurrency1Amount(), 500'000);
    EXPECT_EQ(catalogue().getAllItems().size(), count);

    // Items before the mistake are accepted.
    EXPECT_THROW(
        fromServer(R"([{"productId": "v2_regular_inapp_3", "type": "RAGULAR", "currency1Amount": 600000}, 5])"),
        std::logic_error);
    // The entry before the 5 was applied although the call threw, so a list isn't taken as a
    // whole. `pack` is still the same object.
    EXPECT_TRUE(pack->getValidatedByServer());
    EXPECT_EQ(pack->getCurrency1Amount(), 600'000);
}

TEST(Catalogue, OffersTheSmallestPackThatIsEnough) {
    install();
    const std::set<std::string> known{"v2_1_regular_inapp_1", "v2_1_regular_inapp_2", "v2_regular_inapp_2",
                                      "v2_regular_inapp_3"};
    // Limits the choice to two gem packs and two chip packs, so that the expected amounts don't
    // depend on the rest of the catalogue.
    for (const auto& item : catalogue().getAllItems())
        item->setDoSupportAdaptivePurchase(known.contains(item->getProductId()));
    using enum GenericPrize::EType;
    // Returns the amount of the chosen pack without any discount, or 0 if none is offered.
    const auto offer = [](GenericPrize::EType type, int32_t id, int64_t amount) {
        const InAppItemV2* item =
            catalogue().getBestAvailableInAppItemForAdaptivePurchase(std::make_shared<GenericPrize>(type, id, amount));
        return item ? item->getCurrency1Amount() : 0;
    };
    // A pack must bring more than what is missing. With 149,999 chips missing, the pack of 150,000
    // is enough, but with exactly 150,000 missing, the next one of 500,000 is offered.
    const std::tuple<GenericPrize::EType, int32_t, int64_t, int64_t> cases[] = {
        {CURRENCY, 0, 149'999, 150'000},
        {CURRENCY, 0, 150'000, 500'000},
        {CURRENCY, 2, 60, 110},
        {CURRENCY, 2, 1300, 0},
        {CURRENCY, 0, 2'000'000'000, 0},
        {COLLECTABLE_V2, 0, 1, 0},
        {CURRENCY, 1, 1, 0},
        {CURRENCY, 0, 300'000, 500'000},
    };
    for (const auto& [type, id, missing, offered] : cases)
        EXPECT_EQ(offer(type, id, missing), offered) << missing;

    // With the discount, the small pack brings 300,000 chips. It's offered only if fewer than that are missing.
    fromServer(discount(-10, 10, R"({"v2_regular_inapp_2": 100})"));
    // 150,000 plus 100 % is 300,000, which isn't more than 300,000. In the next line it is one
    // more than needed, and the result is the pack's plain 150,000.
    EXPECT_EQ(offer(CURRENCY, 0, 300'000), 500'000);
    EXPECT_EQ(offer(CURRENCY, 0, 299'999), 150'000);
}

TEST(StoreDiscount, AddsItsPercentagesWhileItRuns) {
    install();
    const StoreDiscountSaleManager& discounts = StoreDiscountSaleManager::getInstance();
    const InAppItemV2* pack = catalogue().getItemWithId("v2_regular_inapp_2");
    // The order of the cases matters, because percentages that a list doesn't mention are kept.
    // The fourth case names none and still gets the 35 % of the first: 150,000 + 52,500 = 202,500.
    // A sale that starts or ends exactly now isn't running, nor is one whose only percentage is
    // zero or negative.
    const std::tuple<int64_t, int64_t, const char*, bool, int64_t> cases[] = {
        {-10, 10, R"({"v2_regular_inapp_2": 35})", true, 202'500},
        {0, 10, "{}", false, 150'000},
        {-10, 0, "{}", false, 150'000},
        {-10, 10, "{}", true, 202'500},
        {-10, 10, R"({"v2_regular_inapp_2": 0})", false, 150'000},
        {-10, 10, R"({"v2_regular_inapp_2": -5})", false, 150'000},
    };
    for (const auto& [start, end, percentages, isRunning, amount] : cases) {
        fromServer(discount(start, end, percentages));
        EXPECT_EQ(discounts.isStoreDiscountRunning(), isRunning) << start << " " << end << percentages;
        EXPECT_EQ(discounts.getFinalAmountAfterDiscount(pack, true), amount) << start << " " << end << percentages;
    }
}

TEST(StoreDiscount, IsKeptWhileTheShopIsOpen) {
    install();
    const StoreDiscountSaleManager& discounts = StoreDiscountSaleManager::getInstance();
    const auto percent = [&](const char* id) { return discounts.getPercentExtraChipsForProductId(id, true); };
    fromServer(discount(-10, 10, R"({"v2_regular_inapp_2": 20})"));
    auto oldShop = std::make_unique<StoreDiscountSaleManager::Snapshot>();
    fromServer(discount(-10, 10, R"({"v2_regular_inapp_2": 50, "v2_regular_inapp_3": 30})"));
    // The snapshot holds the 20 % that applied when it was made. The other product had no
    // percentage then, so its new one applies at once.
    EXPECT_EQ(percent("v2_regular_inapp_2"), 20);
    EXPECT_EQ(percent("v2_regular_inapp_3"), 30);

    // A new shop opens while the old one is closing.
    auto newShop = std::make_unique<StoreDiscountSaleManager::Snapshot>();
    // Closing the old shop must not end the protection, since the new one still relies on it. Only
    // when the last snapshot is gone does the 50 % apply.
    oldShop.reset();
    EXPECT_EQ(percent("v2_regular_inapp_2"), 20);
    newShop.reset();
    EXPECT_EQ(percent("v2_regular_inapp_2"), 50);
}
