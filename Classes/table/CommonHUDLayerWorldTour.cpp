/*
 * Shows the world tour's progress at the table: an icon with the current location's points, an
 * animation for each gain that counts, a message about a completed location, and two popups.
 * worldTourHudNode, set once the icon has loaded, decides whether a gain is shown on the icon or
 * in an animation of its own. The tutorial popup opens from the frame update, leads to the info
 * popup when its button is tapped, and is withdrawn once the player gains points. Whether it may
 * open depends on a member for this table and on a count in the user preferences, which have to be
 * changed together.
 */
#include "Classes/table/CommonHUDLayer.h"
#include "Classes/table/GameManager.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/UpperEdge.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

namespace {

constexpr const char* handPointerFile = "csd_resources/hand_pointer_green.csb";
constexpr const char* handPointerName = "hand_pointer";
constexpr const char* tutorialFile = "csd_resources/feature_sagamap/sagamap_popup_info_0.csb";
constexpr const char* onceAnimation = "non_repeat";

// Duration of the message that the location is complete.
constexpr float completeSeconds = 4.4f;

// Horizontal distance from the world tour's icon to the arrow with which the tutorial points at it.
constexpr float arrowOffset = 22;

std::string shortPoints(int64_t points) {
    return Utils::getShortStringFromInt64(points, 5, ENumericSystem::INTERNATIONAL);
}

// Sets the text before fitting it, since the scale depends on the new string. Use this for texts
// whose length varies with the language or the location.
void write(engine::Node* root, const std::string& name, const std::string& text) {
    ZvUI::setuiTextRecursive(root, name, text);
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(ZvUI::findNodeWithName(root, name), true);
}

// Returns how many of the gained points count. Points beyond what the location requires are lost.
int64_t countedGain(const SagaMapLocationInfo& location, int64_t pointsBefore, int64_t pointsGained) {
    // With 100 points required, 90 before and 25 gained, 115 is over 100, so only 10 count. With
    // 10 gained, 100 isn't over, so all 10 count. If there were already more points than required,
    // the result is negative, so callers test for more than 0.
    const int64_t required = location.pointsRequiredToComplete;
    return pointsBefore + pointsGained > required ? required - pointsBefore : pointsGained;
}

class InfoPopup : public zvui::GenericTwoButtonPopupV2 {
public:
    bool closesOnOwnTurn() const override { return true; }
    // If the player closes the popup, it slides out first. Otherwise it's closed because their turn has begun, so call
    // `madeWay`.
    void close(bool playSound) override {
        // The callback is copied into a local variable before the base class closes the popup. So
        // it runs even if madeWay is cleared in the meantime.
        if (const auto callback = slidingOut ? nullptr : madeWay)
            callback();
        zvui::GenericTwoButtonPopupV2::close(playSound);
    }

    // Called if the popup is closed because the player's turn has begun.
    std::function<void()> madeWay;

protected:
    // madeWay can hold a pointer to the table's layer, so it has to go together with the base
    // class's callbacks. Otherwise the popup could call a layer that no longer exists.
    void dropCallbacks() override {
        zvui::GenericTwoButtonPopupV2::dropCallbacks();
        madeWay = nullptr;
    }
};

// Shows a popup with its own scene file, without dimming the table. It stays until the player closes it or has to act.
engine::RefPtr<InfoPopup> showInfo(const std::string& file, const std::string& text) {
    const auto popup = engine::make<InfoPopup>();
    // A popup that can't load its scene is never handed to the popup manager, so callers only have
    // to check for null.
    if (!popup->initWithCSBAndText(file, text, "", "YES", "NO"))
        return nullptr;
    PopupManager::getInstance()->addPopup(popup);
    popup->setPopupMode(zvui::GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setCenterButtonText(translated("OK"));
    popup->setBGLayerOpacity(0);
    popup->setCloseOnButtonClick(false);
    return popup;
}

} // namespace

// Returns null unless a location is chosen, its data passes the check and the base package has
// been downloaded. Location 0 is valid (the tutorial is even limited to it), so only negative ids
// mean that there is none.
std::shared_ptr<SagaMapLocationInfo> CommonHUDLayer::getWorldTourLocation() {
    const SagaMapManager& worldTour = SagaMapManager::getInstance();
    if (worldTour.currentLocationId < 0 || !worldTour.sanityCheck() || !worldTour.isBasePackageAssetDownloaded(false))
        return nullptr;
    return worldTour.getLocation(worldTour.currentLocationId);
}

void CommonHUDLayer::addSagamapHUDIcon() {
    const auto location = getWorldTourLocation();
    if (!location)
        return;
    const auto icon =
        ZvUI::getAnimatedNodeFromTessel(SagaMapManager::getInstance().getPathForInGameHUDIcon(), "enter_anim");
    if (!icon)
        return;
    worldTourHudButton = ZvUI::findAndAttachTesselButtonV2(
        icon, "hud_button", [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    icon->setPosition(10, 10);
    addChild(icon);
    // Set only when the icon is in place. The other methods read null as "no icon at this table".
    worldTourHudNode = icon;
    const auto progress = UserSagaMapLocationManager::getInstance().getUserSagaMapLocationInfo(location->locationId);
    // The collected points are passed with zeros, so the texts before and after are the same, and
    // the check mark appears if the location was completed earlier. Without stored progress, the
    // scene file's own texts stay.
    if (progress)
        updateValuesInSagamapHUD(icon, *location, {progress->pointsCollected, 0, 0});
    SagaMapUIUtils::replaceTravelPointIconRecursive(icon, location->locationId);
}

// Fills in both the icon and the separate gain animation, which use the same node names. With 100
// points required, 90 before and 25 gained, the progress texts are made from 90 and 100, the gain
// is given as 10, and the check mark is visible.
void CommonHUDLayer::updateValuesInSagamapHUD(engine::Node* root, const SagaMapLocationInfo& location,
                                              const TravelPoints& won) {
    const int64_t required = location.pointsRequiredToComplete;
    const int64_t gained = countedGain(location, won.before, won.gained);
    const int64_t now = won.before + gained;
    const SagaMapManager& worldTour = SagaMapManager::getInstance();
    ZvUI::findAndSetNodeVisible(root, "check_mark", now >= required);
    write(root, "progress_text_before", worldTour.getProgressText(won.before, required));
    write(root, "progress_text_after", worldTour.getProgressText(now, required));
    ZvUI::setuiTextRecursive(root, "delta_points_text", "+" + shortPoints(gained));
    ZvUI::setuiTextRecursive(root, "pot_win_chip_amount", shortAmount(won.pot));
    ZvUI::setuiTextRecursive(root, "pot_win_points_amount", shortPoints(gained));
}

void CommonHUDLayer::onTravelPoints(int64_t locationId, const TravelPoints& won) {
    const auto location = SagaMapManager::getInstance().getLocation(locationId);
    if (!location)
        return;
    const int64_t gained = countedGain(*location, won.before, won.gained);
    // Only points that count end the tutorial. A win at a location that is already complete leaves
    // it alone.
    if (gained > 0)
        endSagamapTutorial();
    // Holds copies of the numbers, because it may run as an animation's callback, long after this
    // method has returned.
    const auto checkComplete = [this, now = won.before + gained, required = location->pointsRequiredToComplete] {
        if (now >= required)
            showLocationComplete();
    };
    if (worldTourHudNode) {
        updateValuesInSagamapHUD(worldTourHudNode, *location, won);
        // The hand pointer is added from the animation's callback, so it doesn't compete with the
        // bounce. The check for completion doesn't wait for it.
        if (gained > 0)
            ZvUI::runRepeatOrNonRepeatAnim(worldTourHudNode, SagaMapManager::getInstance().getPathForInGameHUDIcon(),
                                           true, false, "bounce_anim", "",
                                           [this] { addOrRemoveHandPointerOnSagamapHUD(true); });
        checkComplete();
    } else if (gained > 0) {
        const auto animation = ZvUI::getAnimatedNodeFromTessel(
            SagaMapManager::getInstance().getPathForPointsGainCSBV3(), onceAnimation, false, true, checkComplete);
        // Without an animation, nothing would call checkComplete later, so it's called here.
        // Otherwise the message would be lost.
        if (!animation)
            return checkComplete();
        updateValuesInSagamapHUD(animation, *location, won);
        animation->setPosition(100, AppConfig::Ins().screenSize.height - 100);
        addChild(animation);
    }
}

void CommonHUDLayer::showLocationComplete() {
    // The flag is set before the wait, so another gain during that time doesn't queue a second
    // message.
    if (std::exchange(locationCompleteShown, true))
        return;
    // Wait until the upper edge of the screen is free, since the name of the winning hand is shown there first.
    UpperEdge::whenFree(this, UpperEdge::LEAGUE, completeSeconds, [this] {
        const auto animation = ZvUI::getAnimatedNodeFromTessel(
            SagaMapManager::getInstance().getPathForInGameLocationCompleteCSB(), onceAnimation, false, true);
        if (!animation)
            return;
        LocalizationManager::getInstance().translateNodeRecursive(animation);
        const engine::Size screen = AppConfig::Ins().screenSize;
        // Centers the message along the upper edge: on a screen 1000 wide, a node 400 wide is
        // placed at x = 300.
        animation->setPosition((screen.width - animation->size().width) / 2, screen.height - animation->size().height);
        addChild(animation);
        UpperEdge::hideBelowPopups(*animation);
    });
}

void CommonHUDLayer::addOrRemoveHandPointerOnSagamapHUD(bool add) {
    if (!worldTourHudNode)
        return;
    // The hand is looked up by name each time instead of being kept in a member, so there's no
    // pointer that could become stale when the icon or the hand is removed.
    engine::Node* pointer = worldTourHudNode->child(handPointerName);
    if (!add) {
        if (pointer)
            pointer->removeFromParent();
        return;
    }
    // The pointer shows new players that they can tap the icon. Those who have done so before don't need it.
    if (pointer ||
        GameUserPreferences::Inst().getIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_SAGAMAP_HUD_CLICKED, 0) != 0)
        return;
    const auto hand = ZvUI::getAnimatedNodeFromTessel(handPointerFile, "animation0", true);
    if (!hand)
        return;
    // The lookup above depends on this name. Without it, each bounce would add another hand, and
    // none could be removed.
    hand->setName(handPointerName);
    hand->setScale(0.6f);
    hand->setPosition(0.8f * worldTourHudNode->size().width, 0.4f * worldTourHudNode->size().height);
    worldTourHudNode->addChild(hand);
}

void CommonHUDLayer::checkAndShowSagamapInfoPopup() {
    const std::string file = SagaMapManager::getInstance().getPathForInGameInfoPopup();
    const auto location = getWorldTourLocation();
    if (!location || !engine::files::exists(file))
        return;
    const auto popup = showInfo(file, "");
    if (!popup)
        return;
    // Captures the location by reference, so it mustn't outlive this method.
    const auto reward = [&location](ECurrency currency) {
        return GenericPrize::getCurrencyPrizeFromVector(location->completionRewards, static_cast<int32_t>(currency));
    };
    const int64_t gems = reward(ECurrency::GEMS);
    write(popup, "chips_amount_text", shortAmount(reward(ECurrency::COIN)) + translated(" CHIPS"));
    write(popup, "gems_amount_text", shortAmount(gems) + translated(gems > 1 ? " GEMS" : " GEM"));
    write(popup, "location_name", translated("WORLD TOUR INFO- ") + location->getVisibleNameCaps());
    SagaMapUIUtils::replaceTravelPointIconRecursive(worldTourHudNode, location->locationId);
    SagaMapUIUtils::replaceTravelPointIconRecursive(popup, location->locationId);
}

void CommonHUDLayer::checkAndShowSagamapTutorialPopup() {
    // This runs in every frame, so do the cheap checks first. The tutorial points at the icon, so it isn't shown
    // without one.
    if (tutorialShownThisTable || !worldTourHudButton || !gameManager || !gameManager->currentGameState ||
        gameManager->gameId != EGameId::POKER || isOwnTurn())
        return;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (preferences.getIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 0) > 0)
        return;
    const auto location = getWorldTourLocation();
    if (!location || location->locationId != 0 || location->locationType != ESagaMapLocationType::PATH)
        return;
    // Both marks are set before the scene file is checked and loaded. If that fails, the attempt
    // isn't repeated in every frame.
    tutorialShownThisTable = true;
    preferences.incrementIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 0);
    if (!engine::files::exists(tutorialFile))
        return;
    const auto popup = showInfo(tutorialFile, "title");
    if (!popup)
        return;
    tutorialPopup = engine::NodeHandle(popup.get());
    // The player hasn't read the popup, so show it again after their turn.
    popup->madeWay = [this] {
        // Both have to be reset, since either one alone would keep the popup from opening again.
        tutorialShownThisTable = false;
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 0);
    };

    if (const engine::Node* arrow = ZvUI::findNodeWithName(popup, "arrow_node")) {
        const engine::Node* bg = arrow->parent();
        const engine::Vec2 icon = worldTourHudButton->toWorld({worldTourHudButton->size().width, 0});
        // Only the horizontal distance matters. If the target is at x = 40 in the background's
        // coordinates and the arrow at 65, the shift is -25. All children move by it, so the arrow
        // keeps its place relative to the text.
        const float shift = bg->toLocal({icon.x + arrowOffset, icon.y}).x - arrow->position().x;
        for (const auto& part : bg->children())
            part->setPositionX(part->position().x + shift);
    }
    // The callback captures a plain pointer. A counted reference stored inside the popup itself
    // would keep it alive forever.
    popup->setClaimCallbackType2([this, popup = popup.get()](engine::Widget* button) {
        if (button->tag() != zvui::PopupButton::CENTER)
            return;
        // Sliding out marks the popup as closed by the player, so madeWay isn't called and the
        // tutorial counts as seen.
        popup->slideOut();
        checkAndShowSagamapInfoPopup();
    });
}

// Closes the tutorial and never opens it again. Called when the player gains travel points, since the animation of the
// gain shows what the tutorial explains, and the tutorial would cover it.
void CommonHUDLayer::endSagamapTutorial() {
    // Stored even if the tutorial hasn't been shown yet, so it won't open later either.
    GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_TUTORIAL_POPUP_SEEN, 1);
    // The handle yields null if there's no popup to close. It only ever refers to an InfoPopup,
    // which makes the cast valid. The popup slides out instead of closing directly, since madeWay
    // would set the count back to 0.
    if (auto* popup = static_cast<InfoPopup*>(tutorialPopup.get()))
        popup->slideOut();
}
