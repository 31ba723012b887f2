/*
 * Shows the regular packs, and the VIP membership for players who don't have it, in a list that
 * replaces the scene's scroll view. init() fills in the league bonus, builds the list and starts
 * to listen for purchases. show() also freezes the discounts for as long as the popup is in use.
 * dropCallbacks() ends both the listening and the freeze.
 */
#include "Classes/store/unused/PurchasePopup2.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseBonus.h"
#include "Classes/store/PurchasePopupScrollView.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace {

constexpr uint8_t dimmerOpacity = 255;
constexpr float scrollSeconds = 2;
constexpr float gemsPercent = 10;
constexpr float coinsPercent = 100;
constexpr float coinsPercentInTeenPatti = 50;
// The part of the screen's width that the list doesn't use.
constexpr float besideList = 50;

} // namespace

engine::RefPtr<PurchasePopup2> PurchasePopup2::create() {
    return engine::makeAndInit<PurchasePopup2>();
}

engine::RefPtr<PurchasePopup2> PurchasePopup2::show() {
    const auto popup = PopupManager::open(create(), PopupIDs::PURCHASE_POPUP);
    // Freeze the discounts only if the popup has really opened. create() alone doesn't freeze
    // them.
    if (popup)
        popup->discounts.emplace();
    return popup;
}

bool PurchasePopup2::init() {
    if (!initWithFile("csd_resources/PurchasePopup.csb", dimmerOpacity, {}))
        return false;
    showFameBonus();
    addPacks();
    purchases = SignalManager::currencyBalanceChangedSignal.connect([this](ECurrency, int64_t, int64_t, int, int,
                                                                           ECurrencySource source, int64_t) {
        // The flag is read when the purchase arrives, so setCloseAfterPurchase() also works after
        // show(). Balance changes from other sources, such as winnings, don't close the popup.
        if (closesAfterPurchase && (source == ECurrencySource::RAGULAR_INAPP || source == ECurrencySource::SALE_INAPP))
            close(false);
    });
    return true;
}

void PurchasePopup2::dropCallbacks() {
    StorePopup::dropCallbacks();
    purchases.disconnect();
    // Release the discounts now instead of when the popup is destroyed, which can be later if
    // someone still holds a reference.
    discounts.reset();
}

void PurchasePopup2::showFameBonus() {
    const int64_t percent = CurrencyLevelBenefitsDataManager::getInstance().getExtraPercentForPlayer(
        CurrencyLevelBenefits::ECurrencyLevelBenefits::EXTRA_PERCENT_PURCHASE);
    // A player without a league bonus doesn't see the line at all.
    ZvUI::findAndSetNodeVisible(bgNode, "bonus_text", percent != 0);
    if (percent != 0)
        ZvUI::setuiTextRecursive(bgNode, "bonus_text",
                                 Utils::fillPlaceholders(translated("Get %s%% extra chips and gems as league bonus."),
                                                         {Utils::int64ToString(percent)}),
                                 true);
    PurchaseBonus::showLeague(ZvUI::findNodeWithName(bgNode, "FileNode_fame_bonus_holder"));
}

void PurchasePopup2::addPacks() {
    // A player for whom nothing is stored counts as a non-member.
    const bool isMember = GameUserPreferences::Inst().getBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, false);
    std::vector<const InAppItemV2*> packs;
    for (const auto& item : InAppItemsManagerV2::getInstance().getAllItems()) {
        const EInAppType type = item->getType();
        // Regular packs can be hidden one by one with getShouldShowInPacks(). The membership
        // doesn't depend on that flag.
        if ((type == EInAppType::RAGULAR && item->getShouldShowInPacks()) ||
            (type == EInAppType::VIP_MEMBERSHIP && !isMember))
            packs.push_back(item.get());
    }

    const engine::RefPtr<engine::ScrollView> view = ZvUI::find<engine::ScrollView>(bgNode, "scroll_view", false);
    // Without the scroll view, the popup still opens, but `list` stays null.
    if (!view)
        return;
    const engine::Vec2 middle = view->position();
    // On a screen 1280 wide, the list is 1230 wide. The height stays as in the scene file.
    view->setSize({AppConfig::Ins().screenSize.width - besideList, view->size().height});
    view->setScrollBarOpacity(0);
    // `view` holds a reference, which keeps the scroll view alive while it has no parent.
    view->removeFromParentAndCleanup(false);
    const auto made = PurchasePopupScrollView::create(view, packs);
    if (!made)
        return;
    made->setAnchor({0.5f, 0.5f});
    made->setPosition(middle);
    // bgNode owns the list from here on, and `list` merely points to it.
    bgNode->addChild(made);
    list = made;
    list->checkDataAndRefreshUI(true);
}

void PurchasePopup2::scrollTo(float percent) {
    // There is no list if the scene has no scroll view or the list couldn't be created.
    if (list)
        list->getInnerScrollView()->scrollTo(percent, scrollSeconds);
}

void PurchasePopup2::scrollToGems() {
    scrollTo(gemsPercent);
}

void PurchasePopup2::scrollToCoins() {
    scrollTo(isTeenPattiEdition() ? coinsPercentInTeenPatti : coinsPercent);
}
