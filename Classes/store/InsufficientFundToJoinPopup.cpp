/*
 * Tells the player the chip minimum of a table and offers a way to the shop. show builds the popup
 * through create and hands it to PopupManager, while create alone leaves that to the caller. The
 * buy button opens the shop, leaves a listener there that waits for chips, and closes this popup,
 * so the shop outlives it. The cancel button only closes the popup.
 */
#include "Classes/store/InsufficientFundToJoinPopup.h"

#include "Classes/store/ShopMainPopup.h"
#include "Classes/store/VIPMemberShipCongratulationPopup.h"
#include "Classes/ui/FreeGifts.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"

namespace {

constexpr uint8_t dimmerOpacity = 150;

} // namespace

engine::RefPtr<InsufficientFundToJoinPopup> InsufficientFundToJoinPopup::create(int64_t minimumChips,
                                                                                int64_t secondAmount) {
    const auto popup = engine::make<InsufficientFundToJoinPopup>();
    // A popup whose layout can't be loaded is dropped here, so callers must expect null.
    return popup->init(minimumChips, secondAmount) ? popup : nullptr;
}

engine::RefPtr<InsufficientFundToJoinPopup> InsufficientFundToJoinPopup::show(int64_t minimumChips,
                                                                              int64_t secondAmount) {
    const auto popup = create(minimumChips, secondAmount);
    // Without a manager, the caller still gets the popup, but it isn't added anywhere.
    if (PopupManager* manager = PopupManager::getInstance(); popup && manager)
        manager->addPopup(popup);
    return popup;
}

bool InsufficientFundToJoinPopup::init(int64_t minimumChips, int64_t secondAmount) {
    minimum = minimumChips;
    otherAmount = secondAmount;
    // This has to succeed first, since the steps below work on bgNode. The button names must be
    // the same as those that click compares with.
    if (!initWithFile("csd_resources/InsufficientFundToJoinPopup.csb", dimmerOpacity, {"buy_button", "cancel_button"}))
        return false;
    setDescription(describe(minimum));
    FreeGifts::describeOn(bgNode, ECurrency::COIN);
    addPopAnimation(bgNode, 0);
    // The connection is kept in a member so that dropCallbacks can end it. The callback captures
    // nothing, so it doesn't depend on this popup's state.
    membership = SignalManager::onVIPMembershipGained.connect([] { VIPMemberShipCongratulationPopup::show(); });
    return true;
}

void InsufficientFundToJoinPopup::setTitle(const std::string& title) {
    ZvUI::setuiTextRecursive(bgNode, "title_label", title);
}

void InsufficientFundToJoinPopup::setDescription(const std::string& text) {
    ZvUI::setuiTextRecursive(bgNode, "description_label", text);
}

std::string InsufficientFundToJoinPopup::describe(int64_t minimumChips) {
    // The text is translated before the number is filled in, so the English sentence with its %s
    // is the key for the translation. Changing a word here loses the existing translations.
    return Utils::fillPlaceholders(translated("The room you are trying to join needs minimum %s chips!"),
                                   {Utils::int64ToCommaFormattedV2(minimumChips, AppConfig::Ins().numericSystem)});
}

void InsufficientFundToJoinPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // A touch goes through several phases. Acting only on its end keeps one tap from opening the
    // shop more than once.
    if (phase == engine::ETouchPhase::ENDED && sender && sender->name() == "buy_button") {
        if (const auto shop = ShopMainPopup::show()) {
            shop->goToTab(ShopMainPopup::EShopMainPopupTab::CHIPS);
            // This popup closes now, so the listener belongs to the shop.
            ZvSignalConnectionControllerNode::listen(
                shop, SignalManager::currencyBalanceChangedSignal,
                [opened = shop.get()](ECurrency currency, int64_t, int64_t, int, int, ECurrencySource, int64_t) {
                    // Other currencies leave the shop open, so buying gems doesn't close it. The
                    // listener holds a plain pointer, because an owning one would let the shop
                    // keep itself alive.
                    if (currency == ECurrency::COIN)
                        opened->close(true);
                });
        }
        // Runs even if the shop couldn't be shown.
        close(false);
    } else if (phase == engine::ETouchPhase::ENDED && sender && sender->name() == "cancel_button") {
        close(true);
    }
    // The base class gets each touch as well, including those handled above.
    StorePopup::click(sender, phase);
}

void InsufficientFundToJoinPopup::dropCallbacks() {
    StorePopup::dropCallbacks();
    membership.disconnect();
}
