#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/ShopItemConfig.h"
#include "Classes/store/ShopItemDataManager.h"
#include "Classes/store/ShopMainPopup.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "cmake/Places.h"
#include "tests/store/StoreRig.h"

namespace {

bool canBeSeen(const std::string& text, const engine::Node* root) {
    const auto texts = PlayerAtScreen::textsOn(root);
    return std::ranges::find(texts, text) != texts.end();
}

} // namespace

TEST(LocalSales, PopupsShowTheAmountsOfTheList) {
    StoreRig rig;
    StoreRig::fetchSales(StoreRig::published("sales.json"));
    int sales = 0;
    for (const auto& item : InAppItemsManagerV2::getInstance().getAllItems()) {
        const auto* sale = dynamic_cast<const SaleInAppItemV2*>(item.get());
        if (!sale || sale->getAssetsZIPURL().empty())
            continue;
        ++sales;
        SCOPED_TRACE(sale->getProductId());
        const std::string folder = Utils::getFileNameFromPath(sale->getAssetsLocalStoragePath());
        EXPECT_NE(sale->getAssetsZIPURL().find("/" + folder + ".zip"), std::string::npos);
        StoreRig::unpackSale(folder);

        const auto popup = ZvUI::createNodeFromTessel(sale->getPopupCSBFilePath());
        ASSERT_TRUE(popup);
        EXPECT_TRUE(canBeSeen(shortAmount(sale->getCurrency1Amount()), popup));
        EXPECT_TRUE(canBeSeen(sale->getCurrency1() == ECurrency::COIN ? "CHIPS" : "GEMS", popup));
        // The regular pack with the same amount costs more.
        const InAppItemV2* regular = StoreRig::item(sale->getSaleAgainstProductId1());
        ASSERT_TRUE(regular);
        EXPECT_EQ(regular->getCurrency1Amount(), sale->getCurrency1Amount());
        EXPECT_EQ(regular->getCurrency1(), sale->getCurrency1());
        const auto icon = ZvUI::createNodeFromTessel(sale->getIconCSBFilePath());
        ASSERT_TRUE(icon);
        EXPECT_TRUE(icon->child("button") && icon->child("timer_label"));
    }
    EXPECT_EQ(sales, 4);
}

TEST(LocalShop, SellsItemsWithPictures) {
    StoreRig rig;
    engine::files::addSearchPath(inBuild("/assets"));
    for (const int32_t turn : {1, 2}) {
        StoreRig::fetchShopConfig(StoreRig::published("configs/shop_item_config/shop_item_config.json", turn));
        const auto config = ShopItemDataManager::getInstance().getShopItemConfig();
        EXPECT_GT(config->validTillServerTimeSeconds, 0);
        EXPECT_EQ(config->tabShopItemMap[0].size(), 3u);
        EXPECT_GE(config->tabShopItemMap[1].size(), 6u);
        bool hasOneForChips = false;
        for (const auto& [tab, ids] : config->tabShopItemMap) {
            for (const int32_t id : ids) {
                SCOPED_TRACE(id);
                const auto item = config->getShopItemByID(id);
                ASSERT_TRUE(item && !item->rewards.empty());
                const auto price = ShopMainPopup::getFinalPrice(item->prices, item->rewards, true);
                EXPECT_GT(price->amount, 0);
                hasOneForChips |= price->prizeID == 0 && price->amount <= 20'000;
                for (const auto& reward : item->rewards)
                    EXPECT_TRUE(engine::files::exists(AssetPathHelper::getPathForCollectableV2Main(reward->prizeID)));
                const std::string ground = item->getStringFromStringMap("tile_local_image", "");
                EXPECT_TRUE(engine::files::exists("csd_resources/feature_shop/images/" + ground)) << ground;
                const std::string picture = item->getStringFromStringMap("tile_cdn_image", "");
                EXPECT_TRUE(picture.empty() || engine::files::exists(picture)) << picture;
            }
        }
        EXPECT_TRUE(hasOneForChips) << "a new player, who has 30,000, must be able to buy one";
    }
}
