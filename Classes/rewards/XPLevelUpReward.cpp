/*
 * Turns all waiting level-up events into a single payment and a single popup. The chips are summed
 * first, then the events are removed as part of the claim, and only then is the popup built. The
 * popup merely displays the sum, so nothing that happens to it changes what was paid.
 */
#include "Classes/rewards/XPLevelUpReward.h"

#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/scenefile/Timeline.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr uint8_t dimmerOpacity = 155;

constexpr const char* coinsFile = "csd_resources/ui/level_up/chips_collect.csb";
// The frame of the animation in which the first coins arrive at the player's balance.
constexpr int firstFrameAtWallet = 241;
// The frame of the animation in which the last coins arrive at the player's balance.
constexpr int lastFrameAtWallet = 285;

// Only reads the events. Two of them with 500 and 700 chips give 1200; other currencies are not
// counted.
int64_t pendingLevelUpChips() {
    int64_t sum = 0;
    for (const auto& event : FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::xpLevelUp))
        sum += GenericPrize::getCurrencyPrizeFromVector(event->rewards, static_cast<int32_t>(ECurrency::COIN));
    return sum;
}

// Animates coins that fly from the popup to the player's balance.
void playCoins(GenericTwoButtonPopupV2* popup) {
    engine::Node* coins = ZvUI::findNodeWithName(popup, "FileNode_2");
    // Started before the timeline is looked up, since the lookup only finds one that is already on
    // the node.
    ZvUI::runRepeatOrNonRepeatAnim(coins, coinsFile, true, false, "animation_coin_appear", "");
    engine::Timeline* timeline = ZvUI::getExistingTimelineOnNode(coins);
    const engine::Node* wallet = ZvUI::findNodeWithName(BaseSceneManager::getInst()->getScene(), "coin_bg");
    // Without a timeline or a balance on the current scene, the coins still fly, but along the
    // path in the animation file.
    if (timeline && wallet)
        ZvUI::setPositionInTimeline(
            timeline, firstFrameAtWallet, lastFrameAtWallet,
            coins->toLocal(wallet->parent()->toWorld(wallet->position() + engine::Vec2{-75, 5})));
}

} // namespace

void checkAndShowXPLevelUpRewardPopup() {
    const int64_t chips = pendingLevelUpChips();
    // Without chips there is no popup, and the events stay where they are.
    if (chips == 0)
        return;
    // Pay the reward before showing the popup, since the player may leave at any time.
    const auto takeEvents = [] {
        // The sum has to be taken before this, as the events are gone afterwards. Saving at once
        // keeps them from being loaded and paid again after a restart.
        FutureEventsManager::getInstance().clearAllFutureEventsByType(FutureEventTypes::xpLevelUp);
        FutureEventsManager::getInstance().saveToFile();
        return true;
    };
    GenericPrizeClaimHelper::claimOnce(takeEvents, {GenericPrize::of(ECurrency::COIN, chips)},
                                       ECurrencySource::XP_LEVEL_UP_REWARD);

    const auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup("csd_resources/ui/level_up/level_up_reward_popup.csb",
                                                                  PopupIDs::XP_LEVEL_UP_POPUP);
    // The claim has already been made here, so a missing popup costs the player only the display.
    if (!popup)
        return;
    ZvUI::setuiTextRecursive(
        popup, "reward_amount",
        Utils::int64ToCommaFormattedV2(chips, AppConfig::Ins().numericSystem) + translated(" CHIPS"), false, true);
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    // Neither a touch outside nor the back button closes the popup; it slides out by itself as
    // soon as it has slid in.
    popup->closeOnBackgroundTouch = false;
    popup->closeOnBack = false;
    popup->centerHorizonallyOnScreen();
    popup->setBGLayerOpacity(dimmerOpacity);
    // Captures a plain pointer, because the popup holds this callback and a counted reference to
    // itself would keep it alive forever.
    popup->slidInCallback = [popup = popup.get()] { popup->slideOut(); };
    playCoins(popup);
}
