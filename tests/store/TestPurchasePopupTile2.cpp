/*
 * Checks purchase tiles by building them from a real layout and comparing the names of the nodes
 * that are visible afterwards. The tile tests go through makeTile() and shownOf(), so they notice
 * a wrong picture or button without drawing anything. The popup tests instead tap buttons by name,
 * move the rig's clock on and count the popups still open. The edition, item prices and balances
 * live in shared objects, so they have to be set before the tile or popup that reads them is
 * created.
 */
#include "Classes/store/PurchasePopupTile2.h"
#include "Classes/store/unused/PurchasePopup2.h"
#include "Classes/store/unused/UITestingHelper.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "tests/store/StoreRig.h"

namespace {

// The item may be null, which gives the tile that invites a friend. refreshUI() runs before the
// tile is returned, so callers can look at its nodes at once.
engine::RefPtr<PurchasePopupTile2> makeTile(const InAppItemV2* item) {
    const auto look = ZvUI::createNodeFromTessel("csd_resources/frames/pack_tile.csb");
    const auto tile = PurchasePopupTile2::create(dynamic_cast<engine::ImageView*>(look.get()), item);
    tile->refreshUI();
    return tile;
}

// The names come in the order of the patterns, not of the layout, and each is followed by a space.
// That's why the expected strings end in a space, and why an empty string means that nothing
// matched.
std::string shownOf(engine::Node* tile, std::initializer_list<const char*> patterns) {
    std::string text;
    for (const char* pattern : patterns)
        for (const engine::Node* node : ZvUI::findAllNodesWithName(tile, pattern))
            if (node->visible())
                text += node->name() + " ";
    return text;
}

} // namespace

TEST(PurchasePopupTile2, PictureDependsOnTheAmount) {
    StoreRig rig;
    // Several amounts sit on a limit. In edition 6, 200,000 still shows the first group and
    // 200,001 the second, while one chip above 1,500,000,000 leaves just the button.
    const std::tuple<int32_t, ECurrency, int64_t, const char*> cases[] = {
        {6, ECurrency::COIN, 200'000, "chip_group_1 buy_button_red "},
        {6, ECurrency::COIN, 200'001, "chip_group_2 buy_button_red "},
        {6, ECurrency::COIN, 10'000'000, "chip_group_4 best_deal buy_button_red "},
        {6, ECurrency::COIN, 1'500'000'000, "chip_group_9 great_deal buy_button_red "},
        {6, ECurrency::COIN, 1'500'000'001, "buy_button_red "},
        {9, ECurrency::COIN, 7'500'001, "chip_group_2 buy_button_red "},
        {9, ECurrency::COIN, 450'000'000, "chip_group_6 best_deal buy_button_red "},
        {9, ECurrency::COIN, 1'900'000'000, "chip_group_7 great_deal buy_button_red "},
        {6, ECurrency::GEMS, 51, "gem_group_1 buy_button_blue "},
        {9, ECurrency::GEMS, 52, "gem_group_2 buy_button_blue "},
        {6, ECurrency::GEMS, 1300, "gem_group_5 buy_button_blue "},
    };
    for (const auto& [edition, currency, amount, shown] : cases) {
        AppConfig::Ins().app_id = edition;
        // Declared before the tile, so the pack is destroyed after it and a pointer kept by the
        // tile stays valid.
        const InAppItemV2 pack("pack", "$ 4.99", amount, true, EInAppType::RAGULAR, currency);
        const auto tile = makeTile(&pack);
        EXPECT_EQ(shownOf(tile, {"chip_group_.*", "gem_group_.*", ".*_deal", "buy_button_.*"}), shown)
            << edition << " " << amount;
    }
}

TEST(PurchasePopupTile2, FitsTheLongestPrices) {
    StoreRig rig;
    for (int i = 0; i < 11; ++i) {
        // The price is random, so a failure prints it along with the item.
        const std::string price = UITestingHelper::getRandomPriceString();
        for (const char* id :
             {"v2_regular_inapp_3", "v2_1_regular_inapp_1", "vip_membership", "v2_starter_pack_shop_1"}) {
            StoreRig::item(id)->setPriceStr(price);
            const auto tile = makeTile(StoreRig::item(id));
            for (const char* name : {"price_label", "price_label_vip"}) {
                for (engine::Node* label : ZvUI::findAllNodesWithName(tile, name))
                    EXPECT_LE(label->boundingBox().width, 236) << id << " " << price;
            }
        }
    }
}

TEST(PurchasePopupTile2, InvitationShowsNoChipUntilTheRewardIsKnown) {
    StoreRig rig;
    const auto tile = makeTile(nullptr);
    EXPECT_EQ(shownOf(tile, {"refer_button", "chip"}), "refer_button ");
}

TEST(PurchasePopup2, ListsAllPacks) {
    StoreRig rig;
    const auto popup = PurchasePopup2::show();
    popup->setCloseAfterPurchase(true);
    rig.advance(0.5);
    // The membership comes first, and is explained before the player pays.
    rig.tap("buy_button_vip");
    rig.advance(0.5);
    // The list is still open below the explanation of the membership.
    EXPECT_EQ(rig.popups(), 2);
    EXPECT_EQ(rig.text("right_button"), "$ 9.99");
    rig.tap("right_button");
    rig.advance(1);
    EXPECT_TRUE(GameUserPreferences::Inst().getBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, false));
    EXPECT_EQ(rig.popups(), 1);
    popup->scrollToGems();
    rig.advance(2.5);
    rig.tap("buy_button_blue");
    rig.advance(0.2);
    EXPECT_EQ(StoreRig::balance(ECurrency::GEMS), 100);
    EXPECT_EQ(rig.popups(), 0);
}

TEST(PurchasePopup2, ClosesTheOfferAfterALatePurchase) {
    StoreRig rig;
    PurchasePopup2::show();
    rig.advance(0.5);
    rig.tap("buy_button_vip");
    rig.advance(0.5);
    // The purchase arrives without a tap on the offer's own button, and the offer must still go
    // away and leave one popup.
    rig.sell("vip_membership");
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 1);
}
