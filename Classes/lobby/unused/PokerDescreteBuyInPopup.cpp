/*
 * Lets the player choose one of a few fixed amounts and compares the choice with the balance given
 * to show(). onAmountChanged() keeps the OK button's text and color in line with that comparison.
 * click() makes the same comparison again to decide whether a tap on OK goes to the base class or
 * to the shop.
 */
#include "Classes/lobby/unused/PokerDescreteBuyInPopup.h"

#include "Classes/store/ShopMainPopup.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* sceneFile = "csd_resources/PokerDescreteBuyInPopup.csb";
constexpr engine::Color beyondBalance{255, 121, 121, 255};

} // namespace

engine::RefPtr<PokerDescreteBuyInPopup> PokerDescreteBuyInPopup::show(int64_t balance) {
    auto popup = create(balance);
    if (popup)
        PopupManager::getInstance()->addPopup(popup);
    return popup;
}

engine::RefPtr<PokerDescreteBuyInPopup> PokerDescreteBuyInPopup::create(int64_t balance) {
    const auto popup = engine::make<PokerDescreteBuyInPopup>();
    // Set this before the initialization, because extractElementsFromCSB() and needPurchase() read
    // it. With the default of 0, all amounts would count as too expensive.
    popup->balance = balance;
    if (!popup->initWithRootNode(ZvUI::createNodeFromTessel(sceneFile)))
        return nullptr;
    // Sets up the OK button for the amount that is selected at the start.
    popup->onAmountChanged();
    return popup;
}

void PokerDescreteBuyInPopup::extractElementsFromCSB() {
    LocalizationManager& words = LocalizationManager::getInstance();
    words.setFontAndStringForUIText(ZvUI::find<engine::Text>(bgNode, "user_balance_label"),
                                    Utils::fillPlaceholders(translated("You have: %s"), {shortAmount(balance, 3)}));
}

void PokerDescreteBuyInPopup::populateAmountsToShow() {
    // With a balance of 50,000, the first two amounts can be played and the other four lead to the
    // shop. An amount equal to the balance can be played.
    amounts = {1'000, 10'000, 100'000, 1'000'000, 10'000'000, 100'000'000};
}

void PokerDescreteBuyInPopup::onAmountChanged() {
    if (auto* text = ZvUI::find<engine::Text>(okButton, "text", false)) {
        text->setString(needPurchase() ? "BUY" : "PLAY");
        text->setColor(needPurchase() ? beyondBalance : engine::Color::white);
    }
    // The button's text was just set untranslated, so this has to come after it.
    ZvUI::translateAndFit(this);
    DiscreteSelectionPopup::onAmountChanged();
}

void PokerDescreteBuyInPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // Decide this before calling the base class, which may change what markedToClose() returns.
    // Only the end of a touch counts, so the base class still gets the button's earlier phases.
    const bool buys =
        phase == engine::ETouchPhase::ENDED && !markedToClose() && sender && sender == okButton && needPurchase();
    // Don't pass the OK button to the base class, which would start the game.
    DiscreteSelectionPopup::click(buys ? nullptr : sender, phase);
    if (!buys)
        return;
    close(true);
    ShopMainPopup::showTab(ShopMainPopup::EShopMainPopupTab::CHIPS);
}
