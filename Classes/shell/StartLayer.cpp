/*
 * Builds what the loading and sign-in screens share, and asks before the game quits. loadScene()
 * picks a scene file, stretches its background, centers the chips and the middle node, and shows
 * the season's picture if there is one. Derived classes can use chipsNode and centerNode once
 * loadScene() has returned true, but must test both for null, since a scene file may lack either.
 */
#include "Classes/shell/StartLayer.h"

#include "Classes/quests/BattlePassDataManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameSpecificUserPrefences.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/app/App.h"
#include "engine/files/Files.h"
#include "engine/input/KeyEvent.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

namespace {

constexpr uint8_t quitDimmer = 220;

} // namespace

bool StartLayer::hasTeenPattiLook() {
    const int edition = AppConfig::Ins().app_id;
    return edition == Editions::teenPatti || edition == Editions::poker2;
}

bool StartLayer::loadScene(const std::string& name) {
    // For example, "LoginLayer" becomes csd_resources/LoginLayer_teen_patti.csb in the two
    // editions above, and csd_resources/LoginLayer.csb in the others.
    const auto root =
        ZvUI::createNodeFromTessel("csd_resources/" + name + (hasTeenPattiLook() ? "_teen_patti.csb" : ".csb"));
    if (!root)
        return false;
    addChild(root);

    const engine::Size screen = AppConfig::Ins().screenSize;
    const engine::Vec2 middle{screen.width / 2, screen.height / 2};
    fillScreen(ZvUI::findNodeWithName(root, "bg", false));
    chipsNode = ZvUI::findNodeWithName(root, "LoadingLayer_chips_node", false);
    if (chipsNode) {
        chipsNode->setPosition(middle);
        showSeason();
    }
    centerNode = ZvUI::findNodeWithName(root, "center_ui_node", false);
    if (centerNode)
        centerNode->setPosition(middle);
    return true;
}

void StartLayer::fillScreen(engine::Node* background) const {
    if (!background)
        return;
    const engine::Size screen = AppConfig::Ins().screenSize;
    // Each axis has its own scale, so the picture covers the whole screen but may be distorted. A
    // picture of 1000 by 500 on a screen of 2000 by 1500 is scaled by 2 and 3.
    background->setScale(screen.width / background->size().width, screen.height / background->size().height);
    background->setAnchor({0, 0});
    background->setPosition({0, 0});
}

void StartLayer::showSeason() const {
    std::string picture;
    if (BattlePassDataManager::getInstance().qualifiesForDynamicLoadingScreens())
        picture = GameSpecificUserPrefences::getBattlePassSeasonBasedLoadingLayerImagePath();
    // A path alone isn't enough. If its file is missing, both season nodes are hidden and the
    // chips stand alone.
    const bool exists = !picture.empty() && engine::files::exists(picture);
    for (const char* name : {"season_based_image", "season_based_black_fill"})
        ZvUI::findAndSetNodeVisible(chipsNode, name, exists);
    if (exists)
        ZvUI::setuiImageTextureRecursive(chipsNode, "season_based_image", picture);
}

void StartLayer::onKeyReleased(int key, engine::KeyEvent* event) {
    if (key != engine::backKey)
        return;
    // Keeps the back key from reaching other listeners as well.
    event->stop();
    showQuitPopup();
}

void StartLayer::showQuitPopup() {
    const auto popup = zvui::GenericTwoButtonPopupV2::show(
        {.title = "Quit?", .text = "Do you want to quit the game?", .left = "YES", .right = "NO"},
        [](engine::Widget* button) {
            // Any other way of closing the popup leaves the game running.
            if (button && button->tag() == zvui::PopupButton::LEFT)
                engine::quit();
        });
    if (!popup)
        return;
    popup->setButtonZoomScale(ZvUI::buttonZoom);
    popup->setBGLayerOpacity(quitDimmer);
}
