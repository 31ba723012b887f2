/*
 * Builds the catalogue from a table and later adjusts its extra rewards to the battle pass.
 * initializeInAppItems walks the rows, leaves out those that aren't sold here, and turns the
 * others into plain items or sales, which InAppItemsManagerV2 then owns. The first call of
 * getInstance connects to the signal for parsed configurations. From then on, each valid battle
 * pass configuration recomputes the points and XP of the items that are in the catalogue at that
 * moment.
 */
#include "Classes/store/LocalInAppItemDefinitions.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseBonus.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "app_core/content/ECDNConfigType.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"

namespace {

using enum EInAppType;
using ECurrency::BATTLE_PASS_POINTS;
using ECurrency::COIN;
using ECurrency::GEMS;
using ECurrency::XP;

// Used twice: when a regular pack is created, and again when the battle pass turns out to give no
// points for it.
constexpr int64_t xpWithRegularPack = 100;
// The second currency of the starter pack. Unlike the chips, it is the same in each edition.
constexpr int64_t starterPackGems = 10;
// Seconds that a sale lasts, once it has started for a player.
constexpr int64_t saleDuration = 7200;

// Most rows fill these fields by position, so a new field belongs at the end, with a default.
// Anywhere else, it would shift the values of the existing rows.
struct Row {
    // Must be unique in the table, because a search by id returns only the first match.
    const char* productId;
    const char* price;
    EInAppType type;
    ECurrency currency = COIN;
    int64_t amount = 0;
    // The amount in the Teen Patti edition, or 0 if it's the same.
    int64_t teenPattiAmount = 0;
    // False only hides the item from the packs of that edition. It still joins the catalogue and
    // can be found by its id. Sales ignore this field and teenPattiAmount.
    bool isInTeenPattiPacks = true;
    // For sales: the packs whose prices are shown for comparison.
    const char* saleAgainst1 = "";
    const char* saleAgainst2 = "";
    // 0 means that the row isn't a battle pass. Only a value above 0 is stored in the item.
    int64_t battlePassLevel = 0;
};

// These values apply until the store and the server send theirs. The order is that of the lists on the screen. Of sales
// that run at the same time, the first one is shown.
constexpr Row rows[] = {
    {"vip_membership", "$ 9.99", VIP_MEMBERSHIP},
    {"v2_starter_pack_shop_1", "$ 2.99", STARTER_PACK_SHOP, COIN, 5'000'000, 1'900'000'000, false},
    {"v2_1_regular_inapp_1", "$ 4.99", RAGULAR, GEMS, 50},
    {"v2_1_regular_inapp_2", "$ 9.99", RAGULAR, GEMS, 110},
    {"v2_1_regular_inapp_3", "$ 19.99", RAGULAR, GEMS, 250, 0, false},
    {"v2_1_regular_inapp_4", "$ 49.99", RAGULAR, GEMS, 650, 0, false},
    {"v2_1_regular_inapp_5", "$ 99.99", RAGULAR, GEMS, 1'300, 0, false},
    {"v2_regular_inapp_2", "$ 2.99", RAGULAR, COIN, 150'000, 7'500'000},
    {"v2_regular_inapp_3", "$ 4.99", RAGULAR, COIN, 500'000, 15'000'000},
    {"v2_regular_inapp_5", "$ 9.99", RAGULAR, COIN, 2'000'000, 45'000'000},
    {"v2_regular_inapp_6", "$ 19.99", RAGULAR, COIN, 10'000'000, 120'000'000},
    {"v2_regular_inapp_8", "$ 34.99", RAGULAR, COIN, 20'000'000, 250'000'000},
    {"v2_regular_inapp_9", "$ 49.99", RAGULAR, COIN, 100'000'000, 450'000'000},
    {"v2_regular_inapp_10", "$ 69.99", RAGULAR, COIN, 300'000'000, 900'000'000},
    {"v2_regular_inapp_11", "$ 99.99", RAGULAR, COIN, 600'000'000, 1'900'000'000, false},
    {"v2_regular_inapp_12", "$ 199.99", RAGULAR, COIN, 1'500'000'000, 1'900'000'000, false},
    {.productId = "v2_sale_starter_pack",
     .price = "$ 4.99",
     .type = BANKRUPTCY_SALE,
     .amount = 500'000,
     .saleAgainst1 = "v2_regular_inapp_3",
     .saleAgainst2 = "v2_regular_inapp_4"},
    {"v2_sale_king", "$ 69.99", ONCE_BETWEEN_TIME, COIN, 600'000'000},
    {"v2_sale_happy_hr_1", "$ 4.99", ONCE_BETWEEN_TIME, COIN, 1'000'000},
    {"v2_sale_happy_hr_2", "$ 9.99", ONCE_BETWEEN_TIME, COIN, 4'000'000},
    {"v2_sale_weekendsale", "$ 9.99", ONCE_BETWEEN_TIME, COIN, 20'000'000, 0, true, "v2_regular_inapp_8"},
    {"v2_sale_weekendsale_2", "$ 9.99", ONCE_BETWEEN_TIME, COIN, 20'000'000, 0, true, "v2_regular_inapp_8"},
    {"v2_sale_weekendsale_3", "$ 9.99", ONCE_BETWEEN_TIME, COIN, 20'000'000, 0, true, "v2_regular_inapp_8"},
    {"v2_sale_weekendsale_4", "$ 9.99", ONCE_BETWEEN_TIME, COIN, 20'000'000, 0, true, "v2_regular_inapp_8"},
    {"v2_sale_weekendsale_5", "$ 9.99", ONCE_BETWEEN_TIME, COIN, 20'000'000, 0, true, "v2_regular_inapp_8"},
    {"v2_sale_bankruptsale_1", "$ 4.99", ONCE_BETWEEN_TIME, COIN, 2'000'000, 0, true, "v2_regular_inapp_5"},
    {"v2_sale_bankruptsale_2", "$ 9.99", ONCE_BETWEEN_TIME, COIN, 10'000'000, 0, true, "v2_regular_inapp_6"},
    {"v2_sale_burgersale", "$ 0.99", ONCE_BETWEEN_TIME, COIN, 150'000},
    {"v2_sale_gem_sale_01", "$ 4.99", ONCE_BETWEEN_TIME, GEMS, 15, 0, true, "v2_regular_inapp_4"},
    {"v2_sale_gem_sale_02", "$ 9.99", ONCE_BETWEEN_TIME, GEMS, 30, 0, true, "v2_regular_inapp_7"},
    {"v2_sagamap_time_extension_pack_1", "$ 19.99", SAGAMAP_TIME_EXTENSION_PACK},
    {"v2_store_sale_extra_value_dummy", "$ 19.99", PLACEHOLDER_SALE},
    {"v2_piggy_pack_1", "$ 2.99", PIGGY_BANK, COIN, 150'000, 7'500'000},
    {"v2_piggy_pack_2", "$ 4.99", PIGGY_BANK, COIN, 500'000, 15'000'000},
    {"v2_piggy_pack_3", "$ 7.99", PIGGY_BANK, COIN, 1'600'000, 45'000'000},
    {"v2_piggy_pack_4", "$ 9.99", PIGGY_BANK, COIN, 2'000'000, 120'000'000},
    {"v2_piggy_pack_5", "$ 19.99", PIGGY_BANK, COIN, 10'000'000, 250'000'000},
    {.productId = "v2_battle_pass_1", .price = "$ 19.99", .type = BATTLE_PASS, .battlePassLevel = 1},
    {.productId = "v2_battle_pass_2", .price = "$ 19.99", .type = BATTLE_PASS, .battlePassLevel = 2},
    {"v2_meta_game_system_keys_1", "$ 7.99", META_GAME_KEY_PURCHASE},
    {"v2_meta_game_system_keys_2", "$ 9.99", META_GAME_KEY_PURCHASE},
    {"v2_meta_game_system_keys_3", "$ 19.99", META_GAME_KEY_PURCHASE},
    {"v2_meta_game_poker_blitz_extra_time", "$ 19.99", POKER_BLITZ_EXTRA_TIME_PURCHASE},
    {"v2_wheel_upgrade_1", "$ 4.99", SPIN_WHEEL_UPGRADE},
    {"v2_dummy_pack_for_sale_1", "$ 19.99", PLACEHOLDER_SALE},
    {"v2_dummy_pack_for_sale_2", "$ 19.99", PLACEHOLDER_SALE},
    {"v2_dummy_pack_for_sale_3", "$ 19.99", PLACEHOLDER_SALE},
    {"v2_dummy_pack_for_sale_4", "$ 19.99", PLACEHOLDER_SALE},
};

bool isSoldHere(const Row& row) {
    // The setting is read while the catalogue is being filled. Switching it on later doesn't add
    // the battle passes.
    if (row.type == BATTLE_PASS)
        return AppConfig::Ins().battlepass_feature_enabled;
    // Comparing with a string_view compares the characters. Two plain char pointers would be
    // compared by address.
    return row.productId != std::string_view("v2_regular_inapp_12") || AppConfig::Ins().getOSType() != 0;
}

std::unique_ptr<InAppItemV2> makeSale(const Row& row) {
    // Sales are created as inactive, whereas makeItem creates active items. The isActive member in
    // the server's list can change that.
    auto sale = std::make_unique<SaleInAppItemV2>(row.productId, row.price, row.amount, false, row.type, row.currency);
    // The server provides all other data of this sale.
    if (row.type == PLACEHOLDER_SALE)
        return sale;
    // An empty id is fine here: the comparison price is then empty too.
    sale->setSaleAgainstProductId1(row.saleAgainst1);
    sale->setSaleAgainstProductId2(row.saleAgainst2);
    // 7200 seconds are two hours. A validityDuration from the server replaces this.
    sale->setValidityDuration(saleDuration);
    // Items show up in the packs by default, so this has to be switched off for each sale but this
    // one.
    sale->setShouldShowInPacks(row.productId == std::string_view("v2_sale_bankruptsale_1"));
    return sale;
}

std::unique_ptr<InAppItemV2> makeItem(const Row& row) {
    const bool isTeenPatti = isTeenPattiEdition();
    // For v2_regular_inapp_2, this gives 7'500'000 chips in the Teen Patti edition and 150'000
    // elsewhere. The gem packs have 0 as their Teen Patti amount, so v2_1_regular_inapp_1 gives 50
    // gems in both.
    const int64_t amount = isTeenPatti && row.teenPattiAmount > 0 ? row.teenPattiAmount : row.amount;
    auto item = std::make_unique<InAppItemV2>(row.productId, row.price, amount, true, row.type, row.currency);
    // getBestAvailableInAppItemForAdaptivePurchase searches only regular packs and skips those
    // without this flag.
    item->setDoSupportAdaptivePurchase(row.type == RAGULAR);
    // Outside the Teen Patti edition, this is true for each row. Within it, v2_regular_inapp_11 is
    // hidden, for example, because its row says false.
    item->setShouldShowInPacks(row.isInTeenPattiPacks || !isTeenPatti);
    if (row.type == STARTER_PACK_SHOP) {
        // With a second currency set, a search for items that bring only chips no longer returns
        // this pack.
        item->setCurrency2(GEMS);
        item->setCurrency2Amount(starterPackGems);
    }
    if (row.battlePassLevel > 0)
        item->setKeyValueInGenericStrLongMap1("battlePassLevel", row.battlePassLevel);
    // This holds until a battle pass configuration arrives, which may replace the XP with points.
    if (row.type == RAGULAR)
        item->addExtraReward(GenericPrize::of(XP, xpWithRegularPack));
    return item;
}

} // namespace

LocalInAppItemDefinitions& LocalInAppItemDefinitions::getInstance() {
    static LocalInAppItemDefinitions instance;
    // The comma expression runs init during the initialization of a static variable, so it happens
    // exactly once, on the first call. init must not call getInstance, since that would enter this
    // initialization again.
    static const bool isConnected = (instance.init(), true);
    (void)isConnected;
    return instance;
}

void LocalInAppItemDefinitions::init() {
    // Capturing this is fine because the only user of the callback is the static instance, which
    // lives until the program ends.
    configurations = SignalManager::onParsingCDNConfigJsonFile.connect(
        [this](int type, bool success, const std::shared_ptr<GenericFeatureConfig>& config) {
            // The signal reports configurations of other types too. If parsing failed or the
            // configuration is null, the rewards stay as they are.
            if (type == static_cast<int>(ECDNConfigType::BATTLE_PASS_CONFIG) && success && config)
                addExtraRewardsInInAppItemsBasedOnBattlePassConfig();
        });
}

void LocalInAppItemDefinitions::initializeInAppItems() {
    // Each call appends all rows again. After a second call, searches by id would still find the
    // first copy, but lists would contain both.
    for (const Row& row : rows) {
        // These three types become SaleInAppItemV2 objects. A new type of sale must be added here,
        // or it becomes a plain, active item.
        const bool isSale =
            row.type == BANKRUPTCY_SALE || row.type == ONCE_BETWEEN_TIME || row.type == PLACEHOLDER_SALE;
        if (isSoldHere(row))
            InAppItemsManagerV2::getInstance().addInAppItem(isSale ? makeSale(row) : makeItem(row));
    }
}

void LocalInAppItemDefinitions::addExtraRewardsInInAppItemsBasedOnBattlePassConfig() {
    for (const auto& item : InAppItemsManagerV2::getInstance().getAllItems()) {
        // Removing both currencies first keeps rewards from piling up when a configuration arrives
        // again. This also takes away XP that came with the server's list.
        for (const ECurrency currency : {BATTLE_PASS_POINTS, XP})
            item->removeExtraReward(GenericPrize::EType::CURRENCY, static_cast<int32_t>(currency));
        const int64_t points = PurchaseBonus::getPassPoints(*item);
        // With 50 points, the item gets those and no XP. With 0 points, a regular pack gets its
        // 100 XP back. A negative result leaves the item with neither.
        if (points > 0)
            item->addExtraReward(GenericPrize::of(BATTLE_PASS_POINTS, points));
        else if (points == 0 && item->getType() == RAGULAR)
            item->addExtraReward(GenericPrize::of(XP, xpWithRegularPack));
    }
}
