#include "Classes/lobby/MainMenuLayer.h"

#include "Classes/platform/NotificationPermissionManager.h"
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/UserQuestUnlocker.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "app_core/content/GenericFeatureConfig.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/Decoration.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"

namespace {

constexpr const char* giftFile = "csd_resources/secret_gift_node.csb";
constexpr const char* dailyBonusFile = "csd_resources/MainMenu_DailyBonus_0.csb";
constexpr const char* wheelFile = "csd_resources/MainMenu_SpinWheel.csb";
constexpr const char* questFile = "csd_resources/MainMenu_QuestNode.csb";
constexpr const char* piggyFile = "csd_resources/piggybank_icon.csb";

// The states of the quest icon: nothing new, new quests, or a reward to collect.
enum EQuestIcon : int { QUIET = 0, NEWS = 1, REWARD = 2 };

// Seconds for which the wheel stands still after a spin.
constexpr int64_t wheelRestSecs = 300;

void loop(engine::Node* node, const char* sceneFile, const char* animation) {
    ZvUI::runRepeatOrNonRepeatAnim(node, sceneFile, false, true, "", animation);
    Decoration::mark(node);
}

void playOnce(engine::Node* node, const char* sceneFile, const char* animation) {
    ZvUI::runRepeatOrNonRepeatAnim(node, sceneFile, true, false, animation, "");
}

bool hasFutureEvent(int type) {
    return !FutureEventsManager::getInstance().getFutureEventsByType(type).empty();
}

bool hasBattlePassReward() {
    const BattlePassDataManager& pass = BattlePassDataManager::getInstance();
    const auto season = pass.getConfig();
    return season && !GameClock::isOver(season->getEndTime()) && !pass.getAllClaimableRewards().empty();
}

EQuestIcon questIcon() {
    bool done = false;
    bool changed = false;
    if (QuestDataManager::getInstance().isQuestConfigsAvailable()) {
        UserQuestsDataManager::getInstance().clearFutureEventsForStatusChangeForExpiredUserQuests(
            FutureEventTypes::questsCompleted);
        done = hasFutureEvent(FutureEventTypes::questsCompleted);
        changed = hasFutureEvent(FutureEventTypes::newQuests);
    }
    if (done || hasBattlePassReward())
        return REWARD;
    return changed ? NEWS : QUIET;
}

// Starts an icon's animation, unless it's already running.
void changeAnimation(engine::Node* node, engine::Button* button, const char* sceneFile, bool jumps,
                     const std::string& wanted, std::string& current) {
    if (!node || !button || current == wanted)
        return;
    current = wanted;
    ZvUI::findAndSetNodeVisible(button->parent(), "particle", jumps);
    node->stopAll();
    loop(node, sceneFile, wanted.c_str());
}

} // namespace

void MainMenuLayer::addOrRemoveSecretGiftEmitter() {
    const bool ready = SecretGiftData::isSecretGiftReadyToClaim();
    if (ready || SecretGiftData::getRemainingTime() > 0)
        changeAnimation(secretGift.node, secretGift.button, giftFile, ready,
                        ready ? "secret_gift_anim_jumping" : "secret_gift_anim_normal", secretGiftAnimName);
}

void MainMenuLayer::onSecretGiftTimerComplete(ZvTimerControllerNode*) {
    addOrRemoveSecretGiftEmitter();
    checkAndShowFUEAnimation();
}

void MainMenuLayer::setSecretGiftTimer() {
    const int64_t left = SecretGiftData::getRemainingTime();
    if (secretGiftTimer && left > 0)
        secretGiftTimer->setRemainingTime(left, false);
}

void MainMenuLayer::addOrRemoveDailyBonusEmitter() {
    const bool due = DailyBonusData::getIns().getTodaysBonus().second > 0;
    changeAnimation(dailyBonus.node, dailyBonus.button, dailyBonusFile, due,
                    due ? "daily_bonus_anim_jumping" : "daily_bonus_anim_normal", dailyBonusAnimName);
}

void MainMenuLayer::updateNotificationOnProfilePic() {
    if (!profileNotifIcon) {
        profileNotifIcon = ZvUI::findNodeWithName(topLeftPanel, "FN_notif_icon_profile_pic");
        loop(profileNotifIcon, "csd_resources/notification_icon.csb", "bounce_anim");
    }
    if (profileNotifIcon)
        profileNotifIcon->setVisible(FutureEventHelper::getInstance().getNotifCountOnDashboardProfile() > 0);
}

void MainMenuLayer::checkAndAskForNotificationPermissionOnEnter() {
    NotificationPermissionManager& permission = NotificationPermissionManager::getInstance();
    if (GameUserPreferences::Inst().getNumberOfAppLaunch() == 1 && permission.getNumTimesInternalPermissionAsked() == 0)
        permission.checkAndAsk();
}

void MainMenuLayer::checkAndShowPiggyBankFullAnimation() {
    if (PiggyBankDataManager::getInstance().isPiggyBankFull())
        loop(piggyPanel, piggyFile, "I_am_full_animation");
}

void MainMenuLayer::checkAndShowChipsStoreDiscountAnimation() {
    if (StoreDiscountSaleManager::getInstance().isStoreDiscountRunning())
        loop(getChipsSaleButton, "csd_resources/chips_button_sale_icon.csb", "bounce_anim");
}

void MainMenuLayer::checkAndShowSpinWheelRotationAnimation() {
    if (!wheel.node)
        return;
    wheel.node->stopAll();
    using namespace GameUserPreferencesKeys;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t spins = preferences.getInt64ForKey(NUM_TIMES_SPIN_WHEEL, 0);
    const int64_t rested = GameClock::secondsSince(LAST_TIME_SPIN_WHEEL_ROTATED);
    const bool inviting = spins == 0 || (spins > 0 && rested >= wheelRestSecs);
    if (inviting && UserCurrencyManager::getInstance().getUserBalance(ECurrency::GEMS) >= 1)
        loop(wheel.node, wheelFile, "wheel_rotate_anim");
}

void MainMenuLayer::checkAndShowPiggyBankAddCurrenyAnimation() {
    if (!piggyPanel || isAnyPopupOpen() || PiggyBankDataManager::getInstance().isPiggyBankFull() ||
        AppConfig::isPurchaseBannedInLocale())
        return;
    if (!hasFutureEvent(FutureEventTypes::piggyFillAnimation)) {
        playOnce(piggyPanel, piggyFile, "normal_animation");
        return;
    }
    playOnce(piggyPanel, piggyFile, "chips_add_animation");
    FutureEventsManager::getInstance().clearAllFutureEventsByType(FutureEventTypes::piggyFillAnimation);
    FutureEventsManager::getInstance().saveToFile();
}

void MainMenuLayer::updateQuestIcon() {
    const bool shows = QuestDataManager::getInstance().qualifiesForMainMenuTileShow();
    for (engine::Node* node : {quest.node, battlePass.node})
        if (node)
            node->setVisible(shows);
    if (!shows)
        return;
    UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
    hasExpiredQuests = hasFutureEvent(FutureEventTypes::expiredQuestsPaid);
    if (ZvComExtensionData* data = ZvComExtensionData::of(quest.node))
        data->visualStateEnabled = true;
    ZvUI::changeVisualStateWithAnimation(quest.node, questFile, questIcon());
    Decoration::mark(quest.node);
}
