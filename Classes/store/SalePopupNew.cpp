/*
 * Builds the popup that sells the running sale, using the layout that the sale itself names.
 * checkAndShowSalePopup() decides whether it opens by itself, and show() hands it to the popup
 * manager. Both end in init(), which stores the sale first because the overrides read the layout's
 * path, the prices and the texts from it. From then on a timer rewrites the countdown every
 * second, and a tap on the buy button passes the sale's product id to PurchaseHelper.
 */
#include "Classes/store/SalePopupNew.h"

#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SaleManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupIDConverter.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* tick = "sale_timer";
// The button says "For" before the price, unless the price has more bytes than this.
constexpr size_t longestPriceWithFor = 10;
// Width and height that the price must leave free: on a button of 300 x 80, it is fitted into 240
// x 70.
constexpr engine::Size besidePrice{60, 10};
constexpr float outWithoutBg2 = 1000;

// Minimum seconds before the popup opens automatically again.
constexpr int64_t salePause = 3601;

} // namespace

engine::RefPtr<SalePopupNew> SalePopupNew::create(SaleInAppItemV2* sale) {
    const auto popup = engine::make<SalePopupNew>();
    // The null check comes first, since init() uses the sale without checking it.
    return sale && popup->init(sale) ? popup : nullptr;
}

engine::RefPtr<SalePopupNew> SalePopupNew::show(SaleInAppItemV2* sale) {
    const auto popup = create(sale);
    if (popup) {
        popup->popupId = PopupIDs::SALE_POPUP;
        if (PopupManager* manager = PopupManager::getInstance())
            manager->addPopup(popup);
    }
    if (PopupIDConverter* names = PopupIDConverter::getInstance(); names && sale)
        SignalManager::analytics_logPopupOpen(names->convertToString(PopupIDs::SALE_POPUP), sale->getProductId());
    return popup;
}

void SalePopupNew::checkAndShowSalePopup() {
    const SaleManager& sales = SaleManager::getInstance();
    SaleInAppItemV2* sale = sales.getOneActiveSale();
    if (sale && !AppConfig::isPurchaseBannedInLocale() && sales.areSaleAssetsReady(sale) &&
        GameClock::secondsSince(GameUserPreferencesKeys::LAST_SALE_POPUP_SEEN) >= salePause)
        show(sale);
}

bool SalePopupNew::init(SaleInAppItemV2* offered) {
    sale = offered;
    if (!SlideInPopup::init())
        return false;
    UpdateTimer(0);
    every(1, tick, [this](float dt) { UpdateTimer(dt); });
    // Without the clamp the cast would wrap: 300 would become 44 instead of 255.
    setBGLayerOpacity(static_cast<uint8_t>(std::clamp<int64_t>(sale->getSalePopupOpacity(), 0, 255)));
    // Counts for each opening, also for direct calls of show(), so the automatic popup then waits
    // 3601 seconds.
    GameClock::setMomentToNow(GameUserPreferencesKeys::LAST_SALE_POPUP_SEEN);
    return true;
}

std::string SalePopupNew::getCSBFilePath() {
    return sale->getPopupCSBFilePath();
}

SlideInPopup::AnimationCSBSpecs SalePopupNew::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

void SalePopupNew::extractElementsFromCSB() {
    const std::string price = sale->getPriceStr();
    buyButton = attachButton("buy_button");
    if (auto* label = ZvUI::findOptional<engine::Text>(buyButton, "text", false)) {
        LocalizationManager& texts = LocalizationManager::getInstance();
        // The limit counts bytes, not characters: "$4.99" has 5 and becomes "For $4.99", while
        // "₹1,999.00" has 11, because the rupee sign takes 3 in UTF-8, and stays without "For".
        texts.setFontAndStringForUIText(label, price.size() > longestPriceWithFor
                                                   ? translated(price)
                                                   : Utils::fillPlaceholders(translated("For %s"), {price}));
        const engine::Size button = buyButton->size();
        ZvAnimationUtils::changeFontSizeToFitRecursive(
            label, {button.width - besidePrice.width, button.height - besidePrice.height});
    }
    // An empty text leaves the layout's own text in place, and a label that this sale's layout
    // lacks is skipped.
    const auto write = [this](const char* name, const std::string& text) {
        if (!text.empty() && ZvUI::findOptional(bgNode, name))
            ZvUI::setuiTextRecursive(bgNode, name, text, true);
    };
    write("original_price_label1", sale->getOriginalPriceString1());
    write("original_price_label2", sale->getOriginalPriceString2());
    write("price_label", price);
    timerText = ZvUI::findOptional<engine::Text>(ZvUI::findOptional(bgNode, "timer_node"), "timer");
}

void SalePopupNew::setInAndOutPositions() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    inPosition = {screen.width / 2, screen.height / 2};
    // Lies to the left of the layout's position: with x = 640 and a bg2Node 900 wide, the popup
    // starts at -260.
    outPosition = {bgNode->position().x - (bg2Node ? bg2Node->size().width : outWithoutBg2), bgNode->position().y};
}

void SalePopupNew::onSlideInComplete() {
    SlideInPopup::onSlideInComplete();
    ZvUI::runRepeatOrNonRepeatAnim(bgNode, getCSBFilePath(), false, true, "", "animation0");
}

void SalePopupNew::UpdateTimer(float) {
    // Read the time again instead of only counting down, since this timer stops in the background.
    int64_t secondsLeft = sale->getRemainingTimeInSeconds();
    // Compares the value before the decrement, then shows one less: 61 seconds left appear as 60,
    // and at 1 the dashes appear instead of a zero.
    const bool isOver = secondsLeft-- <= 1;
    if (isOver)
        cancel(tick);
    if (timerText)
        timerText->setString(isOver ? "--:--:--" : Utils::intSecondsToTimerString(secondsLeft, false));
}

void SalePopupNew::onEnter() {
    SlideInPopup::onEnter();
    // The lambda holds `this`, so dropCallbacks() must disconnect it before the popup goes away.
    walletChanges = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { close(true); });
}

void SalePopupNew::dropCallbacks() {
    SlideInPopup::dropCallbacks();
    walletChanges.disconnect();
}

void SalePopupNew::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // Only the end of a touch buys, so one tap doesn't pay twice. Testing `sender` keeps a null
    // sender from matching a null buyButton.
    if (phase == engine::ETouchPhase::ENDED && sender && sender == buyButton)
        PurchaseHelper::getInstance().payForProductId(sale->getProductId(), sale->getValidatedByServer());
    SlideInPopup::click(sender, phase);
}
