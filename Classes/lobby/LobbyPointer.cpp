/*
 * Shows one animated hand in the lobby that points at what the player should tap next. The
 * constructor creates the hand and connects it to a signal and to the scrolling of the strip; both
 * lead to checkAndShowFUEAnimation(). That function has placePointer() look for a target, and
 * hides the hand if there is none. The position is computed anew each time, so nothing about the
 * current hint is stored here.
 */
#include "Classes/lobby/LobbyPointer.h"

#include "Classes/buy_in/WayToTable.h"
#include "Classes/lobby/LobbyProfile.h"
#include "Classes/lobby/MainMenuScrollView.h"
#include "Classes/social/FUEHelper.h"
#include "Classes/ui/FreeGifts.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/Decoration.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ScrollView.h"

namespace {

// Height of the hand, below its fingertip.
constexpr float handHeight = 96;

// Returns the icon that leads to free chips, or null if there are none now.
const engine::Node* findFreeChips(engine::Node* lobby) {
    const std::string name = FreeGifts::findIcon(ECurrency::COIN);
    engine::Node* icon = name.empty() ? nullptr : ZvUI::findOptional(lobby, name);
    // Most icons are a node with a button in it.
    engine::Node* button = icon ? icon->child("button") : nullptr;
    // An icon without such a button is the target itself.
    return button ? button : icon;
}

} // namespace

LobbyPointer::LobbyPointer(engine::Node* layer, MainMenuScrollView* strip, const LobbyProfile& player)
    : lobby(layer), scrollView(strip), profile(player) {
    const auto pointer = ZvUI::getAnimatedNodeFromTessel(isTeenPattiEdition() ? "csd_resources/hand_pointer_yellow.csb"
                                                                              : "csd_resources/hand_pointer_green.csb",
                                                         "animation0", true);
    // Without its scene file there is no hand, so nothing is connected either.
    if (!pointer)
        return;
    Decoration::mark(pointer);
    lobby->addChild(pointer);
    fuePointer = pointer;
    // Both callbacks capture `this`, so this object must stay at its address for as long as they
    // can be called.
    ZvSignalConnectionControllerNode::listen(fuePointer, SignalManager::refreshFUEPointer,
                                             [this] { checkAndShowFUEAnimation(); });
    // The tiles move with the strip, so the hand has to follow them.
    if (scrollView)
        scrollView->getInnerScrollView()->onScroll([this](engine::ScrollView*) { checkAndShowFUEAnimation(); });
}

void LobbyPointer::checkAndShowFUEAnimation() {
    if (fuePointer)
        fuePointer->setVisible(placePointer());
}

// Returns true in all cases, so that placePointer() can place the hand and report success in one
// statement. It needs the hand, which checkAndShowFUEAnimation() has checked.
bool LobbyPointer::pointAt(engine::Vec2 point, bool ring) {
    fuePointer->setPosition(point);
    // Near the lower edge of the screen, the hand points from above.
    fuePointer->setScaleY(point.y < handHeight ? -1 : 1);
    if (engine::Node* circle = fuePointer->descendant("fue_pointer_node/circle_node"))
        circle->setVisible(ring);
    return true;
}

// The order of the checks is their priority: the first hint that applies and has a target wins.
bool LobbyPointer::placePointer() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    // Origin of the strip's content on the screen, including how far it's scrolled. With the strip
    // at (0, 300) and its content at (-100, 0), it's (-100, 300), and the offset {250, -70} below
    // points at (150, 230).
    const engine::Vec2 strip =
        scrollView ? scrollView->position() + scrollView->getInnerScrollView()->innerPosition() : engine::Vec2{};
    const auto find = [this](const std::string& name) { return ZvUI::findOptional(lobby, name); };

    // Players who are out of chips need new ones first.
    const bool isBroke = WayToTable::isBroke();
    // If there are no free chips now, the search goes on, but the main game's tile is left out for
    // players without chips.
    if (const engine::Node* gift = isBroke ? findFreeChips(lobby) : nullptr)
        return pointAt(gift->toWorld({gift->size().width / 2, gift->size().height / 2}), true);

    FUEHelper& rules = FUEHelper::getInstance();
    // Point at the edition's main game, if it has a tile. The hint ends when the player taps that tile.
    if (!isBroke && rules.shouldShowForPokerOnlineTile() &&
        find(EMainMenuCenterButtonType::getString(EMainMenuCenterButtonType::getMainGame())))
        return pointAt(strip + engine::Vec2{250, -70}, true);
    if (rules.shouldShowForSecretGift())
        return pointAt({screen.width / 2 - 180, screen.height / 2 - 240}, true);
    // This has to come before the next check, since it can activate the tutorial that the check
    // asks about.
    rules.checkAndActivateEditProfileTutorial();
    if (profile.picture() && rules.shouldShowOnDashboardForProfileEditing())
        return pointAt(profile.picture()->toWorld({170, 30}), false);
    if (rules.shouldShowForFameSystemPanel())
        if (const engine::Node* fame = find("FileNode_layer_mainmenu_fame_stats_v2"))
            return pointAt(fame->toWorld({100, 15}), false);
    if (rules.shouldShowForSagaMapTile() &&
        find(EMainMenuCenterButtonType::getString(EMainMenuCenterButtonType::SAGAMAP)))
        return pointAt(strip + engine::Vec2{480, -70}, false);
    // The quest icon can exist but be hidden, and the hand mustn't point at an empty place.
    const engine::Node* quests = rules.shouldShowPointerOnQuestIcon() ? find("quest_node") : nullptr;
    if (const engine::Node* button = quests && quests->visible() ? quests->child("button") : nullptr)
        return pointAt(button->toWorld({button->size().width / 2, button->size().height * 0.6f}), false);
    return false;
}
