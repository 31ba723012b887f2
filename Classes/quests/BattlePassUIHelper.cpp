/*
 * Fills the battle pass panel from BattlePassDataManager and the player's points, and keeps it
 * current. populateBattlePassPanel() is the main path: it connects the signals, sets the header,
 * pictures and progress, and then calls populateBattlePassScrollView(), whose controller creates
 * the tiles through callbacks and starts the bar. The signal listeners lead back into the same
 * method, so it has to work when it's repeated on the same nodes. The bar and the wallet share the
 * pending amount in UserCurrencyManager: the balance minus this amount is where the bar's
 * animation starts, and the amount shrinks as the bar passes tiers.
 */
#include "Classes/quests/BattlePassUIHelper.h"

#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassLevel.h"
#include "Classes/quests/BattlePassMileStone.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/content/EAssetDownloadType.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvMilestoneProgressBarController.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvTabsControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/http/BundleDownload.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// The panel: the season's header, the player's progress, and the row of tiers with its bar.

using ECurrency::BATTLE_PASS_POINTS;
using GameUserPreferencesKeys::NUM_TIMES_BP_INFO_POPUP_SEEN;
using GameUserPreferencesKeys::SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB;

namespace {

const std::string files = "csd_resources/feature_battle_pass/csd/";
const std::string images = "csd_resources/feature_battle_pass/images/";
constexpr const char* tabName = "tab_battlepass";
constexpr const char* pointerName = "hand_pointer";

// The information button's distance from the screen's right edge.
constexpr float infoButtonFromRight = 275;
constexpr float pointerScale = 1.5f;
// Space above and below the tiles.
constexpr float verticalMargin = 130;
// Space before the first tile.
constexpr float startPadding = 5;
// Empty space after the last tile, as a multiple of a tile's width. On narrow screens, the end of the strip is outside
// of the screen. Without this space, players couldn't scroll the last tile into view.
constexpr float tilesBehindTheLast = 0.75f;
constexpr float barSeconds = 1;
// The bar in the left column is filled at least this far, so that it doesn't look empty right
// after a tier is reached.
constexpr float leastPercent = 5;

bool isEnabled() {
    return AppConfig::Ins().battlepass_feature_enabled;
}

BattlePassDataManager& pass() {
    return BattlePassDataManager::getInstance();
}

// Includes the points that the bar hasn't shown yet. Subtract the pending amount to get the value
// from which the bar continues.
int64_t balance() {
    return UserCurrencyManager::getInstance().getUserBalance(BATTLE_PASS_POINTS);
}

std::string orDefault(const std::string& path, const std::string& packaged) {
    return path.empty() ? packaged : path;
}

// Returns the tier's number, or an empty text if no tier is reached yet.
std::string tierText(int tier) {
    return tier < 0 ? "" : std::to_string(tier);
}

// Returns half the parent's width, with its scale applied.
float middleOf(const engine::Node* parent) {
    // Children are placed in the parent's coordinates. For a parent that is centred on the screen,
    // adding or subtracting half the screen's width gives the screen's edges.
    return parent->size().width * parent->scaleX() * 0.5f;
}

void pointAt(engine::Button* button) {
    const auto pointer = ZvUI::getAnimatedNodeFromTessel(isTeenPattiEdition() ? "csd_resources/hand_pointer_yellow.csb"
                                                                              : "csd_resources/hand_pointer_green.csb",
                                                         "animation0", true);
    if (!pointer)
        return;
    // showInformation() finds the pointer by this name to remove it again.
    pointer->setName(pointerName);
    ZvUI::findAndSetNodeVisible(pointer, "circle_node", false);
    pointer->setPosition(button->size().width * 0.5f + 20, button->size().height * 0.5f - 25);
    pointer->setScale(pointerScale);
    button->addChild(pointer);
}

void showInformation(engine::Widget* button) {
    const auto popup = zvui::GenericTwoButtonPopupV2::showSceneFile(files + "battle_pass_popup_info.csb");
    // Replace the scene file's text, since it mentions Sit & Go, which these editions don't have.
    if (isBlackjackEdition() || isTeenPattiEdition())
        ZvUI::setuiTextRecursive(popup, "text_1", translated("You get GP for quests and with packs from the shop."));
    // The counter stops extractElementsOfCSBForBattlePassPanel() from adding the pointer the next
    // time. The one that is already on this button has to be removed separately.
    GameUserPreferences::Inst().incrementIntegerForKey(NUM_TIMES_BP_INFO_POPUP_SEEN, 0);
    if (engine::Node* pointer = button->child(pointerName))
        button->removeChild(pointer);
}

// Spreads the tiers evenly along the bar, regardless of their points.
void setMilestones(ZvMilestoneProgressBarController* controller) {
    const auto mileStones = pass().getBattlePassMileStones();
    // At least 1, so that a single tier doesn't cause a division by zero. With 5 tiers it's 4, and
    // the percentages become 0, 25, 50, 75 and 100.
    const auto last = static_cast<float>(std::max<size_t>(mileStones.size(), 2) - 1);
    controller->milestoneValues.clear();
    controller->milestonePercentages.clear();
    int64_t points = 0;
    for (const auto& mileStone : mileStones) {
        // A tier that is invalid in the configuration counts as reached together with the one before it.
        if (mileStone)
            points = mileStone->numOfBPPointsRequired;
        // The number of values so far is the tier's index, so this line must come before the value
        // is added. Otherwise, the first tier wouldn't be at 0.
        controller->milestonePercentages.push_back(static_cast<float>(controller->milestoneValues.size()) * 100 / last);
        // Invalid tiers get an entry too, which keeps the index of a milestone equal to the index
        // of its tile. The callback for reached milestones uses one number for both.
        controller->milestoneValues.push_back(points);
    }
}

// Stretches the bar from the middle of the first tile to the middle of the last, and scrolls to the player's tier.
void layOutStrip(engine::ScrollView* strip, engine::Node* bar, engine::Node* barBack) {
    const auto count = static_cast<float>(pass().getBattlePassMileStones().size());
    // This width is taken as that of the tiles alone, but the code below adds the empty space to
    // it. So call this only after the tiles were laid out again. A second call in a row would
    // count the empty space as part of the tiles.
    const engine::Size tiles = strip->innerSize();
    const float tileWidth = count > 0 ? tiles.width / count : 0;
    for (engine::Node* part : {bar, barBack}) {
        if (!part)
            continue;
        part->setAnchor({0, 0.5f});
        // For 10 tiers in a width of 2000, a tile is 200 wide. The bar then starts at 100 and is
        // 1800 long, so it ends at 1900, the middle of the last tile.
        part->setPositionX(tileWidth * 0.5f);
        part->setSize({tiles.width - tileWidth, part->size().height});
    }
    const float width = tiles.width + tilesBehindTheLast * tileWidth;
    strip->setInnerSize({width, tiles.height});

    const float view = strip->size().width;
    const float end = width - tileWidth * 0.5f;
    const auto tier = static_cast<float>(pass().getUserCurrentMileStoneIndex());
    // Moves the content left in proportion to the tier. With 10 tiers, a view of 1000 and an end
    // of 2050, tier 5 gives 500 - 2050 * 5 / 9, about -639. The divisor is at least 1, for a
    // season with fewer than two tiers.
    const float x = view * 0.5f - end * tier / std::max(count - 1, 1.0f);
    // Tier 9 would give -1550 in that example, and is held at 1000 - 2050 = -1050. Tier 0 would
    // give 500, and is held at 0. The limit of 0 is applied last, so a strip that is narrower than
    // the view stays at the left edge.
    strip->setInnerPosition({std::min(std::max(x, view - end), 0.0f), strip->innerPosition().y});
}

} // namespace

BattlePassUIHelper& BattlePassUIHelper::getInstance() {
    static BattlePassUIHelper instance;
    return instance;
}

std::string BattlePassUIHelper::getLocalPathForBattlePassBg() const {
    return images + "battle_pass_bg.jpg";
}

std::string BattlePassUIHelper::getLocalPathForBattlePassBgTopBar() const {
    return images + "battle_pass_quest_header.png";
}

std::string BattlePassUIHelper::getLocalPathForBattlePassBgSideBar() const {
    return images + "battle_pass_side_bg.png";
}

void BattlePassUIHelper::extractElementsOfCSBForBattlePassPanel(engine::Node* panel) {
    if (!panel || !isEnabled())
        return;
    ZvUI::findAndAttachTesselButton(panel, "battle_pass_activation_button", [this](engine::Widget*) {
        // The level is checked when the button is pressed, since the pass may have been bought
        // after the button was connected.
        if (pass().getUserBattlePassLevel() == 0)
            showBattlePassPurchasePopup();
    });
    engine::Button* info = ZvUI::findAndAttachTesselButton(panel, "battle_pass_info_button", showInformation);
    if (!info)
        return;
    // For a parent that is 1000 wide and a screen of 1200, this gives 500 + 600 - 275 = 825, which
    // is 275 to the left of the screen's edge at 1100.
    info->setPositionX(middleOf(info->parent()) + AppConfig::Ins().screenSize.width * 0.5f - infoButtonFromRight);
    if (GameUserPreferences::Inst().getIntegerForKey(NUM_TIMES_BP_INFO_POPUP_SEEN, 0) == 0)
        pointAt(info);
}

void BattlePassUIHelper::initializeSignals(engine::Node* panel, engine::Node* tab, ZvTabsControllerNode* tabs) {
    // populateBattlePassPanel() calls this each time, also when a listener below started it.
    // Without the check for the controller node, every update would add another set of listeners.
    if (!panel || !isEnabled() || panel->child(ZvSignalConnectionControllerNode::CONTROLLER_NODE_NAME))
        return;
    const auto listen = [panel](auto& signal, auto fn) { ZvSignalConnectionControllerNode::listen(panel, signal, fn); };
    // Runs the task in a later frame, after all listeners of the signal, if the panel is still on the screen.
    const auto later = [panel](std::function<void()> task) {
        // The reference keeps the panel alive until the task runs, even if the popup is closed in
        // between. isRunning() then drops the task.
        engine::onMainThread([held = engine::RefPtr<engine::Node>(panel), task = std::move(task)] {
            if (held->isRunning())
                task();
        });
    };
    const auto refresh = [this, panel, tab, tabs] { populateBattlePassPanel(panel, tab, false, tabs); };
    const auto rebuild = [this, panel, tab, tabs] { populateBattlePassPanel(panel, tab, true, tabs); };

    listen(SignalManager::onBattlePassLevelChange, [this, refresh](int before, int now) {
        // A drop, such as from 1 to 0, isn't a purchase, so it shows no message and plays no
        // sound.
        if (before >= now)
            return;
        refresh();
        const auto levels = pass().getBattlePassLevels();
        // The level is used as an index in the list, and an invalid level is null there. In both
        // cases only the message is left out. After a jump from 0 to 2, just the prizes of level 2
        // are shown.
        if (now < std::ssize(levels) && levels[static_cast<size_t>(now)])
            showRewardsAddedToast(levels[static_cast<size_t>(now)]->getBattlePassLevelReward());
        FutureEventsManager::getInstance().clearAllFutureEventsByType(FutureEventTypes::battlePassLevelPaid);
        FutureEventsManager::getInstance().saveToFile();
        GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
    });
    // This signal is emitted before the opened box and its reward are saved, so update the panel later.
    listen(SignalManager::onTreasureBoxOpen, [later, refresh](int, int source, const auto&) {
        if (ECurrencySource{source} == ECurrencySource::BATTLE_PASS_MILESTONE_REWARD)
            later(refresh);
    });
    listen(SignalManager::onRestServerDataChange, [later, rebuild](const RestAPIDataState& state) {
        const bool isOfItems =
            state.dataType == RestAPIDataState::COLLECTABLES || state.dataType == RestAPIDataState::USER_COLLECTABLES;
        // Check the state here, not in the task, because it's passed by reference and may be gone
        // in a later frame.
        if (isOfItems && !state.didErrorOccur())
            later(rebuild);
    });
    listen(SignalManager::onParsingCDNConfigJsonFile, [this, later, rebuild, tab, tabs](int type, bool success,
                                                                                        const auto&) {
        if (ECDNConfigType{type} != ECDNConfigType::BATTLE_PASS_CONFIG || !success)
            return;
        later([this, rebuild, tab, tabs] {
            // A new configuration can change the number of tiers, so updating the existing tiles
            // isn't enough.
            rebuild();
            // A player who is looking at this tab has seen the new season already. Clear the flag
            // before the tab's icons are updated below.
            if (tabs && tabs->currentTab == tabName)
                GameUserPreferences::Inst().setBoolForKey(SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB, false);
            updateClaimNotifAndNewSeasonNotifOnBattlePassTab(tab);
        });
    });
    listen(SignalManager::onAssetDownloadQueueV2DownloadResult,
           [later, refresh](int result, int type, const std::string&, int64_t, const std::string&) {
               if (EAssetDownloadType{type} == EAssetDownloadType::FEATURE_BASE_PACKAGE &&
                   (result < 0 || result == engine::BundleDownload::sameVersion))
                   later(refresh);
           });
}

void BattlePassUIHelper::populateBattlePassPanel(engine::Node* panel, engine::Node* tab, bool rebuild,
                                                 ZvTabsControllerNode* tabs) {
    if (!panel || !isEnabled())
        return;
    initializeSignals(panel, tab, tabs);
    const auto season = pass().getConfig();
    // There are three cases. An active season fills the whole panel. An inactive one leaves the
    // waiting text and returns early. Without a configuration, the method leaves the visibility of
    // the main parts as it is and goes on, so that the scroll view can show its spinner or error.
    const bool isOn = season && season->getIsActive();
    ZvUI::findAndSetNodeVisible(panel, "wait_for_new_season", season && !isOn);
    if (season) {
        for (const char* name : {"panel_battlepass_scroll_view", "left_panel", "battle_pass_activation_button"})
            ZvUI::findAndSetNodeVisible(panel, name, isOn);
        ZvUI::findAndSetNodeVisible(tab, "timer_panel", isOn);
        if (!isOn)
            return;
    }

    ZvUI::setuiTextRecursive(panel, "season_name", pass().getCurrentSeasonName());
    ZvUI::setuiTextRecursive(panel, "user_tiers", tierText(pass().getUserCurrentMileStoneIndex()));
    ZvUI::setuiTextRecursive(panel, "total_tiers", std::to_string(pass().getBattlePassMileStones().size()));
    if (isOn)
        updateTimer(ZvUI::find<engine::Text>(tab, "timer"), pass().getSeasonRemainingSeconds());
    const bool hasPass = pass().getUserBattlePassLevel() >= 1;
    ZvUI::findAndSetNodeVisible(panel, "battle_pass_activated_panel", hasPass);
    ZvUI::findAndSetNodeVisible(panel, "battle_pass_activation_button", !hasPass);

    const auto picture = [panel](const char* name, const std::string& own, const std::string& packaged) {
        ZvUI::setuiImageTextureRecursive(panel, name, orDefault(own, packaged));
    };
    picture("battle_pass_bg", pass().getBattlePassBackgroundImagePath(), getLocalPathForBattlePassBg());
    picture("battle_pass_header", pass().getBattlePassBackgroundTopBarImagePath(), getLocalPathForBattlePassBgTopBar());
    picture("left_bg", pass().getBattlePassBackgroundSideBarImagePath(), getLocalPathForBattlePassBgSideBar());
    updateUserTierProgress(ZvUI::findNodeWithName(panel, "tier_progress"));

    // Align the left column with the screen's edge, and widen the strip accordingly.
    engine::Node* column = ZvUI::findNodeWithName(panel, "left_panel");
    ZvUI::setuiImageTextureRecursive(column, "bpp_icon",
                                     AssetPathHelper::getIconPathForCurrency(BATTLE_PASS_POINTS, 0));
    engine::Node* strip = ZvUI::findNodeWithName(panel, "scroll_view");
    if (column && column->parent() && strip) {
        const float x = middleOf(column->parent()) - AppConfig::Ins().screenSize.width * 0.5f;
        // Calculate the shift before the column moves. If the column goes from 0 to -100, the
        // strip moves by -100 too and becomes 100 wider. On the next call the column is already in
        // place, so the shift is 0 and the strip doesn't grow again.
        const float shift = x - column->position().x;
        column->setPositionX(x);
        strip->setPositionX(strip->position().x + shift);
        strip->setSize({strip->size().width - shift, strip->size().height});
    }
    ZvUI::translateAndFit(column);
    populateBattlePassScrollView(ZvUI::findNodeWithName(panel, "panel_battlepass_scroll_view"), rebuild, tabs);
}

void BattlePassUIHelper::updateTimer(engine::Text* text, int64_t seconds) {
    if (!text || !isEnabled())
        return;
    // When the time is over, the text becomes a placeholder and the central configuration is
    // checked. If that leads to a new battle pass configuration, the listener in
    // initializeSignals() rebuilds the panel. The callback names engine::Node::run() in full,
    // because the timer class has its own run(), which hides it.
    ZvTimerControllerNode::run(
        text, seconds, ZvTimerControllerNode::TWO_ELEMENTS, [text](ZvTimerControllerNode* timer) {
            text->setVisible(true);
            text->setString("--:--");
            // Wait, since a season that begins at midnight isn't active yet in the first second.
            timer->engine::Node::run(engine::sequence(
                engine::delay(1),
                engine::call([] { CDNCentralConfigManager::getInstance().checkAndDownloadCentralConfig(); })));
        });
}

void BattlePassUIHelper::updateUserTierProgress(engine::Node* block) {
    const auto count = static_cast<int>(pass().getBattlePassMileStones().size());
    if (!block || !isEnabled() || count < 2)
        return;
    const int tier = pass().getUserCurrentMileStoneIndex();
    // On the last tier there is no next one, so the block keeps showing the step that led to it,
    // as completed. Before the first tier, this is -1: the left number is empty and the right one
    // is 0.
    const int from = tier == count - 1 ? tier - 1 : tier;
    ZvUI::setuiTextRecursive(block, "current_index", tierText(from));
    ZvUI::setuiTextRecursive(block, "next_index", tierText(from + 1));

    const int64_t base = from < 0 ? 0 : pass().getRequiredBattlePassPointsForTier(from);
    // If tier 1 needs 100 points and tier 2 needs 250, the span is 150. A player on tier 1 with
    // 180 points sees 80/150. The span is 0 if the next tier doesn't need more points than this
    // one.
    const int64_t span = std::max<int64_t>(pass().getRequiredBattlePassPointsForTier(from + 1) - base, 0);
    // Limited to the span, so that points beyond the last tier don't give a text such as 200/150.
    const int64_t gained = std::min(balance() - base, span);
    ZvUI::setuiTextRecursive(block, "progress", std::to_string(gained) + "/" + std::to_string(span));
    if (auto* bar = ZvUI::find<engine::LoadingBar>(block, "progress_bar"))
        bar->setPercent(
            span == 0 ? 100 : std::max(static_cast<float>(gained) * 100 / static_cast<float>(span), leastPercent));
}

void BattlePassUIHelper::populateBattlePassScrollView(engine::Node* panel, bool rebuild, ZvTabsControllerNode* tabs) {
    auto* strip = ZvUI::find<engine::ScrollView>(panel, "scroll_view");
    if (!tabs || !isEnabled() || tabs->currentTab != tabName || !strip)
        return;
    auto* bar = ZvUI::find<engine::LoadingBar>(strip, "progress_bar");
    // The callbacks set here are kept by the controller and run after this method has returned. So
    // they capture the nodes by value, although the function that sets them captures by reference.
    ZvScrollViewControllerNode* list =
        ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(panel, [&](ZvScrollViewControllerNode* controller) {
            // The number is asked for again on each call, not stored, since a new configuration
            // can bring a different number of tiers.
            const auto count = [] { return static_cast<int>(pass().getBattlePassMileStones().size()); };
            controller->fitScrollViewToContent = true;
            controller->setScrollBarEnabled(false);
            controller->horizontalMarginCallback = [] { return 0.0f; };
            controller->verticalMarginCallback = [] { return verticalMargin; };
            controller->startXPaddingCallback = [] { return startPadding; };
            // As many columns as tiles puts all of them in one row.
            controller->numberOfTilesCallback = controller->numberOfColumnsCallback = count;
            controller->isTileCallback = [](const engine::Node* node) { return node->name() == "sample_tile"; };
            controller->createTileCallback = [](engine::Widget* sample, int) -> engine::RefPtr<engine::Node> {
                const auto root = ZvUI::createNodeFromTessel(files + "battle_pass_tier_tile.csb");
                if (!root || root->children().empty())
                    return sample->clone();
                // Hold a reference before the tile leaves its parent. Otherwise, nothing in this
                // function would keep it alive until it's returned.
                const engine::RefPtr<engine::Node> tile = root->children().front();
                tile->removeFromParentAndCleanup(false);
                tile->setAnchor({0.5f, 0.5f});
                return tile;
            };
            controller->populateTileCallback = [this, controller](engine::Node* tile, int index) {
                fillTile(tile, controller, index);
            };
            // Runs after the tiles were created again. The strip can be laid out only now, since
            // the width of a tile is calculated from the size of the finished content.
            controller->afterRepopulateCallback = [this, strip, bar, controller] {
                fillProgressBarAndRepopulateTiles(bar, controller);
                layOutStrip(strip, bar, ZvUI::findNodeWithName(strip, "progress_bg"));
            };
        });

    // The tiles need a loaded configuration. Until then, show a spinner while it's being fetched,
    // and an error if it isn't or if there is no state at all.
    const auto state = CDNCentralConfigManager::getInstance().getDataState(ECDNConfigType::BATTLE_PASS_CONFIG);
    if (!state || !state->isDataReady()) {
        if (state && state->isFetching)
            list->showSpinner("Fetching Data From Server...");
        else
            list->showError("Couldn't Connect To Server...");
        return;
    }
    list->hideSpinner();
    // After a rebuild, the bar is started by afterRepopulateCallback. Updating the existing tiles
    // is followed by a direct call instead.
    if (rebuild) {
        list->repopulateTiles();
    } else {
        list->refreshAllExistingTiles();
        fillProgressBarAndRepopulateTiles(bar, list);
    }
}

void BattlePassUIHelper::fillProgressBarAndRepopulateTiles(engine::LoadingBar* bar, ZvScrollViewControllerNode* list) {
    if (!bar || !list || !isEnabled())
        return;
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    auto* known = dynamic_cast<ZvMilestoneProgressBarController*>(
        bar->child(ZvMilestoneProgressBarController::CONTROLLER_NODE_NAME));
    engine::RefPtr<ZvMilestoneProgressBarController> controller = known;
    if (!controller)
        controller = ZvMilestoneProgressBarController::create();
    // Set the milestones again even for a known controller, since the season may have changed
    // since the last call. They and the target must be set before the animation starts.
    setMilestones(controller);
    controller->animationDuration = barSeconds;
    controller->targetValue = balance();
    // Refresh all tiles when the bar stops. While it moves, it doesn't report every tier that it reaches: at most one
    // per frame, and never the first one.
    controller->progressAnimationEndCallback = [&wallet, list](ZvMilestoneProgressBarController*) {
        // The bar has now shown all points. If the amount stayed pending, the next update would
        // play the same animation again.
        wallet.clearPendingDeltaCurrencyToAnimate(BATTLE_PASS_POINTS);
        list->refreshAllExistingTiles();
    };
    controller->milestoneHitCallback = [&wallet, list](ZvMilestoneProgressBarController* hit, int64_t tier) {
        // Only the points beyond this tier stay pending. With a balance of 180 and a tier at 150,
        // 30 are left. If the panel is updated at this moment, the bar continues from 180 - 30 =
        // 150 and doesn't start over.
        const int64_t rest = balance() - hit->milestoneValues[static_cast<size_t>(tier)];
        wallet.clearPendingDeltaCurrencyToAnimate(BATTLE_PASS_POINTS);
        if (rest > 0)
            wallet.addPendingDeltaCurrencyToAnimate(BATTLE_PASS_POINTS, rest);
        list->repopulateTile(static_cast<int>(tier));
        GameSoundManager::getInstance().playEffect("sounds/your_turn.mp3");
    };
    if (!known)
        bar->addChild(controller);
    // With a balance of 180 and 80 points pending, the bar moves from 100 to 180. With nothing
    // pending, start and target are equal.
    controller->startProgressAnimation(balance() - wallet.getPendingDeltaCurrencyToAnimate(BATTLE_PASS_POINTS));
}
