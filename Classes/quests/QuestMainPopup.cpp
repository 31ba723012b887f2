/*
 * Builds the popup's two tabs and keeps the list of quests current. Signals don't rebuild the list
 * directly: they set isRefreshDue, and update() rebuilds it in a later frame, once no claimed
 * reward is being shown and unless the popup is closing. A rebuild runs through
 * refreshUIAndTranslations() to populateQuestsScrollView(), which fills and sorts tileSpecs and
 * then lets the list's controller ask for tiles by index. An index therefore means the same in
 * tileSpecs and in the list. The battle pass tab is filled by BattlePassUIHelper, using the nodes
 * that extractElementsFromCSB() looks up.
 */
#include "Classes/quests/QuestMainPopup.h"

#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassUIHelper.h"
#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/UserQuestUnlocker.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/HeldTiles.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvTabsControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"

using enum EQuestDurationType;
using enum EUserQuestStatus;
using GameUserPreferencesKeys::SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB;

namespace {

// Serves as the popup's layout and also holds its opening and closing animations.
constexpr const char* sceneFile = "csd_resources/feature_quest/csd/quest_popup_main.csb";
constexpr const char* questsTabName = "tab_quests";
// Compared with currentTab in the callback for tab changes, and also the name of the tab's node in
// the scene.
constexpr const char* battlePassTabName = "tab_battlepass";

// Margins around the tiles.
constexpr float horizontalMargin = 5;
constexpr float verticalMargin = 40;
constexpr float startPadding = 15;

// The scene file for each type of tile. The tile is the first child in the file.
constexpr std::pair<QuestMainPopup::EQuestTileSpecType, const char*> tileFiles[] = {
    {QuestMainPopup::EQuestTileSpecType::RUNNING_QUEST, "csd_resources/feature_quest/csd/quest_tile_activated.csb"},
    {QuestMainPopup::EQuestTileSpecType::PURCHASE_BATCH, "csd_resources/feature_quest/csd/quest_tile_purchase.csb"},
};

// Returns the tile without the root of its file, so that it can be added to the list. The result
// is null for a type that has no file, such as NONE, and for a file that can't be loaded or has no
// children.
engine::RefPtr<engine::Node> loadTile(QuestMainPopup::EQuestTileSpecType type) {
    for (const auto& [known, path] : tileFiles) {
        const auto root = known == type ? ZvUI::createNodeFromTessel(path) : nullptr;
        if (!root || root->children().empty())
            continue;
        // Hold a reference before detaching the tile, since the root may own the only other one
        // and goes away at the end of this pass.
        const engine::RefPtr<engine::Node> tile = root->children().front();
        tile->removeFromParentAndCleanup(false);
        return tile;
    }
    return nullptr;
}

} // namespace

engine::RefPtr<QuestMainPopup> QuestMainPopup::show(EQuestMainPopupTab tab) {
    return PopupManager::open(create(tab), PopupIDs::QUEST_MAIN_POPUP);
}

engine::RefPtr<QuestMainPopup> QuestMainPopup::create(EQuestMainPopupTab tab) {
    const auto popup = engine::makeAndInit<QuestMainPopup>(tab);
    if (popup)
        popup->setPopupID(PopupIDs::QUEST_MAIN_POPUP);
    return popup;
}

bool QuestMainPopup::init(EQuestMainPopupTab tab) {
    CDNCentralConfigManager& content = CDNCentralConfigManager::getInstance();
    // populateQuestsScrollView() shows quests only if both the central and the quest config are
    // ready, so request both as the popup opens.
    content.checkAndDownloadCentralConfig();
    content.checkAndDownloadDependentConfig(ECDNConfigType::QUEST_CONFIG);
    // Comes before the list is first filled, so that quests unlocked here are in it from the
    // start.
    UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
    UserCollectableManagerV2::getInstance().refreshUserCollectablesIfNeeded(UserDetailManager::localUserId());

    // extractElementsFromCSB() reads initialTab, so set it before the base class can call that
    // override.
    initialTab = tab;
    if (!SlideInPopup::init())
        return false;
    // Makes a later change to the battle pass tab fill the panel again even if no points are
    // waiting to be animated.
    isBattlePassPanelStale = true;
    setBGLayerOpacity(255);
    initSignalConnections();
    return true;
}

void QuestMainPopup::initSignalConnections() {
    const auto listen = [this](auto& signal, auto fn) { ZvSignalConnectionControllerNode::listen(this, signal, fn); };
    listen(SignalManager::onParsingCDNConfigJsonFile, [this](int type, bool success, const auto&) {
        // Failed parses and other types of config leave the list as it is. The battle pass config
        // counts only while its feature is enabled.
        const ECDNConfigType config{type};
        if (success && (config == ECDNConfigType::QUEST_CONFIG ||
                        (config == ECDNConfigType::BATTLE_PASS_CONFIG && AppConfig::Ins().battlepass_feature_enabled)))
            refreshSoon();
    });
    // After an error, refresh the list too. Otherwise it would say forever that data is being fetched.
    listen(SignalManager::onRestServerDataChange, [this](const RestAPIDataState& state) {
        // If there are tiles already, they stay on screen despite the error.
        if (state.dataType == RestAPIDataState::CDN_CONFIG && state.didErrorOccur() && tileSpecs.empty())
            refreshSoon();
    });
    // The values of the signal aren't needed, since a rebuild reads the state of all quests again.
    // Several updates in one frame lead to a single rebuild.
    listen(SignalManager::onUserQuestTaskUpdate, [this](int, int64_t) { refreshSoon(); });
    listen(SignalManager::currencyBalanceChangedSignal, [this](ECurrency currency, int64_t before, int64_t now, int,
                                                               int, ECurrencySource source, int64_t) {
        // Reacts only to points gained by completing a quest. A change from 120 to 150 with that
        // source fills the panel, but a change from 150 to 120, or a gain from another source,
        // doesn't.
        if (currency == ECurrency::BATTLE_PASS_POINTS && AppConfig::Ins().battlepass_feature_enabled && now > before &&
            source == ECurrencySource::QUEST_COMPLETION_REWARD)
            BattlePassUIHelper::getInstance().populateBattlePassPanel(battlePassPanel, battlePassTab, false, tabs);
    });
    listen(SignalManager::OnFutureEventChanged, [this](int type) {
        if (type == FutureEventTypes::battlePassReward)
            BattlePassUIHelper::getInstance().updateClaimNotifAndNewSeasonNotifOnBattlePassTab(battlePassTab);
    });
}

std::string QuestMainPopup::getCSBFilePath() {
    return sceneFile;
}

SlideInPopup::AnimationCSBSpecs QuestMainPopup::getSlideInOutAnimPaths() {
    AnimationCSBSpecs specs{sceneFile, "center_pop_in", "center_pop_out"};
    specs.repeatAnim = "animation0";
    return specs;
}

// Both positions are the same, so the popup doesn't travel across the screen. What the player sees
// when it opens and closes comes from "center_pop_in" and "center_pop_out".
void QuestMainPopup::setInAndOutPositions() {
    const engine::Vec2 middle{AppConfig::Ins().screenSize.width / 2, bgNode->position().y};
    setInOutPosition(middle, middle);
}

void QuestMainPopup::extractElementsFromCSB() {
    const float screenWidth = AppConfig::Ins().screenSize.width;
    const auto controller =
        ZvTabsControllerNode::create({{questsTabName, "panel_quests"}, {battlePassTabName, "panel_battlepass"}});
    addChild(controller);
    tabs = controller;
    // tabChangeCallback isn't set yet, so this first change can't run it. The callback uses
    // battlePassPanel and battlePassTab, which are only looked up further down.
    showTab(initialTab == EQuestMainPopupTab::BATTLE_PASS ? battlePassTabName : questsTabName);
    if (engine::Node* strip = ZvUI::findNodeWithName(bgNode, "tab_panel"))
        strip->setPositionX(strip->parent()->size().width * strip->parent()->scaleX() * 0.5f);

    // These are plain pointers to nodes under bgNode, so they are valid only as long as that scene
    // exists.
    questsPanel = ZvUI::findNodeWithName(bgNode, "panel_quests");
    battlePassPanel = ZvUI::findNodeWithName(bgNode, "panel_battlepass");
    battlePassTab = ZvUI::findNodeWithName(bgNode, battlePassTabName);
    // Let the list fill the width of the screen.
    if (auto* list = ZvUI::find<engine::ScrollView>(questsPanel, "scroll_view"))
        list->setSize({screenWidth, list->size().height});

    BattlePassUIHelper& pass = BattlePassUIHelper::getInstance();
    pass.extractElementsOfCSBForBattlePassPanel(battlePassPanel);
    pass.updateClaimNotifAndNewSeasonNotifOnBattlePassTab(battlePassTab);
    pass.populateBattlePassPanel(battlePassPanel, battlePassTab, true, tabs);
    // The player sees the new season now, so remove its notification icon from the tab. The update above still shows
    // the icon this time.
    if (initialTab == EQuestMainPopupTab::BATTLE_PASS && BattlePassDataManager::getInstance().getConfig())
        GameUserPreferences::Inst().setBoolForKey(SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB, false);
    // For a screen 1000 wide and a button 80 wide at scale 1, this gives 500 - 40 = 460. Measured
    // from the middle of the screen, a button with a centred anchor then ends exactly at the right
    // edge.
    closeButton->setPositionX(screenWidth * 0.5f - closeButton->scaleX() * closeButton->size().width * 0.5f);

    tabs->tabChangeCallback = [this](ZvTabsControllerNode* changed) {
        // The quests tab needs no work here, since its list is rebuilt through refreshSoon().
        if (changed->currentTab != battlePassTabName)
            return;
        BattlePassUIHelper& helper = BattlePassUIHelper::getInstance();
        // Clear the preference before updating the tab, so that the icon for a new season
        // disappears in the same step. Without a config there is no season to see yet, and the
        // preference stays as it is.
        if (BattlePassDataManager::getInstance().getConfig()) {
            GameUserPreferences::Inst().setBoolForKey(SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB, false);
            helper.updateClaimNotifAndNewSeasonNotifOnBattlePassTab(battlePassTab);
        }
        const int64_t points =
            UserCurrencyManager::getInstance().getPendingDeltaCurrencyToAnimate(ECurrency::BATTLE_PASS_POINTS);
        // std::exchange runs only if no points are pending. A change of tab with pending points
        // fills the panel too, but leaves the flag set for a later change.
        if (points > 0 || std::exchange(isBattlePassPanelStale, false))
            helper.populateBattlePassPanel(battlePassPanel, battlePassTab, true, changed);
    };
}

// Needs the tabs controller, so call it only after extractElementsFromCSB() has created it.
void QuestMainPopup::showTab(const std::string& tabName) {
    tabs->currentTab = tabName;
    tabs->refreshUIOnTabChange();
}

void QuestMainPopup::refreshUIAndTranslations() {
    // Clear the flag first. populateQuestsScrollView() can ask for another refresh while the list
    // is being touched, and clearing the flag afterwards would lose that request.
    isRefreshDue = false;
    populateQuestsScrollView(questsPanel);
    SlideInPopup::refreshUIAndTranslations();
}

void QuestMainPopup::update(float dt) {
    // Stops at exactly 0, which the comparison below relies on. If claim() has set 4 seconds and
    // each frame takes 0.5, the list can be rebuilt in the eighth frame.
    claimSeconds = std::max(claimSeconds - dt, 0.0f);
    // A request made during the wait isn't lost, because the flag stays set until the refresh
    // clears it.
    if (isRefreshDue && claimSeconds == 0 && !markedToClose())
        refreshUIAndTranslations();
    SlideInPopup::update(dt);
}

void QuestMainPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // Filling the list clears these events too. This also covers events that were added after the
    // last fill.
    if (sender == closeButton)
        clearNewUserQuestRelatedFutureEvents();
    SlideInPopup::click(sender, phase);
}

void QuestMainPopup::onSlideOutComplete() {
    UserQuestsDataManager::getInstance().checkAndSaveDataToFile();
    SlideInPopup::onSlideOutComplete();
    // Cancel delayed actions, since they use this popup.
    stopAll();
}

// The list

void QuestMainPopup::populateQuestsScrollView(engine::Node* panel) {
    // The callbacks read tileSpecs when they run, not when they are set, so they stay correct
    // after the vector has been filled again.
    questList =
        ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(panel, [this](ZvScrollViewControllerNode* list) {
            const auto count = [this] { return static_cast<int>(tileSpecs.size()); };
            // As many columns as tiles puts them all in a single row: five quests take five
            // columns.
            list->numberOfTilesCallback = list->numberOfColumnsCallback = count;
            list->horizontalMarginCallback = [] { return horizontalMargin; };
            list->verticalMarginCallback = [] { return verticalMargin; };
            list->startXPaddingCallback = [] { return startPadding; };
            list->createTileCallback = [this](engine::Widget* sample, int index) -> engine::RefPtr<engine::Node> {
                // An index out of range gives the type NONE, which has no file, so the list gets a
                // copy of its sample tile.
                const auto tile = loadTile(checkAndGetTileSpecFromVec(index).tileType);
                return tile ? tile : sample->clone();
            };
            list->populateTileCallback = [this, list](engine::Node* tile, int index) {
                // Everything except an offer goes to updateRunningQuestTile(), which returns early
                // if it finds no quest.
                if (checkAndGetTileSpecFromVec(index).tileType == EQuestTileSpecType::PURCHASE_BATCH)
                    updatePurchaseQuestTile(tile, index);
                else
                    updateRunningQuestTile(tile, index, list);
                // Comes last, so that it covers the texts which the update has just set.
                ZvUI::translateAndFit(tile);
            };
        });
    // While the list is being touched, keep the old tiles and try again later. Return before
    // tileSpecs changes, since the old tiles are still looked up by their index in it.
    if (!questList || mustWaitForFinger(questList, questList->getScrollView(), [this] { refreshSoon(); }))
        return;
    // The panel may still be visible from an earlier fill. Only the branch for an empty list shows
    // it again.
    ZvUI::findAndSetNodeVisible(panel, "panel_all_quest_finished", false);

    const CDNCentralConfigManager& content = CDNCentralConfigManager::getInstance();
    const auto central = content.getDataState(ECDNConfigType::CENTRAL_CONFIG);
    const auto quests = content.getDataState(ECDNConfigType::QUEST_CONFIG);
    if (central->isDataReady() && quests->isDataReady() && QuestDataManager::getInstance().isQuestConfigsAvailable()) {
        fillAndArrangeTileSpecVec();
        if (tileSpecs.empty()) {
            questList->showError("");
            // The early return leaves the events of new quests alone, since no tile has shown
            // them.
            ZvUI::findAndSetNodeVisible(panel, "panel_all_quest_finished", true);
            return;
        }
        questList->hideSpinner();
        questList->repopulateTiles();
        // Clear the events only after the tiles are filled, since shouldShowNewQuestTag() looks
        // for them. In the other order no tile would be tagged as new.
        clearNewUserQuestRelatedFutureEvents();
    } else if (quests->isFetching || central->isFetching) {
        questList->showSpinner("Fetching Data From Server...");
    } else {
        questList->showError("Couldn't Connect To Server...");
    }
}

void QuestMainPopup::fillAndArrangeTileSpecVec() {
    fillTileSpecVec();
    arrangeTileSpecVec();
}

void QuestMainPopup::fillTileSpecVec() {
    tileSpecs.clear();
    const UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    for (const int32_t questId : player.getAllQuestIDsOfUserQuests()) {
        const EUserQuestStatus status = player.getUserQuest(questId)->status;
        // A claimed or skipped quest loses its tile here, at the next rebuild. A quest that is
        // missing from the config gets none either, since there would be no title or goal to show.
        if ((status == RUNNING || status == CLAIMABLE) && QuestDataManager::getInstance().getQuestByID(questId))
            tileSpecs.push_back({EQuestTileSpecType::RUNNING_QUEST, questId});
    }
    if (shouldShowPurchaseQuestTile(DAILY))
        tileSpecs.push_back({EQuestTileSpecType::PURCHASE_BATCH, -1});
}

void QuestMainPopup::arrangeTileSpecVec() {
    // A spec without a quest gets the key -1 and so comes before keys from 0 up. Keys 1, -1, 0, 1
    // become -1, 0, 1, 1, and the two 1s keep their order because the sort is stable.
    std::ranges::stable_sort(tileSpecs, {}, [](const QuestTileSpec& spec) {
        const auto quest = QuestDataManager::getInstance().getQuestByID(spec.questId);
        return quest ? static_cast<int32_t>(quest->durationType) : -1;
    });
}

// Gives a spec of type NONE with quest -1 if the index is out of range, so callers needn't check
// it first.
QuestMainPopup::QuestTileSpec QuestMainPopup::checkAndGetTileSpecFromVec(int index) const {
    return index >= 0 && index < std::ssize(tileSpecs) ? tileSpecs[static_cast<size_t>(index)] : QuestTileSpec();
}

// The result is also the index of the tile in the list, but only until tileSpecs is filled again.
// Returns -1 if the quest has no tile.
int QuestMainPopup::indexOf(int32_t questId) const {
    const auto found = std::ranges::find(tileSpecs, questId, &QuestTileSpec::questId);
    return found == tileSpecs.end() ? -1 : static_cast<int>(found - tileSpecs.begin());
}

// Looks up the index at the time of the call, because claim() calls this after a delay and the
// tiles may have moved or gone by then.
void QuestMainPopup::repopulateTileOf(int32_t questId) {
    const int index = indexOf(questId);
    if (questList && index >= 0)
        questList->repopulateTile(index);
}

bool QuestMainPopup::shouldShowPurchaseQuestTile(EQuestDurationType duration) {
    const UserQuestUnlocker& unlocker = UserQuestUnlocker::getInstance();
    const UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    // Quests are for sale only if none can be had for free, none is running or waiting to be
    // claimed, and another batch exists. A single claimable quest is enough to hold back the
    // offer.
    return !unlocker.canUnlockNextBatchOfQuestsInFree(duration) &&
           !unlocker.didUserUnlockAllTheQuestsAvailable(duration) && player.getUserQuests(duration, RUNNING).empty() &&
           player.getUserQuests(duration, CLAIMABLE).empty() && !unlocker.getNextBatchOfQuests(duration, 1).empty();
}

void QuestMainPopup::clearNewUserQuestRelatedFutureEvents() {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    // This runs after each successful fill of the list, so avoid writing the file when there is
    // nothing to clear.
    if (events.getFutureEventsByType(UserQuestsDataManager::newEvent).empty())
        return;
    events.clearAllFutureEventsByType(UserQuestsDataManager::newEvent);
    events.saveToFile();
}
