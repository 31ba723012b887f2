/*
 * Fills the tiles of the list, handles their buttons and animates progress and rewards.
 * updateRunningQuestTile() finds the quest through the tile's index and passes the tile on to
 * helpers for buttons, progress, rewards and timer. The skip and purchase buttons check the
 * balance first and open either a dialog or an offer for the missing amount. claim() books the
 * reward and then works on a schedule: the reward flies at once, the tile looks claimed after
 * three seconds, and the list may be rebuilt after four. It uses claimSeconds to make update()
 * wait that long.
 */
#include "Classes/quests/EQuestTileIconType.h"
#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/QuestMainPopup.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/store/AdaptivePurchasePopupHelper.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/ui/Destinations.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvContainer.h"
#include "app_core/ui_core/ZvHUDWalletAnimationHandler.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using enum EUserQuestStatus;

namespace {

// These are std::string objects so that names can be appended with +, which two literals don't
// allow.
const std::string files = "csd_resources/feature_quest/csd/";
const std::string images = "csd_resources/feature_quest/images/";

// Screens by Quest::questGoButtonDestination.
constexpr std::pair<int32_t, EDestination> destinations[] = {
    {0, EDestination::POKER_ONLINE},      {1, EDestination::POKER_OFFLINE}, {2, EDestination::BLACKJACK},
    {3, EDestination::CHAADAR},           {4, EDestination::SITNGO},        {5, EDestination::WORLD_TOUR},
    {7, EDestination::SPIN_WHEEL},        {8, EDestination::SHOP},          {9, EDestination::LEAGUES},
    {13, EDestination::TEENPATTI_ONLINE},
};
// If a quest has this destination, its "go" button shows the quest's information instead of opening a screen.
constexpr int32_t noDestination = -1;

// States of the part of a tile that shows whether the reward was collected, the node "FileNode_claim_claimed".
enum EClaimState : int { TO_CLAIM = 1, DONE = 2 };

// Seconds after a claim until the tile looks claimed.
constexpr float claimedLookSeconds = 3;
// Seconds after a claim until the list is rebuilt or a popup opens.
constexpr float claimShownSeconds = 4;
// Keeps a bar from looking empty: a quest with 0 of 10 tasks done is drawn at 3 percent.
constexpr float leastPercent = 3;
constexpr int rewardDigits = 4;
// Targets of the flying rewards: their distances from the left edge, and from the top.
constexpr float walletX[] = {45, 170, 295};
constexpr float walletBelowTop = 50;
constexpr float rewardScale = 0.65f;

// An empty list gives "0". If there are several prices, only the first is shown.
std::string firstAmount(const GenericPrize::Prizes& prices) {
    return std::to_string(prices.empty() ? 0 : prices.front()->amount);
}

void playOnTile(engine::Node* tile, const char* animation) {
    ZvUI::runRepeatOrNonRepeatAnim(tile, files + "quest_layer_checkmark.csb", true, false, animation, "");
}

// Shows the rewards in one row, scaled down to fit the panel.
void showRewards(engine::Node* panel, const GenericPrize::Prizes& prizes) {
    if (!panel)
        return;
    // Each call builds a new row, since a tile can be filled more than once and its rewards may
    // have changed.
    const auto row = ZvContainer::create();
    for (const auto& prize : prizes) {
        const auto reward = ZvUI::createNodeFromTessel(files + "quest_reward_2.csb");
        if (!reward)
            continue;
        reward->setAnchor({0.5f, 0.5f});
        QuestMainPopup::updateRewardOnTile(reward, *prize);
        row->addChild(reward);
    }
    // Align the rewards before the scale is worked out below, since that needs the final width of
    // the row.
    row->alignItemsHorizontallyWithPadding(0);
    row->setAnchor({0.5f, 0.5f});
    row->setPosition(panel->size().width / 2, panel->size().height / 2);
    // Only shrinks the row: in a panel 200 wide, a row of 250 gets the scale 0.8, and a row of 100
    // keeps 1. The inner maximum avoids a division by zero for a row without rewards.
    row->setScale(std::min(1.0f, panel->size().width / std::max(row->size().width, 1.0f)));
    // Leaves the new row as the panel's only child. rewardPlaces() relies on finding it as the
    // first one.
    panel->removeAllChildren();
    panel->addChild(row);
}

// Returns the positions of the tile's rewards in world coordinates.
std::vector<engine::Vec2> rewardPlaces(engine::Node* tile) {
    std::vector<engine::Vec2> places;
    const engine::Node* panel = ZvUI::findNodeWithName(tile, "reward_list_panel");
    const auto* row = panel && !panel->children().empty()
                          ? dynamic_cast<const ZvContainer*>(panel->children().front().get())
                          : nullptr;
    // The cast gives null if the first child isn't a row from showRewards(). The caller then gets
    // an empty list, and showRewardCollectAnimation() does nothing.
    if (!row)
        return places;
    // Half the size is the middle of a reward in its own coordinates, so one of 60 by 40 is
    // converted from {30, 20}.
    for (const auto& reward : row->children())
        places.push_back(reward->toWorld({reward->size().width / 2, reward->size().height / 2}));
    return places;
}

} // namespace

void QuestMainPopup::updateRunningQuestTile(engine::Node* tile, int index, ZvScrollViewControllerNode*) {
    const int32_t questId = checkAndGetTileSpecFromVec(index).questId;
    const QuestDataManager& quests = QuestDataManager::getInstance();
    const UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    const auto quest = quests.getQuestByID(questId);
    const auto userQuest = player.getUserQuest(questId);
    // claim() has a tile filled again after a delay, so the quest may no longer be there. The tile
    // then keeps what it shows.
    if (!quest || !userQuest)
        return;
    const EQuestDurationType duration = quest->durationType;
    const EUserQuestStatus status = userQuest->status;

    // The duration is part of the image names: for "daily" they are "active_tile_bg_daily.png" and
    // "active_tile_header_daily.png".
    const std::string look = Utils::toLowerCase(EQuestDurationType_toString(duration)) + ".png";
    ZvUI::setuiImageTextureRecursive(tile, "bg_image", images + "active_tile_bg_" + look);
    ZvUI::setuiImageTextureRecursive(tile, "bg_header", images + "active_tile_header_" + look);
    ZvUI::findAndSetNodeVisible(tile, "battle_pass_tag", false);
    ZvUI::setuiTextRecursive(tile, "title", quest->getText("title"));
    ZvUI::setuiTextRecursive(tile, "description", quest->getText("description"));
    setIconOnTile(tile, EQuestTileIconType{quest->questTileIconType});

    // Set the visibility in both directions, since the same tile can be filled again after the
    // quest's event has been cleared.
    const bool isNew = shouldShowNewQuestTag(questId);
    ZvUI::findAndSetNodeVisible(tile, "new_quest_tag", isNew);
    if (engine::Node* sparks = ZvUI::findNodeWithName(tile, "FileNode_new_quest_particle")) {
        sparks->setVisible(isNew);
        if (isNew)
            ZvUI::runRepeatOrNonRepeatAnim(sparks, files + "quest_layer_tile_particle.csb", true, false,
                                           "play_particle", "");
    }

    updateProgressBarOnTile(tile, ZvUI::find<engine::LoadingBar>(tile, "progress_bar"), quest, userQuest);
    // The text shows the current progress at once, while the bar may still be moving towards it.
    ZvUI::setuiTextRecursive(tile, "progress_text",
                             shortAmount(userQuest->numTasksCompleted) + "/" +
                                 shortAmount(quest->numTasksForQuestCompletion));
    // Batches are counted from 0, so number 0 is shown as "Batch: 1". The value -1 stands for no
    // batch and hides the panel.
    const int32_t batch = player.getCurrentBatchNumber(duration);
    ZvUI::findAndSetNodeVisible(tile, "batch_number_panel", batch != -1);
    ZvUI::setuiTextRecursive(tile, "batch_number_text",
                             Utils::fillPlaceholders(translated("Batch: %s"), {std::to_string(batch + 1)}));

    // Must come before the check for an expired quest below. In the other order, this call would
    // show buttons that the check has just hidden.
    updateButtonsOnTile(tile, quest, status);
    showRewards(ZvUI::findNodeWithName(tile, "reward_list_panel"), player.getRewards(questId));

    ZvUI::findAndSetNodeVisible(tile, "timer_panel", status != CLAIMED);
    const int64_t remaining = GameClock::secondsUntil(userQuest->expiryTime);
    // The quest has expired already, so hide its buttons now instead of waiting for the timer.
    if (remaining < 0)
        setButtonsVisiblityBasedOnTimer(tile, false);
    addTimer(tile, ZvUI::find<engine::Text>(tile, "timer_label"), remaining, "EXPIRED");

    // For a quest that was just claimed, this is the step that changes the tile to its claimed
    // look.
    animateRewardSectionToClaimedIfRequired(ZvUI::findNodeWithName(tile, "FileNode_claim_claimed"), status);
}

void QuestMainPopup::updateButtonsOnTile(engine::Node* tile, const std::shared_ptr<Quest>& quest,
                                         EUserQuestStatus status) {
    // If only one of the skip and go buttons is visible, centre it.
    const QuestDataManager& quests = QuestDataManager::getInstance();
    const EQuestDurationType duration = quest->durationType;
    const int32_t questId = quest->questID;
    // Each skipped quest of the same duration uses up one skip: with 3 allowed and 1 skipped, 2
    // are left.
    const int64_t skipsLeft = quests.getNumOfSkippableQuests(duration) -
                              std::ssize(UserQuestsDataManager::getInstance().getUserQuests(duration, SKIPPED));
    const GenericPrize::Prizes skipPrices = quests.getSkipPricesForQuest(duration);
    // The callbacks run long after this method has returned, so they capture copies. The prices
    // and the number of skips are therefore those from the last time the tile was filled.
    engine::Button* skipButton =
        ZvUI::findAndAttachTesselButton(tile, "skip_button", [this, questId, skipsLeft, skipPrices](engine::Widget*) {
            // Check before opening the dialog, so that a player who can't pay gets an offer for
            // the missing amount instead. skip() checks again after the confirmation.
            if (GenericPrizeClaimHelper::checkSufficientBalanceMultiple(skipPrices).type !=
                EInsufficientBalanceErrorType::NONE)
                handleInSufficientBalanceCase(skipPrices);
            else
                showSkipQuestPopup(skipsLeft, questId, skipPrices);
        });
    // Capturing the shared pointer keeps this quest's data alive for as long as the button has the
    // callback.
    engine::Button* goButton = ZvUI::findAndAttachTesselButton(tile, "go_button", [this, quest](engine::Widget*) {
        clickOnGoButton(quest->questGoButtonDestination, quest->getText("questInfo"));
    });
    // If the "go" button opens a screen, the quest's information has a button of its own.
    if (engine::Button* info =
            ZvUI::findAndAttachTesselButton(tile, "quest_info_button", [this, quest](engine::Widget*) {
                showQuestInfoPopup(quest->getText("questInfo"));
            }))
        info->setVisible(status == RUNNING && quest->questGoButtonDestination != noDestination &&
                         !quest->getText("questInfo").empty());
    const bool canSkip = status == RUNNING && quests.getNumOfSkippableQuests(duration) > 0 && skipsLeft != 0;
    // With neither a screen nor information there is nothing the button could do, so it is hidden.
    const bool canGo =
        status == RUNNING && (quest->questGoButtonDestination >= 0 || !quest->getText("questInfo").empty());
    if (skipButton && goButton) {
        ZvUI::setuiTextRecursive(skipButton, "amount", firstAmount(skipPrices));
        skipButton->setVisible(canSkip);
        goButton->setVisible(canGo);
        if (!canSkip)
            goButton->setNormalizedPosition({0.5f, 0.5f});
        if (!canGo)
            skipButton->setNormalizedPosition({0.5f, 0.5f});
    }

    engine::Button* claimButton =
        ZvUI::findAndAttachTesselButton(tile, "claim_button", [this, questId](engine::Widget*) { claim(questId); });
    // This includes a claimed quest, whose tile stays in the list until the next rebuild.
    if (claimButton)
        claimButton->setVisible(status != RUNNING);
}

void QuestMainPopup::updatePurchaseQuestTile(engine::Node* tile, int) {
    // The duration is fixed because fillTileSpecVec() adds an offer for daily quests only.
    const EQuestDurationType duration = EQuestDurationType::DAILY;
    const GenericPrize::Prizes prices = QuestDataManager::getInstance().getPurchasePricesForQuest(duration);
    if (prices.empty())
        return;
    engine::Button* button =
        ZvUI::findAndAttachTesselButton(tile, "purchase_button", [this, prices, duration](engine::Widget*) {
            // Works like the skip button: the dialog opens only if the player can pay, and
            // purchase() checks again after the confirmation.
            if (GenericPrizeClaimHelper::checkSufficientBalanceMultiple(prices).type !=
                EInsufficientBalanceErrorType::NONE)
                handleInSufficientBalanceCase(prices);
            else
                showPurchaseQuestPopup(prices, duration);
        });
    ZvUI::setuiTextRecursive(button, "amount", firstAmount(prices));
}

// The name of the type determines the file, so a new type needs a matching image. A type called
// "SPIN" would use "tile_icon_spin.png".
void QuestMainPopup::setIconOnTile(engine::Node* tile, EQuestTileIconType type) {
    ZvUI::setuiImageTextureRecursive(
        tile, "tile_icon", images + "tile_icon_" + Utils::toLowerCase(EQuestTileIconType_toString(type)) + ".png");
}

// A quest counts as new as long as an event with its ID is stored.
// clearNewUserQuestRelatedFutureEvents() removes these events once the list has been shown.
bool QuestMainPopup::shouldShowNewQuestTag(int32_t questId) {
    return !FutureEventsManager::getInstance()
                .getFutureEventsByFilter(UserQuestsDataManager::newEvent, {{"questId", questId}}, {})
                .empty();
}

void QuestMainPopup::updateProgressBarOnTile(engine::Node* tile, engine::LoadingBar* bar,
                                             const std::shared_ptr<Quest>& quest,
                                             const std::shared_ptr<UserQuest>& userQuest) {
    // A goal of 0 would lead to a division by zero in percent().
    if (!bar || !quest || !userQuest || quest->numTasksForQuestCompletion == 0)
        return;
    const int64_t done = userQuest->numTasksCompleted;
    const int64_t total = quest->numTasksForQuestCompletion;
    // Converts to float before multiplying, so that 1 of 3 gives 33.3 instead of a whole number
    // and a large count can't overflow.
    const auto percent = [total](int64_t count) { return static_cast<float>(count) * 100 / static_cast<float>(total); };
    // With 2 of 200 tasks done, the real value is 1 percent, but the bar is drawn at 3.
    const float target = std::max(percent(done), leastPercent);
    const int64_t pending = UserQuestsDataManager::getInstance().getPendingProgressDeltaForUserQuest(quest->questID);
    // An animation from an earlier fill may still be running and would keep changing the bar.
    bar->stopAll();
    // With 6 of 10 tasks done and 2 of them pending, the bar starts at 40 and reaches 60 after one
    // second. The check mark's animation starts only then.
    if (pending != 0) {
        // `pending` can exceed `done`, since progress can also decrease.
        bar->setPercent(percent(std::max<int64_t>(done - pending, 0)));
        bar->run(engine::sequence(engine::progressTo(1, target),
                                  engine::call([tile] { playOnTile(tile, "show_check_mark"); })));
    } else {
        bar->setPercent(target);
        playOnTile(tile, "anim0");
    }
    ZvUI::findAndSetNodeVisible(tile, "FileNode_check_mark", done == total);
}

void QuestMainPopup::updateRewardOnTile(engine::Node* node, const GenericPrize& prize) {
    std::string image;
    // The type decides how prizeID is read: as an ECurrency, or as the ID of a collectable. The
    // amount goes into the choice of a currency's icon as well, so the same currency can have
    // different pictures.
    if (prize.type == GenericPrize::EType::CURRENCY)
        image = AssetPathHelper::getIconPathForCurrency(ECurrency{prize.prizeID}, prize.amount);
    else if (prize.type == GenericPrize::EType::COLLECTABLE_V2)
        image = AssetPathHelper::getPathForCollectableV2Main(prize.prizeID);
    ZvUI::setuiImageTextureRecursive(node, "currency_image", image);
    ZvUI::setuiTextRecursive(node, "amount", shortAmount(prize.amount, rewardDigits));
}

// Leaves out "claim_button", so the reward of a completed quest can still be collected when the
// other buttons are hidden.
void QuestMainPopup::setButtonsVisiblityBasedOnTimer(engine::Node* tile, bool visible) {
    for (const char* name : {"skip_button", "purchase_button", "go_button"}) {
        // Quest tiles and offer tiles have different buttons, so a missing one is simply skipped.
        if (engine::Node* button = ZvUI::findOptional(tile, name))
            button->setVisible(visible);
    }
}

void QuestMainPopup::addTimer(engine::Node* tile, engine::Text* text, int64_t seconds, const std::string& endText) {
    if (!text)
        return;
    // The remaining time depends on the server's clock, so don't show a countdown without it. The
    // timer runs all the same.
    if (!GameClock::isServerTimeKnown())
        text->setVisible(false);
    ZvTimerControllerNode::run(
        text, seconds, ZvTimerControllerNode::TWO_ELEMENTS, [tile, text, endText](ZvTimerControllerNode* timer) {
            // Don't wait for the next rebuild, since an expired quest can't be skipped or played
            // any more.
            setButtonsVisiblityBasedOnTimer(tile, false);
            // The text may have been hidden above because the server's time wasn't known.
            text->setVisible(true);
            text->setString(translated(endText));
            // Wait, since quests that begin at midnight aren't available yet in the first second.
            timer->engine::Node::run(engine::sequence(
                engine::delay(1),
                engine::call([] { CDNCentralConfigManager::getInstance().checkAndDownloadCentralConfig(); })));
        });
}

void QuestMainPopup::animateRewardSectionToClaimedIfRequired(engine::Node* node, EUserQuestStatus status) {
    ZvComExtensionData* data = ZvComExtensionData::of(node);
    if (!data)
        return;
    data->visualStateEnabled = true;
    // Animate only the step from TO_CLAIM to a claimed quest. claim() prepares it by setting
    // TO_CLAIM, and the refill three seconds later plays it. In all other cases the look is set at
    // once, for example when a tile is filled for a running quest.
    const bool isInstant = data->currentVisualState != TO_CLAIM || status != CLAIMED;
    ZvUI::changeVisualStateWithAnimation(node, files + "quest_node_claim_claimed.csb",
                                         status == CLAIMED ? DONE : TO_CLAIM, isInstant);
}

void QuestMainPopup::clickOnGoButton(int32_t destination, const std::string& infoText) {
    if (destination == noDestination)
        showQuestInfoPopup(infoText);
    // A number that isn't in the table opens nothing. This includes noDestination, which was
    // handled above.
    for (const auto& [number, name] : destinations)
        if (number == destination)
            Destinations::open(name);
}

void QuestMainPopup::claim(int32_t questId) {
    const auto quest = QuestDataManager::getInstance().getQuestByID(questId);
    engine::Node* tile = questList ? questList->getTile(indexOf(questId)) : nullptr;
    // Without a tile there is no place for the reward to fly from, and a closing popup would
    // cancel the delayed steps below. The quest isn't claimed in these cases.
    if (!quest || !tile || markedToClose())
        return;
    UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    // Read the rewards and their places before the claim changes the quest, since the animation
    // needs both afterwards.
    const GenericPrize::Prizes rewards = player.getRewards(questId);
    const std::vector<engine::Vec2> places = rewardPlaces(tile);
    // Don't rebuild the list until the player has seen the reward.
    const float shownBefore = std::exchange(claimSeconds, claimShownSeconds);
    // After a failed claim, go back to the earlier wait, since the reward of another quest may
    // still be showing. If 1.5 seconds were left, it is 1.5 again and not 4.
    if (!player.claim(questId, rewards)) {
        claimSeconds = shownBefore;
        return;
    }
    // The tile stays visible for a few seconds, and a second tap must not claim the quest again.
    if (auto* button = ZvUI::find<engine::Button>(tile, "claim_button"))
        button->setEnabled(false);
    GameSoundManager::getInstance().playEffect("csd_resources/sounds_v2/benefit_chimes.mp3");
    // Start from the unclaimed look, so that the refill below plays the change instead of jumping
    // to its end.
    if (ZvComExtensionData* data = ZvComExtensionData::of(ZvUI::findNodeWithName(tile, "FileNode_claim_claimed")))
        data->currentVisualState = TO_CLAIM;
    showRewardCollectAnimation(rewards, places);
    // Must follow the claim, because the count of claimed quests is taken right away. Only the
    // popup itself waits for the four seconds.
    checkAndShowBatchCompletePopup(quest->durationType, claimShownSeconds);
    // Refills just this tile, one second before the list may be rebuilt without it. That second is
    // when the player sees the claimed look.
    run(engine::sequence(engine::delay(claimedLookSeconds),
                         engine::call([this, questId] { repopulateTileOf(questId); })));
}

void QuestMainPopup::showRewardCollectAnimation(const GenericPrize::Prizes& prizes,
                                                const std::vector<engine::Vec2>& startPoints) {
    if (prizes.empty() || startPoints.empty())
        return;
    // Each reward flies to its own place at the top of the screen. Don't reserve a place for XP, which doesn't fly.
    // With one more place, the last wallet would cover the tabs.
    std::vector<engine::Vec2> endPoints;
    size_t place = 0;
    for (const auto& prize : prizes) {
        // XP gets an entry too, so that the end points match the prizes one to one. With XP as the
        // second of three prizes, the x values are 45, 170 and 170, since XP doesn't move `place`
        // on. From the third place on, the last x is used again.
        endPoints.push_back(
            {walletX[std::min(place, std::size(walletX) - 1)], AppConfig::Ins().screenSize.height - walletBelowTop});
        if (prize->type != GenericPrize::EType::CURRENCY || ECurrency{prize->prizeID} != ECurrency::XP)
            ++place;
    }
    ZvHUDWalletAnimationHandler::getInstance().showAllRewardsFlyAnim(BaseSceneManager::getInst()->getScene(),
                                                                     startPoints, endPoints, rewardScale, rewardScale,
                                                                     {0, 0.5f, 1}, prizes);
}

void QuestMainPopup::handleInSufficientBalanceCase(const GenericPrize::Prizes& prices) {
    // Only a currency has a balance to compare with, so other prices can't lead to an offer.
    if (prices.empty() || prices.front()->type != GenericPrize::EType::CURRENCY)
        return;
    const ECurrency currency{prices.front()->prizeID};
    // With a price of 100 and a balance of 70, the offer is for the missing 30.
    const int64_t missing = prices.front()->amount - UserCurrencyManager::getInstance().getUserBalance(currency);
    // The balance covers this price after all, so there is nothing to offer.
    if (missing <= 0)
        return;
    const auto need = GenericPrize::of(currency, missing);
    // Try the offer for the exact amount first. The shop opens only if that popup wasn't shown.
    if (AdaptivePurchasePopupHelper::getInstance().showAdaptivePurchasePopup(
            need, AdaptivePurchasePopupHelper::EAdaptivePurchasePopupSource::QUESTS))
        return;
    using enum ShopMainPopup::EShopMainPopupTab;
    // Every currency except COIN leads to the tab for gems.
    ShopMainPopup::showTab(currency == ECurrency::COIN ? CHIPS : GEMS);
}
