/*
 * Loads the popup's scene, takes the scroll view out of it and wraps it in a
 * GameVariationSelectionScrollView, which goes back under the same background node. A refresh then
 * creates the tiles, and after that fits the list to the screen. If the scene has no scroll view
 * or the list can't be made, init() fails.
 */
#include "Classes/lobby/GameVariationSelectionPopup.h"

#include "Classes/lobby/GameVariationSelectionScrollView.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"

namespace {

constexpr engine::Size designSize{1040, 608};

} // namespace

engine::RefPtr<GameVariationSelectionPopup> GameVariationSelectionPopup::create() {
    return engine::makeAndInit<GameVariationSelectionPopup>();
}

engine::RefPtr<GameVariationSelectionPopup> GameVariationSelectionPopup::show() {
    const auto popup = create();
    // Without a manager, the popup is still returned, but it isn't on the screen.
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
    return popup;
}

bool GameVariationSelectionPopup::init() {
    hasBackground = false;
    if (!initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    const auto root = ZvUI::createNodeFromTessel("csd_resources/GameVariationSelectionPopup.csb");
    bgNode = ZvUI::findNodeWithName(root, "bg", false);
    // A counted reference, because the scroll view must survive its removal from the scene further
    // down.
    const engine::RefPtr<engine::ScrollView> tiles = ZvUI::find<engine::ScrollView>(bgNode, "scroll_view", false);
    if (!tiles)
        return false;
    root->setNormalizedPosition({0, 0});
    addChild(root);
    bgNode->setPosition(getPopUpPosition());
    ZvUI::translateAndFit(bgNode);

    closeButton = ZvUI::findAndAttachTesselButtonV2(
        bgNode, "close_button", [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    ZvUI::alignNodeToFullScreenTopRight(closeButton, designSize, AppConfig::Ins().screenSize);

    tiles->removeFromParentAndCleanup(false);
    const auto made = GameVariationSelectionScrollView::create(tiles);
    if (!made)
        return false;
    // A plain pointer is enough, since the background node holds the list as its child. It must be
    // set before the refresh, which uses it without a check.
    list = made;
    bgNode->addChild(made);
    refreshUIOnTabChange();
    return true;
}

void GameVariationSelectionPopup::refreshUIOnTabChange() {
    // Create the tiles first, because the size read below is that of the filled list.
    list->checkDataAndRefreshUI(true);
    ZvUI::fitHorizontalScrollviewToFullScreen(list, bgNode, AppConfig::Ins().screenSize);
    // The list is positioned by its centre, so give it the size of its content.
    list->setSize(list->getInnerScrollView()->size());
}
