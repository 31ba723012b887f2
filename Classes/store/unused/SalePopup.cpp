/*
 * Shows the price and chips of one sale with a countdown, and starts the payment when the player
 * taps "buy". init() fills the labels and starts a timer that calls UpdateTimer() every second.
 * The popup doesn't close on "buy" itself. It waits for the signal of a changed balance, to which
 * it listens from onEnter() until dropCallbacks().
 */
#include "Classes/store/unused/SalePopup.h"

#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Widget.h"

namespace {

constexpr uint8_t dimmerOpacity = 255;
constexpr const char* tick = "sale_timer";

} // namespace

engine::RefPtr<SalePopup> SalePopup::create(SaleInAppItemV2* sale) {
    const auto popup = engine::make<SalePopup>();
    // A null sale is refused before init(), which reads from it without a check.
    return sale && popup->init(sale) ? popup : nullptr;
}

engine::RefPtr<SalePopup> SalePopup::show(SaleInAppItemV2* sale) {
    const auto popup = create(sale);
    if (PopupManager* manager = PopupManager::getInstance(); popup && manager)
        manager->addPopup(popup);
    return popup;
}

bool SalePopup::init(SaleInAppItemV2* offered) {
    // A plain pointer that the timer and click() use later, so the sale must outlive the popup.
    sale = offered;
    if (!initWithFile("csd_resources/SalePopup.csb", dimmerOpacity, {"buy", "later"}))
        return false;
    const std::string chips =
        Utils::int64ToCommaFormattedV2(sale->getCurrency1Amount(), AppConfig::Ins().numericSystem) +
        translated(" Chips");
    for (const auto& [name, text] : {std::pair{"chip_amount_label", chips},
                                     {"original_price_label", sale->getOriginalPriceString1()},
                                     {"final_price_label", sale->getPriceStr()}})
        ZvUI::setuiTextRecursive(bgNode, name, text, true);
    // Fill in the label at once, without waiting for the timer.
    UpdateTimer(0);
    every(1, tick, [this](float dt) { UpdateTimer(dt); });
    // Remember when the player last saw a sale.
    GameClock::setMomentToNow(GameUserPreferencesKeys::LAST_SALE_POPUP_SEEN);
    return true;
}

void SalePopup::UpdateTimer(float) {
    // Read the time again instead of only counting down, since this timer stops in the background.
    int64_t secondsLeft = sale->getRemainingTimeInSeconds();
    // The comparison uses the value before the decrement, and the label uses the one after it.
    // With 61 seconds left, the label shows 60. With 1 second left, the sale counts as over and
    // the label becomes empty.
    const bool isOver = secondsLeft-- <= 1;
    if (isOver)
        cancel(tick);
    ZvUI::setuiTextRecursive(bgNode, "timer_label", isOver ? "" : Utils::intSecondsToTimerString(secondsLeft, false));
}

void SalePopup::onEnter() {
    StorePopup::onEnter();
    // Neither the currency nor the source matters, so a gift closes the popup as well.
    walletChanges = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { close(true); });
}

void SalePopup::dropCallbacks() {
    StorePopup::dropCallbacks();
    walletChanges.disconnect();
}

void SalePopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // React when the finger is lifted. Earlier phases don't reach the base class either.
    if (phase != engine::ETouchPhase::ENDED || !sender)
        return;
    if (sender->name() == "buy")
        PurchaseHelper::getInstance().payForProductId(sale->getProductId(), sale->getValidatedByServer());
    else if (sender->name() == "later")
        close(true);
    // The base class gets every finished tap, including those on "close_button".
    StorePopup::click(sender, phase);
}
