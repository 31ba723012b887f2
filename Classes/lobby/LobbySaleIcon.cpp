/*
 * Shows the running sale as an icon with a countdown, and opens that sale's popup on a tap.
 * update() remembers the active sale, swaps in its icon when the sale can be shown, and then sets
 * visibility and time. A swap replaces the whole node, so the button and timer are looked up or
 * created again each time.
 */
#include "Classes/lobby/LobbySaleIcon.h"

#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SaleManager.h"
#include "Classes/store/SalePopupNew.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

LobbySaleIcon::LobbySaleIcon(engine::Node* bar, LobbyButtons& lobbyButtons) : buttons(lobbyButtons) {
    sale.node = ZvUI::findNodeWithName(bar, "sale_node");
    extractElementsFromSaleNode();
}

void LobbySaleIcon::update() {
    // When no sale is active, shownSale keeps the last one, and the check of its remaining time
    // hides the icon.
    if (SaleInAppItemV2* active = SaleManager::getInstance().getOneActiveSale(); active && active != shownSale) {
        shownSale = active;
        saleIconStale = true;
    }
    const bool shows = shownSale && shownSale->getRemainingTimeInSeconds() > 0 &&
                       SaleManager::getInstance().areSaleAssetsReady(shownSale) &&
                       !AppConfig::isPurchaseBannedInLocale();
    if (shows && saleIconStale)
        changeSaleIcon();
    if (sale.node)
        sale.node->setVisible(shows);
    if (saleTimer && shownSale)
        saleTimer->setRemainingTime(shownSale->getRemainingTimeInSeconds(), false);
}

// If the new icon can't be loaded, the old node stays and saleIconStale remains true, so a later
// update() tries again.
void LobbySaleIcon::changeSaleIcon() {
    const std::string path = shownSale->getIconCSBFilePath();
    const auto icon = sale.node && engine::files::exists(path) ? ZvUI::createNodeFromTessel(path) : nullptr;
    if (!icon)
        return;
    icon->setName("sale_node");
    ZvUI::translateAndFit(icon);
    sale.node->parent()->addChild(icon);
    // Drop the old button from LobbyButtons before its node is removed.
    buttons.forget(sale.button);
    sale.node->removeFromParent();
    sale.node = icon;
    extractElementsFromSaleNode();
    saleIconStale = false;
}

void LobbySaleIcon::extractElementsFromSaleNode() {
    // The previous timer belonged to the replaced node's label, so its pointer must not be kept.
    saleTimer = nullptr;
    sale.button = ZvUI::findOptional<engine::Button>(sale.node, "button", false);
    auto* label = ZvUI::findOptional<engine::Text>(sale.node, "timer_label", false);
    if (!sale.button || !label)
        return;
    buttons.attach(sale.button, [this] {
        if (shownSale)
            SalePopupNew::show(shownSale);
    });
    const auto timer = ZvTimerControllerNode::create(0, nullptr, true);
    timer->setName("timer_controller");
    label->addChild(timer);
    saleTimer = timer;
    // Hidden until update() decides. During a swap, that happens later in the same call, which
    // also gives the new timer its time.
    sale.node->setVisible(false);
}
