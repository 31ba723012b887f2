/*
 * Sets up the quest and battle pass icons, and decides whether they are visible and which state
 * the quest icon has. A tap on either icon opens the same popup, on a different tab.
 * updateQuestIcon() hides both until the player qualifies for quests, then unlocks quests and
 * derives the state from stored future events and claimable battle pass rewards. A battle pass
 * reward therefore shows up on the quest icon.
 */
#include "Classes/lobby/LobbyQuestIcons.h"

#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassUIHelper.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/QuestMainPopup.h"
#include "Classes/quests/UserQuestUnlocker.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/social/FUEHelper.h"
#include "app_core/content/EAssetDownloadType.h"
#include "app_core/content/ECDNConfigType.h"
#include "app_core/content/GenericFeatureConfig.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/Decoration.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/http/BundleDownload.h"

namespace {

constexpr const char* questFile = "csd_resources/MainMenu_QuestNode.csb";

// The states of the quest icon: nothing new, new quests, or a reward to collect.
enum EQuestIcon : int { QUIET = 0, NEWS = 1, REWARD = 2 };

bool hasFutureEvent(int type) {
    return !FutureEventsManager::getInstance().getFutureEventsByType(type).empty();
}

// With no season configured, or once its end time has passed, this returns false even if unclaimed
// rewards are left.
bool hasBattlePassReward() {
    const BattlePassDataManager& pass = BattlePassDataManager::getInstance();
    const auto season = pass.getConfig();
    return season && !GameClock::isOver(season->getEndTime()) && !pass.getAllClaimableRewards().empty();
}

// A reward wins over news: if new quests and a battle pass reward are both waiting, this returns
// REWARD, and NEWS can appear once the reward is collected. Without quest configs, the battle pass
// alone can still lead to REWARD.
EQuestIcon questIcon() {
    bool done = false;
    bool changed = false;
    if (QuestDataManager::getInstance().isQuestConfigsAvailable()) {
        // Clear the events of expired quests before asking for completed ones, or an expired quest
        // could keep the icon at REWARD.
        UserQuestsDataManager::getInstance().clearFutureEventsForStatusChangeForExpiredUserQuests(
            FutureEventTypes::questsCompleted);
        done = hasFutureEvent(FutureEventTypes::questsCompleted);
        changed = hasFutureEvent(FutureEventTypes::newQuests);
    }
    if (done || hasBattlePassReward())
        return REWARD;
    return changed ? NEWS : QUIET;
}

// While the server's time is unknown, the player gets offlineText as an error instead of the
// popup. FUEHelper is told about the opening only if show() succeeds.
void openQuests(QuestMainPopup::EQuestMainPopupTab tab, const char* offlineText) {
    // Quests depend on the server's time.
    if (!GameClock::isServerTimeKnown())
        LobbyButtons::showError(offlineText);
    else if (QuestMainPopup::show(tab))
        FUEHelper::getInstance().onQuestPopupOpen();
}

} // namespace

LobbyQuestIcons::LobbyQuestIcons(engine::Node* lobby, LobbyButtons& buttons) {
    using Tab = QuestMainPopup::EQuestMainPopupTab;
    quest = buttons.attachIcon(lobby, "quest_node",
                               [] { openQuests(Tab::QUESTS, "Please connect to the internet for challenges!"); });
    quest.setNotification(false);
    battlePass = buttons.attachIcon(lobby, "FileNode_battle_pass", [] {
        openQuests(Tab::BATTLE_PASS, "Please connect to the internet for Battle Pass!");
    });
    if (!battlePass.node)
        return;
    const engine::Node* panel = battlePass.node->parent();
    // A node's position is relative to its parent, so the middle of the screen, x = 640 on a
    // screen 1280 wide, is converted to the panel's coordinates first. The height from the scene
    // file stays.
    battlePass.node->setPositionX(panel->toLocal({AppConfig::Ins().screenSize.width / 2, 0}).x);
    battlePass.setNotification(false);

    // When new pictures for the battle pass have been downloaded, remove the old ones from memory.
    ZvSignalConnectionControllerNode::listen(
        battlePass.node, SignalManager::onAssetDownloadQueueV2DownloadResult,
        [](int status, int type, const std::string&, int64_t config, const std::string&) {
            if (EAssetDownloadType{type} == EAssetDownloadType::FEATURE_BASE_PACKAGE &&
                static_cast<ECDNConfigType>(config) == ECDNConfigType::BATTLE_PASS_CONFIG &&
                (status < 0 || status == engine::BundleDownload::sameVersion))
                BattlePassUIHelper::getInstance().removeTextureForBattlePassUI();
        });
}

void LobbyQuestIcons::updateQuestIcon() {
    const bool shows = QuestDataManager::getInstance().qualifiesForMainMenuTileShow();
    for (engine::Node* node : {quest.node, battlePass.node})
        if (node)
            node->setVisible(shows);
    if (!shows)
        return;
    // Unlock before questIcon() runs below, so that events stored by the unlocking already count
    // in this update.
    UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
    if (ZvComExtensionData* data = ZvComExtensionData::of(quest.node))
        data->visualStateEnabled = true;
    // The enum's value is passed as the number of the visual state, so 0, 1 and 2 must stay in
    // step with the states in questFile.
    ZvUI::changeVisualStateWithAnimation(quest.node, questFile, questIcon());
    Decoration::mark(quest.node);
}
