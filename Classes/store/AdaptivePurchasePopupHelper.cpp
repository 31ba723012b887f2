/*
 * Finds a pack that covers what the player lacks and offers it in a popup with one purchase
 * button. showAdaptivePurchasePopup() chooses the pack and the layout, showPack() fills in the
 * contents and price and connects the button to PurchaseHelper. A listener for successful
 * purchases closes the popup once this very pack has been bought.
 */
#include "Classes/store/AdaptivePurchasePopupHelper.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/PurchasePopupTile2.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "Classes/ui/FreeGifts.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

const std::string files = "csd_resources/feature_adaptive_purchase/csd/";
constexpr const char* buyButton = "buy_button";

// The offer must not be null. The button's callback keeps the plain pointer, so the item has to
// outlive the popup.
void showPack(zvui::GenericTwoButtonPopupV2& popup, const InAppItemV2* offer) {
    PurchasePopupTile2::updateCurrencyRelatedUI(offer, &popup);
    PurchasePopupTile2::showExtraRewardsIfRequired(offer, ZvUI::findNodeWithName(&popup, "reward_panel"));
    ZvUI::setuiImageTextureRecursive(
        &popup, "currency_pack_image",
        AssetPathHelper::getCurrencyPackImagePath(offer->getCurrency1(), offer->getCurrency1Amount()));
    ZvUI::setuiTextRecursive(popup.attachButton(buyButton), "text", translated(offer->getPriceStr()), true);
    popup.setClaimCallbackType2([offer](engine::Widget* button) {
        // The callback can also be called for another button or for none, and then nothing is
        // bought.
        if (button && button->name() == buyButton)
            PurchaseHelper::getInstance().payForProductId(offer->getProductId(), offer->getValidatedByServer());
    });
}

} // namespace

AdaptivePurchasePopupHelper& AdaptivePurchasePopupHelper::getInstance() {
    static AdaptivePurchasePopupHelper instance;
    return instance;
}

engine::RefPtr<Popup> AdaptivePurchasePopupHelper::showAdaptivePurchasePopup(const std::shared_ptr<GenericPrize>& need,
                                                                             EAdaptivePurchasePopupSource) {
    // The checks run from the general to the specific: no purchases in this locale, then no
    // suitable pack. Both end before anything is shown.
    if (AppConfig::isPurchaseBannedInLocale())
        return nullptr;
    const InAppItemV2* offer = InAppItemsManagerV2::getInstance().getBestAvailableInAppItemForAdaptivePurchase(need);
    if (!offer)
        return nullptr;
    PurchaseHelper::getInstance().updateUserPlayStoreBillingLocale();
    const auto popup = zvui::GenericTwoButtonPopupV2::showTextOnlyPopup(
        files + (offer->getCurrency1() == ECurrency::COIN ? "adaptive_purchase_chips_popup.csb"
                                                          : "adaptive_purchase_gem_popup.csb"),
        PopupIDs::ADAPTIVE_PURCHASE_POPUP);
    if (!popup)
        return nullptr;
    popup->setPopupMode(zvui::GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);

    FreeGifts::describeOn(popup, offer->getCurrency1());

    // Freeze the discounts until the popup is destroyed, so that the pack brings what the popup says. The listener
    // below keeps the snapshot until then.
    const auto discounts = std::make_shared<StoreDiscountSaleManager::Snapshot>();
    if (offer->getType() == EInAppType::RAGULAR)
        showPack(*popup, offer);
    // The listener belongs to the popup, so it holds a plain pointer to it. A RefPtr here would
    // make the popup keep itself alive, and the discounts would stay frozen with it. The product
    // id is copied, so the comparison doesn't need the offer. Buying a different product leaves
    // the popup open.
    ZvSignalConnectionControllerNode::listen(
        popup, SignalManager::onPurchaseSuccess,
        [discounts, id = offer->getProductId(), shown = popup.get()](const std::string& bought) {
            if (bought == id)
                shown->slideOut();
        });
    return popup;
}
