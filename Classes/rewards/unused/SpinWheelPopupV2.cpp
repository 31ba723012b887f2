/*
 * Runs a prize wheel that costs gems and wins chips, with a super spin that multiplies the slices
 * by 100 for two minutes after a purchase. init() fixes the price, the multiplier and the slices.
 * startSpin() checks the gems, rotateWheel() draws the slice, reserves the win and takes the gems,
 * and onSpinComplete() offers the win for collection once the wheel stops. In between, isSpinning
 * blocks the buttons. A purchase stores its time in the preferences and opens the popup anew,
 * which then comes up in super mode.
 */
#include "Classes/rewards/unused/SpinWheelPopupV2.h"

#include "Classes/platform/FirebaseHelper.h"
#include "Classes/rewards/PendingChips.h"
#include "Classes/rewards/SpinWheelParts.h"
#include "Classes/rewards/SpinWheelTurn.h"
#include "Classes/store/EInAppType.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/world_tour/FameSystemController.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"

using GameUserPreferencesKeys::SPIN_WHEEL_UPDATION_TIMESTAMP;

namespace {

constexpr int64_t usualSlices[] = {100'000, 25'000, 5'000, 50'000, 10'000, 75'000, 10'000, 50'000, 25'000, 5'000};
constexpr int64_t teenPattiSlices[] = {50'000, 5'000, 10'000, 15'000, 5'000, 10'000, 15'000, 10'000, 5'000, 10'000};

// The cost of a super spin in gems. The purchase of the super spin brings the same number of gems.
constexpr int64_t superSpinCostInGems = 5;
constexpr int64_t superSpinRewardMultiplier = 100;
constexpr int64_t superSpinDurationInSecs = 120;
constexpr int64_t xpForASpin = 2;

constexpr auto fameBenefit = FameSystemController::ECurrencyLevelBenefits::EXTRA_PERCENT_SPIN_WHEEL;

UserCurrencyManager& wallet() {
    return UserCurrencyManager::getInstance();
}

// Stores when the super spin began. init() writes -1 once it's over.
void setSuperSpinTime(int64_t seconds) {
    GameUserPreferences::Inst().setInt64ForKey(SPIN_WHEEL_UPDATION_TIMESTAMP, seconds);
}

// Returns the store's item for the super spin. It's sold as an item of type PIGGY_BANK.
const InAppItemV2* getSuperSpinInAppItem() {
    const auto items = InAppItemsManagerV2::getInstance().getAllItems(EInAppType::PIGGY_BANK);
    // Null if the store has no such item. The callers then leave the price text alone or ignore
    // the tap or purchase.
    return items.empty() ? nullptr : items.front();
}

} // namespace

engine::RefPtr<SpinWheelPopupV2> SpinWheelPopupV2::show() {
    const auto popup = create();
    if (popup && PopupManager::getInstance())
        PopupManager::getInstance()->addPopup(popup);
    return popup;
}

engine::RefPtr<SpinWheelPopupV2> SpinWheelPopupV2::create() {
    return engine::makeAndInit<SpinWheelPopupV2>();
}

bool SpinWheelPopupV2::isSuperSpinActive() {
    // With a start at second 1000, the super spin is active up to second 1119 and over from 1120.
    return GameClock::secondsSince(SPIN_WHEEL_UPDATION_TIMESTAMP) < superSpinDurationInSecs;
}

bool SpinWheelPopupV2::init() {
    // Price and multiplier are chosen once, here. They stay the same for as long as this popup is
    // open, even if the two minutes end meanwhile.
    if (isSuperSpinActive()) {
        spinCostInGems = superSpinCostInGems;
        rewardMultiplier = superSpinRewardMultiplier;
    } else if (GameClock::isServerTimeKnown()) {
        // Forget the start only when the server's time is known. Without it, the check above can't
        // prove that the super spin is over, and a paid one would be lost.
        setSuperSpinTime(-1);
    }
    // Both tables must have the same length. Only then does the choice yield a reference to an
    // array, which std::begin and std::end need; with different lengths it would decay to a
    // pointer and not compile.
    const auto& values = isTeenPattiEdition() ? teenPattiSlices : usualSlices;
    sliceValues.assign(std::begin(values), std::end(values));
    fameExtraPercent = FameSystemController::getInstance().getExtraPercentForFameLevel(fameBenefit);
    // The fields above must be set first, because extractElementsFromCSB() writes the slices and
    // the price into the layout.
    if (!SlideInPopup::init())
        return false;
    balanceChanged = SpinWheelParts::showGemBalance(this);
    // The lambda captures this popup, so the connection is kept in a member and ends with it.
    purchased = SignalManager::onPurchaseSuccess.connect([this](const std::string& id) { onPurchase(id); });
    return true;
}

std::string SpinWheelPopupV2::getCSBFilePath() {
    return isSuperSpinActive() ? "csd_resources/spinwheel_popup_super.csb"
                               : "csd_resources/spinwheel_popup_regular.csb";
}

void SpinWheelPopupV2::extractElementsFromCSB() {
    wheelPanel = ZvUI::findNodeWithName(bgNode, "panel_spin_wheel");
    previewWindow = ZvUI::findNodeWithName(bgNode, "panel_super_spin_preview_window");
    wheel = ZvUI::findNodeWithName(wheelPanel, "panel_wheel");
    pointer = ZvUI::findNodeWithName(wheelPanel, "pointer_sprite");
    spinButton = attachButton("button_spin");
    previewButton = attachButton("preview_button");
    purchaseButton = attachButton("purchase_button");
    // The layouts contain these parts, but this wheel has no use for them, so hide them wherever
    // they occur.
    for (const char* later : {"bet_panel", "FileNode_battle_pass_bonus_holder"})
        for (engine::Node* node : ZvUI::findAllNodesWithName(bgNode, later))
            node->setVisible(false);

    const std::string factor = SpinWheelParts::times(superSpinRewardMultiplier);
    const std::string time = Utils::int64SecondsToMinsOrHrsOrDays(superSpinDurationInSecs, 59, 47);
    fillPanel(wheelPanel, "Upgrade the \nspin wheel \nwith " + factor + "\nRewards \nfor " + time + "!");
    fillPanel(previewWindow, "Upgrade the \nSpin Wheel \nwith " + factor + " Rewards\nfor " + time + " and\nget " +
                                 std::to_string(superSpinCostInGems) + " Free\nGems");
    // The real button shows the price of the current mode, 1 or 5 gems. The button in the preview
    // shows 5 in both modes.
    ZvUI::setuiTextRecursive(spinButton, "text", SpinWheelParts::spinFor(spinCostInGems));
    ZvUI::setuiTextRecursive(ZvUI::findNodeWithName(previewWindow, "button_spin_preview"), "text",
                             SpinWheelParts::spinFor(superSpinCostInGems));
    if (const InAppItemV2* item = getSuperSpinInAppItem())
        ZvUI::setuiTextRecursive(purchaseButton, "text", item->getPriceStr());
    if (previewWindow)
        previewWindow->setVisible(false);
}

void SpinWheelPopupV2::fillPanel(engine::Node* panel, const std::string& offer) {
    // The preview shows the super wheel even while the normal one is active. A slice of 25,000
    // then appears with the factor 100 in the preview and the factor 1 in the main panel.
    const bool isSuper = panel == previewWindow || isSuperSpinActive();
    SpinWheelParts::writeSlices(panel, sliceValues, isSuper ? superSpinRewardMultiplier : 1);
    ZvUI::findAndSetNodeVisible(panel, "image_super_spin_outer_ring", isSuper);
    ZvUI::findAndSetNodeVisible(panel, "image_regular_spin_outer_ring", !isSuper);
    engine::Node* fame = ZvUI::findNodeWithName(panel, "FileNode_fame_bonus_holder");
    FameSystemController::getInstance().updateFameBonusHolder(fame, fameBenefit);
    ZvUI::findAndSetNodeVisible(fame, "Image_2", false);

    engine::Node* info = ZvUI::findNodeWithName(panel, "super_spin_info_panel");
    ZvUI::setuiTextRecursive(info, "text_multiplier", SpinWheelParts::times(superSpinRewardMultiplier));
    ZvUI::findAndSetNodeVisible(info, "details", false);
    ZvUI::findAndSetNodeVisible(info, "text_info", true);
    ZvUI::setuiTextRecursive(info, "text_info", offer, true);
}

void SpinWheelPopupV2::runRepeatOrNonRepeatAnim() {
    SlideInPopup::runRepeatOrNonRepeatAnim();
    SpinWheelParts::runLamps(isPreviewOpen ? previewWindow : wheelPanel, isSuperSpinActive());
}

void SpinWheelPopupV2::update(float dt) {
    // The pointer follows the angle of the wheel, so it needs moving only during a turn.
    if (isSpinning)
        SpinWheelTurn::movePointer(pointer, wheel->rotation());
    SlideInPopup::update(dt);
}

void SpinWheelPopupV2::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || !sender)
        return;
    // During a turn, a tap on the close button is only answered with refuseToQuit() and other taps
    // are dropped. So a second spin can't start, and the popup stays until onSpinComplete() has
    // run.
    if (isSpinning) {
        if (sender == closeButton)
            SpinWheelParts::refuseToQuit();
    } else if (sender == closeButton) {
        // The first tap leaves the preview, and only the next one closes the popup.
        if (isPreviewOpen)
            closePreview();
        else
            close(true);
    } else if (sender == spinButton) {
        startSpin();
    } else if (sender == previewButton) {
        openPreview();
    } else if (sender == purchaseButton) {
        // This only starts the payment. Its success arrives later as a signal in onPurchase().
        if (const InAppItemV2* item = getSuperSpinInAppItem())
            PurchaseHelper::getInstance().payForProductId(item->getProductId(), item->getValidatedByServer());
    }
}

void SpinWheelPopupV2::startSpin() {
    // A balance equal to the price is enough: 5 gems pay for a super spin.
    if (wallet().getUserBalance(ECurrency::GEMS) < spinCostInGems) {
        SpinWheelParts::offerGems("Not enough gems!");
        return;
    }
    spinButton->setEnabled(false);
    rotateWheel();
    FirebaseHelper::getInstance().setLastGamePlayed(EGameId::SPIN_WHEEL);
}

void SpinWheelPopupV2::rotateWheel() {
    // The slice is drawn before the wheel turns. The wheel must stop on that slice, because
    // onSpinComplete() works out the win from the final angle, and it has to equal the amount
    // reserved below.
    const int drawn = SpinWheelTurn::start(wheel, [this] { onSpinComplete(); });
    isSpinning = true;
    {
        // Reserve the win now, so that the player gets it even if the app is killed before the wheel stops.
        const GameUserPreferences::OneWrite together;
        // The reserved win and the payment share one write, so that neither is stored without the
        // other.
        PendingChips::add(getWinAt(drawn));
        wallet().changeUserBalance(ECurrency::GEMS, -spinCostInGems, ECurrencySource::SPIN_WHEEL_TICKET);
    }
    SignalManager::onAssetDownloadApportunity();
}

int64_t SpinWheelPopupV2::getWinAt(int slice) const {
    const int64_t reward = rewardMultiplier * sliceValues[static_cast<size_t>(slice)];
    // A slice of 25,000 with an extra of 15 percent gives 25,000 + 3,750 = 28,750, and in a super
    // spin 2,500,000 + 375,000 = 2,875,000. The slices are multiples of 100, so the division
    // leaves no remainder.
    return reward + reward * fameExtraPercent / 100;
}

int SpinWheelPopupV2::getCurrentSliceIndex() const {
    return SpinWheelTurn::sliceAt(wheel->rotation());
}

void SpinWheelPopupV2::onSpinComplete() {
    spinButton->setEnabled(true);
    isSpinning = false;
    const int64_t total = getWinAt(getCurrentSliceIndex());
    // The callback may run after this method has returned, so it holds its own copy of the total.
    // It pays out what rotateWheel() reserved, while the XP below is given without waiting for it.
    SpinWheelParts::showWin(total, [total] { PendingChips::pay(total, ECurrencySource::SPIN_WHEEL); });
    wallet().changeUserBalance(ECurrency::XP, xpForASpin, ECurrencySource::SPIN_WHEEL);
    FirebaseHelper::getInstance().logMiniGamePlayed(EGameId::SPIN_WHEEL, "spin_complete", total, 0);
}

void SpinWheelPopupV2::onPurchase(const std::string& productId) {
    const InAppItemV2* item = getSuperSpinInAppItem();
    // The signal reports purchases of other products, too.
    if (!item || item->getProductId() != productId)
        return;
    {
        const GameUserPreferences::OneWrite together;
        // The start time and the gems are saved together. The gems cover exactly one super spin.
        setSuperSpinTime(GameClock::now());
        wallet().changeUserBalance(ECurrency::GEMS, superSpinCostInGems, ECurrencySource::SPIN_WHEEL_TICKET);
    }
    // Price, multiplier and layout are chosen when a popup is created, so this one is replaced.
    // The start time must be stored by then, or the new one would open in normal mode.
    close(true);
    show();
}

void SpinWheelPopupV2::openPreview() {
    isPreviewOpen = true;
    previewWindow->setVisible(true);
    // Runs after the opening animation and switches to the one for the open preview. If the
    // opening animation can't be played, it's called directly, so that the preview still gets
    // there.
    const auto goOn = [this] {
        bgNode->stopAll();
        ZvUI::runRepeatOrNonRepeatAnim(bgNode, getCSBFilePath(), false, true, "", "animation_preview_0");
    };
    if (!ZvUI::runRepeatOrNonRepeatAnim(bgNode, getCSBFilePath(), true, false, "animation_preview", "", goOn))
        goOn();
}

void SpinWheelPopupV2::closePreview() {
    // Must be reset before goOn runs, because runRepeatOrNonRepeatAnim() uses it to choose the
    // panel whose lamps run. The window itself stays visible until the animation back has ended.
    isPreviewOpen = false;
    const auto goOn = [this] {
        runRepeatOrNonRepeatAnim();
        previewWindow->setVisible(false);
    };
    if (!ZvUI::runRepeatOrNonRepeatAnim(bgNode, getCSBFilePath(), true, false, "animation_back", "", goOn))
        goOn();
}
