#include "Classes/quests/BattlePassUIHelper.h"
#include "Classes/rewards/PendingChips.h"
#include "Classes/rewards/SpinWheelParts.h"
#include "Classes/rewards/SpinWheelPopupV3.h"
#include "Classes/rewards/SpinWheelRules.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/world_tour/FameSystemController.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvHUDWalletAnimationHandler.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/EBattlePassLevelBenefits.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "zvui/ZvSpinWheelControllerNode.h"

using namespace SpinWheelRules;
using namespace SpinWheelParts;

namespace {

constexpr const char* superMultiplier = "reward_multiplier_text";

} // namespace

std::string SpinWheelPopupV3::getCSBFilePath() {
    return isSuperSpinMode ? "csd_resources/spinwheel_popup_super.csb" : "csd_resources/spinwheel_popup_regular.csb";
}

void SpinWheelPopupV3::extractElementsFromCSB() {
    extractWheel();
    extractPreview();
}

void SpinWheelPopupV3::extractWheel() {
    wheelPanel = ZvUI::findNodeWithName(bgNode, "panel_spin_wheel");
    if (!wheelPanel)
        return;
    const auto controller = ZvSpinWheelControllerNode::create(
        getRotationTimesInSecs(), getNumOfFullCircleRotation(), slices, std::vector<int32_t>(slices, 100),
        "sounds/wheel_click.mp3", "panel_wheel", "pointer_sprite");
    wheel = controller.get();
    wheel->eventCallback = [this](auto*, ZvSpinWheelControllerNode::EEventType event, int64_t slice) {
        if (event == ZvSpinWheelControllerNode::EEventType::SPIN_STARTED)
            onSpinStart();
        else
            onSpinComplete(slice);
    };
    wheelPanel->addChild(controller);

    fillCommonParts(wheelPanel);
    updateSuperSpinEndsInTimer();
    ZvUI::findAndSetNodeVisible(wheelPanel, "image_super_spin_outer_ring", isSuperSpinMode);
    ZvUI::findAndSetNodeVisible(wheelPanel, "image_regular_spin_outer_ring", !isSuperSpinMode);
    spinButton = attachButton("button_spin");
    betUpButton = attachButton("button_bet_multiplier_up");
    betDownButton = attachButton("button_bet_multiplier_down");
    updateStartSpinButtonText();
    checkAndSetDisableBetMultiplierButtons();
    previewButton = attachButton("preview_button");
}

void SpinWheelPopupV3::extractPreview() {
    previewWindow = ZvUI::findNodeWithName(bgNode, "panel_super_spin_preview_window");
    if (!previewWindow)
        return;
    fillCommonParts(previewWindow);
    purchaseButton = attachButton("purchase_button");
    if (const InAppItemV2* item = getSuperSpinInAppItem())
        ZvUI::setuiTextRecursive(purchaseButton, "text", item->getPriceStr());
    ZvUI::setuiTextRecursive(ZvUI::findNodeWithName(previewWindow, "button_spin_preview"), "text",
                             spinFor(superSpinCostInGems), false, true);
    ZvUI::findAndSetNodeVisible(previewWindow, "image_super_spin_outer_ring", true);
    ZvUI::findAndSetNodeVisible(previewWindow, "image_regular_spin_outer_ring", false);
}

void SpinWheelPopupV3::fillCommonParts(engine::Node* panel) {
    engine::Node* fame = ZvUI::findNodeWithName(panel, "FileNode_fame_bonus_holder");
    FameSystemController::getInstance().updateFameBonusHolder(
        fame, FameSystemController::ECurrencyLevelBenefits::EXTRA_PERCENT_SPIN_WHEEL);
    engine::Node* pass = ZvUI::findNodeWithName(panel, "FileNode_battle_pass_bonus_holder");
    BattlePassUIHelper::getInstance().updateBattlePassBonusHolder(pass, EBattlePassLevelBenefits::wheelExtraPercent);
    for (engine::Node* holder : {fame, pass})
        ZvUI::findAndSetNodeVisible(holder, "Image_2", false);
    updateLabelsOnWheel(panel);
    ZvUI::setuiTextRecursive(ZvUI::findNodeWithName(panel, "image_rewards"), superMultiplier,
                             times(superSpinRewardMultiplier));
    fillSuperSpinInfo(ZvUI::findNodeWithName(panel, "super_spin_info_panel"));
}

void SpinWheelPopupV3::fillSuperSpinInfo(engine::Node* panel) {
    ZvUI::setuiTextRecursive(panel, "text_multiplier", times(superSpinRewardMultiplier));
    ZvUI::setuiTextRecursive(panel, "text_time", Utils::int64SecondsToMinsOrHrsOrDays(superSpinDurationInSecs, 59, 47));
    ZvUI::setuiTextRecursive(panel, "text_gem_amount", "+" + std::to_string(superSpinPurchaseGems));
}

void SpinWheelPopupV3::updateLabelsOnWheel(engine::Node* panel) {
    writeSlices(panel, sliceValues, isSuperSpinMode || panel == previewWindow ? superSpinRewardMultiplier : 1);
}

void SpinWheelPopupV3::updateSuperSpinEndsInTimer() {
    auto* label = ZvUI::find<engine::Text>(wheelPanel, "season_end_timer");
    const int64_t left = GameClock::secondsUntil(getSuperSpinPurchaseTimeStampInSecs() + superSpinDurationInSecs);
    if (!label)
        return;
    if (left < 1) {
        label->setString("00:00");
        return;
    }
    ZvTimerControllerNode::run(label, left, ZvTimerControllerNode::TWO_ELEMENTS, [label](ZvTimerControllerNode*) {
        label->setVisible(true);
        label->setString("--:--");
    });
}

void SpinWheelPopupV3::updateStartSpinButtonText() {
    ZvUI::setuiTextRecursive(spinButton, "text", spinFor(spinCost()), false, true);
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(spinButton, true);
    ZvUI::setuiTextRecursive(wheelPanel, "bet_text", "x " + std::to_string(getBetMultiplier()));
}

void SpinWheelPopupV3::checkAndSetDisableBetMultiplierButtons() {
    if (!betUpButton || !betDownButton)
        return;
    betUpButton->setEnabled(betMultiplierIndex + 1 < std::size(betMultipliers));
    betDownButton->setEnabled(betMultiplierIndex > 0);
}

void SpinWheelPopupV3::setButtonsEnabled(bool enabled) {
    for (engine::Button* button : {spinButton, betUpButton, betDownButton})
        if (button)
            button->setEnabled(enabled);
    if (enabled)
        checkAndSetDisableBetMultiplierButtons();
}

void SpinWheelPopupV3::runRepeatOrNonRepeatAnim() {
    SlideInPopup::runRepeatOrNonRepeatAnim();
    runBulbAnimations();
}

// Animates the lamps around the visible wheel: the player's own, or the one in the preview of the super spin.
void SpinWheelPopupV3::runBulbAnimations() {
    runLamps(isPreviewOpen ? previewWindow : wheelPanel, isSuperSpinMode);
}

void SpinWheelPopupV3::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || !sender)
        return;
    const bool turning = wheel && wheel->isSpinning();
    if (sender == closeButton) {
        if (turning)
            refuseToQuit();
        else if (isPreviewOpen)
            closePreview();
        else
            close(true);
    } else if (sender == betUpButton || sender == betDownButton) {
        changeBet(sender == betUpButton);
    } else if (turning) {
        return;
    } else if (sender == spinButton) {
        startSpin();
    } else if (sender == purchaseButton) {
        purchaseSuperSpin();
    } else if (sender == previewButton && !AppConfig::isPurchaseBannedInLocale()) {
        openPreview();
    }
}

void SpinWheelPopupV3::openPreview() {
    isPreviewOpen = true;
    const auto goOn = [this] {
        bgNode->stopAll();
        runBulbAnimations();
        ZvUI::runRepeatOrNonRepeatAnim(bgNode, getCSBFilePath(), false, true, "", "animation_preview_0");
    };
    if (!ZvUI::runRepeatOrNonRepeatAnim(bgNode, getCSBFilePath(), true, false, "animation_preview", "", goOn))
        goOn();
}

void SpinWheelPopupV3::closePreview() {
    isPreviewOpen = false;
    // Stop the looping animation, which would show the preview of the super spin again.
    bgNode->stopAll();
    if (!ZvUI::runRepeatOrNonRepeatAnim(bgNode, getCSBFilePath(), true, false, "animation_back", "",
                                        [this] { runBulbAnimations(); }))
        runBulbAnimations();
}

void SpinWheelPopupV3::showRewardPopupForSuperSpin(const Win& win) {
    isPrizeOpen = true;
    showWin(win.chips, [wheelPopup = engine::RefPtr<SpinWheelPopupV3>(this), win] {
        wheelPopup->isPrizeOpen = false;
        PendingChips::pay(win.chips, ECurrencySource::SPIN_WHEEL, win.bonus);
        wheelPopup->reopenIfUpgraded();
    });
}

void SpinWheelPopupV3::showRewardCollectAnimation(int64_t total) {
    engine::Node* start = ZvUI::findNodeWithName(this, "wheel_position_node");
    if (!start || total < 1)
        return;
    const int64_t before = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
    ZvHUDWalletAnimationHandler::getInstance().showCurrencyFlySmall(
        BaseSceneManager::getInst()->getToastLayer(), start, {start->size().width / 2, start->size().height / 2},
        nullptr, {}, 1, ECurrency::COIN, before, before + total);
}
