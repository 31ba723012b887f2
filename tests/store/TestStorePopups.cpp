#include "Classes/server/ClientInfo.h"
#include "Classes/store/AdaptivePurchasePopupHelper.h"
#include "Classes/store/InsufficientFundToJoinPopup.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SalePopupNew.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/store/VIPCarWithProfile.h"
#include "Classes/store/VIPInfoSidePopup.h"
#include "Classes/store/unused/SalePopup.h"
#include "app_core/events/SignalManager.h"
#include "tests/store/StoreRig.h"

namespace {

SaleInAppItemV2* startSale(int64_t secondsLeft) {
    auto* sale = dynamic_cast<SaleInAppItemV2*>(StoreRig::item("v2_sale_happy_hr_1"));
    StoreRig::unpackSale("sale_starter_pack");
    sale->setAssetsLocalStoragePath("cdn_others/sale_starter_pack");
    sale->setStartTime(AppConfig::Ins().getCurrentServerTimeSecs() - sale->getValidityDuration() + secondsLeft);
    return sale;
}

engine::RefPtr<Popup> offer(ECurrency currency, int64_t missing) {
    return AdaptivePurchasePopupHelper::getInstance().showAdaptivePurchasePopup(
        std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, static_cast<int32_t>(currency), missing),
        AdaptivePurchasePopupHelper::EAdaptivePurchasePopupSource::TABLE);
}

} // namespace

TEST(SalePopupNew, OffersTheSaleUntilItsLastSecond) {
    StoreRig rig;
    SaleInAppItemV2* sale = startSale(4);
    EXPECT_EQ(SalePopupNew::create(dynamic_cast<SaleInAppItemV2*>(StoreRig::item("v2_sale_king"))), nullptr)
        << "a sale without a layout must not open";

    // Prices of up to ten bytes are preceded by "For ".
    for (const auto& [price, shown] : {std::pair{"$ 4.99", "For $ 4.99"}, {"₹ 1234.99", "₹ 1234.99"}}) {
        sale->setPriceStr(price);
        const auto popup = SalePopupNew::show(sale);
        rig.advance(0.5);
        EXPECT_EQ(rig.text("buy_button"), shown);
        popup->closeOnBackButton();
        rig.advance(0.2);
    }
    EXPECT_EQ(rig.popups(), 0);

    // The popup stays open while the phone sleeps for an hour.
    SalePopupNew::show(startSale(3605));
    rig.advance(0.5);
    engine::testing::moveClocks(3600);
    rig.advance(1);
    EXPECT_EQ(rig.text("timer"), "00:00:03");
    rig.advance(3);
    EXPECT_EQ(rig.text("timer"), "--:--:--");
    rig.tap("buy_button");
    rig.advance(0.2);
    EXPECT_EQ(StoreRig::balance(ECurrency::COIN), 1'030'000);
    EXPECT_EQ(rig.popups(), 0);
}

TEST(SalePopup, WorksWithoutALayoutForTheSale) {
    StoreRig rig;
    SalePopup::show(startSale(60));
    rig.advance(0.5);
    EXPECT_EQ(rig.text("chip_amount_label"), "1,000,000 Chips");
    rig.back();
    EXPECT_EQ(rig.popups(), 1);
    rig.tap("buy");
    rig.advance(0.2);
    EXPECT_EQ(StoreRig::balance(ECurrency::COIN), 1'030'000);
    EXPECT_EQ(rig.popups(), 0);
}

TEST(AdaptivePurchase, OffersASufficientPackUntilItIsBought) {
    StoreRig rig;
    EXPECT_EQ(offer(ECurrency::XP, 1), nullptr);
    ASSERT_TRUE(offer(ECurrency::COIN, 200'000));
    rig.advance(0.5);
    EXPECT_EQ(rig.text("chips_label"), "500K");
    EXPECT_EQ(rig.text("buy_button"), "$ 4.99");
    rig.sell("v2_regular_inapp_2");
    rig.advance(0.6);
    EXPECT_EQ(rig.popups(), 1) << "another pack must not close the offer";
    rig.tap("buy_button");
    rig.advance(0.6);
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(StoreRig::balance(ECurrency::COIN), 680'000);

    ASSERT_TRUE(offer(ECurrency::GEMS, 60));
    rig.advance(0.5);
    EXPECT_EQ(rig.text("chips_label"), "110");
}

TEST(InsufficientFundToJoinPopup, OpensAShopThatClosesOnceChipsAreBought) {
    StoreRig rig;
    InsufficientFundToJoinPopup::show(5'000'000, 0);
    rig.advance(0.5);
    EXPECT_EQ(rig.text("description_label"), "The room you are trying to join needs minimum 5,000,000 chips!");
    rig.tap("buy_button");
    rig.advance(0.5);
    ASSERT_EQ(rig.popups(), 1);
    EXPECT_TRUE(rig.shows("panel_chips"));
    rig.sell("v2_1_regular_inapp_1");
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 1);
    rig.sell("v2_regular_inapp_2");
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 0);
}

TEST(VIPInfoSidePopup, SlidesOutBeforeItCloses) {
    StoreRig rig;
    VIPInfoSidePopup::show();
    rig.advance(0.6);
    rig.back();
    rig.advance(0.1);
    EXPECT_EQ(rig.popups(), 1);
    rig.advance(0.4);
    EXPECT_EQ(rig.popups(), 0);
}

TEST(VIPCarWithProfile, ShowsTheShortenedName) {
    StoreRig rig;
    const auto client = std::make_shared<ClientInfo>();
    const auto nameOf = [&client] {
        const auto car = VIPCarWithProfile::create(client);
        return PlayerAtScreen::textsOn(car).front();
    };
    client->name = "A name of twenty one.";
    EXPECT_EQ(nameOf(), "A name of twent...");
    client->nameV2 = "Short";
    EXPECT_EQ(nameOf(), "Short");
}
