/*
 * Opens the shop and the popups around it with real drawing switched on, and saves a picture of
 * each state. A popup is shown, given time to finish its animations, and then captured under a
 * name made of the screen or language and the state. The few assertions merely make sure that
 * there's a popup to capture. Published sales and items are loaded first, since the tiles and sale
 * popups get their contents from them.
 */
#include "Classes/store/AdaptivePurchasePopupHelper.h"
#include "Classes/store/InsufficientFundToJoinPopup.h"
#include "Classes/store/PurchasePopupTile2.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SalePopupNew.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/store/VIPInfoSidePopup.h"
#include "Classes/store/VIPMemberShipCongratulationPopup.h"
#include "Classes/store/unused/PurchasePopup2.h"
#include "Classes/store/unused/SalePopup.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ScrollView.h"
#include "tests/store/StoreRig.h"

namespace {

using Tab = ShopMainPopup::EShopMainPopupTab;

} // namespace

// Saves pictures to be checked by a person: nothing may overlap or be cut off, even in languages with long words.
TEST(StorePictures, ShowTheShopOnALongScreen) {
    StoreRig rig({.screen = {2400, 1080}, .draws = true, .language = ELanguage::GERMAN});
    StoreRig::fetchShopConfig(StoreRig::published("configs/shop_item_config/shop_item_config.json", 1));
    const auto shop = ShopMainPopup::show();
    // The second part ends the file name, as in "store_wide_de_chips". The type is spelled out for
    // the first pair and deduced from there for the rest.
    for (const auto& [tab, name] : {std::pair{Tab::FEATURED, "featured"},
                                    {Tab::ITEM_SHOP, "items"},
                                    {Tab::CHIPS, "chips"},
                                    {Tab::GEMS, "gems"}}) {
        shop->goToTab(tab);
        rig.advance(3);
        rig.savePicture(std::string("store_wide_de_") + name);
    }
    shop->goToTab(Tab::ITEM_SHOP);
    rig.tap("tile_button");
    rig.advance(1);
    rig.savePicture("store_wide_de_preview");
    // The path picks the button inside the preview rather than a tile of the shop behind it.
    rig.tap("bg/tile_button");
    rig.advance(3);
    rig.savePicture("store_wide_de_yours");
}

TEST(StorePictures, ShowThePopupsOfTheShop) {
    StoreRig rig({.draws = true, .language = ELanguage::HINDI});
    const auto list = StoreRig::published("sales.json");
    // Loaded before the items are looked up, because the changes below are made to the item itself
    // and a later list could overwrite them.
    StoreRig::fetchSales(list);
    // The discount that runs every weekend.
    auto* discount = StoreRig::item("v2_store_sale_extra_value_dummy");
    // Starting at second 1 and ending 1000 seconds after the rig's time, the discount is certain
    // to be running in the pictures.
    discount->setSaleStartTime(1);
    discount->setSaleEndTime(StoreRig::now + 1000);
    // The entries are functions, so that a popup is created when its turn comes and not while the
    // table is built.
    const std::pair<const char*, std::function<engine::RefPtr<Popup>()>> popups[] = {
        {"discount",
         [] {
             const auto shop = ShopMainPopup::show();
             shop->goToTab(Tab::CHIPS);
             ZvUI::find<engine::ScrollView>(shop, "panel_chips/scroll_view")->scrollTo(30);
             return shop;
         }},
        {"packs", [] { return PurchasePopup2::show(); }},
        {"vip_side", [] { return VIPInfoSidePopup::show(); }},
        {"vip_welcome", [] { return VIPMemberShipCongratulationPopup::show(); }},
        {"lack", [] { return InsufficientFundToJoinPopup::show(5'000'000, 0); }},
        {"offer",
         [] {
             return AdaptivePurchasePopupHelper::getInstance().showAdaptivePurchasePopup(
                 std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 0, 200'000),
                 AdaptivePurchasePopupHelper::EAdaptivePurchasePopupSource::TABLE);
         }},
        {"old_sale",
         [] { return SalePopup::show(dynamic_cast<SaleInAppItemV2*>(StoreRig::item("v2_sale_weekendsale"))); }},
        {"sale_starter_pack",
         [] { return SalePopupNew::show(dynamic_cast<SaleInAppItemV2*>(StoreRig::item("v2_sale_starter_pack"))); }},
        {"sale_gems",
         [] { return SalePopupNew::show(dynamic_cast<SaleInAppItemV2*>(StoreRig::item("v2_sale_gem_sale_01"))); }},
    };
    // Done before the loop, as the two sale popups are opened in it.
    StoreRig::unpackSale("sale_starter_pack");
    StoreRig::unpackSale("sale_gems");
    for (const auto& [name, show] : popups) {
        const auto popup = show();
        ASSERT_TRUE(popup) << name;
        rig.advance(2);
        rig.savePicture(std::string("store_hi_") + name);
        // Closed before the next one opens, with a moment to disappear, so that no picture shows
        // two of these popups on top of each other.
        popup->close(false);
        rig.advance(0.2);
    }
}
