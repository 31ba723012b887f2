/*
 * Checks, one function per topic, whether the player must be told or asked something, and opens
 * the popup for it. The conditions come from preferences, session flags and the list of future
 * events, so the functions hold no state and can be called again at each visit. Where something is
 * paid or reset, that happens before the popup opens, and the popup only reports it. The two
 * leaderboard functions share forEachAwaitedRanking(), so that results are fetched for the same
 * leaderboards for which they are shown later.
 */
#include "Classes/lobby/LobbyNotices.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/GDPRHelper.h"
#include "Classes/platform/GDPRPopup3.h"
#include "Classes/platform/NotificationPermissionManager.h"
#include "Classes/platform/UserRestoreUIHelper.h"
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/social/RankingRewardPopupHelper.h"
#include "Classes/social/ReferralPopupHelper.h"
#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/EScoreType.h"
#include "app_core/account/UserDataRestoreManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/FutureEventKeys.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/scenefile/Timeline.h"
#include "engine/store/Store.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace GameUserPreferencesKeys;
using zvui::GenericTwoButtonPopupV2;

namespace {

// Opacity of the layer behind the level-up popup, out of 255, so about 61%.
constexpr uint8_t rewardDimmer = 155;

constexpr const char* coinsFile = "csd_resources/ui/level_up/chips_collect.csb";
// The first and the last frame in which coins of the animation arrive at the player's balance.
constexpr int firstFrameAtWallet = 241;
constexpr int lastFrameAtWallet = 285;

// Adds up the chips of all waiting level-ups, so that several are paid and shown together: events
// with 500 and 1,000 chips give 1,500. The sum is 0 if there are no events, or if none of them
// contains chips.
int64_t pendingLevelUpChips() {
    int64_t sum = 0;
    for (const auto& event : FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::xpLevelUp))
        sum += GenericPrize::getCurrencyPrizeFromVector(event->rewards, static_cast<int32_t>(ECurrency::COIN));
    return sum;
}

// Animates coins that fly from the popup to the player's balance.
void playCoins(GenericTwoButtonPopupV2* popup) {
    engine::Node* coins = ZvUI::findNodeWithName(popup, "FileNode_2");
    // Start the animation before asking for the timeline, since the timeline is looked up on the
    // node that plays it.
    ZvUI::runRepeatOrNonRepeatAnim(coins, coinsFile, true, false, "animation_coin_appear", "");
    engine::Timeline* timeline = ZvUI::getExistingTimelineOnNode(coins);
    const engine::Node* wallet = ZvUI::findNodeWithName(BaseSceneManager::getInst()->getScene(), "coin_bg");
    // The balance's position is relative to its parent, so it's converted to world coordinates
    // there, and then to those of the coins, which the timeline uses. The target is 75 units to
    // the left of the balance and 5 above it. If the scene has no balance, the coins fly as the
    // scene file says.
    if (timeline && wallet)
        ZvUI::setPositionInTimeline(
            timeline, firstFrameAtWallet, lastFrameAtWallet,
            coins->toLocal(wallet->parent()->toWorld(wallet->position() + engine::Vec2{-75, 5})));
}

// Calls `fn` for each leaderboard that may have a result for the player: those for all tournaments, if the player has
// taken part, and those of events. `fn` gets the leaderboard's name, and its key as RankingRewardPopupHelper expects
// it.
void forEachAwaitedRanking(const std::function<void(const LeaderboardKey&, const std::string& name)>& fn) {
    // These leaderboards have no name of their own, so `fn` gets an empty one.
    for (const EGameId game : {EGameId::SITNGO, EGameId::CHAADAR})
        if (const LeaderboardKey board{.gameId = game}; ClientRankingsManagerV2::getAwaitedIndex(board) > 0)
            fn(ClientRankingsManagerV2::toBeTold(board), "");
    for (const auto& event : FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::sitNGoEvent)) {
        const int64_t buyIn = event->getIntegerFromMap(FutureEventKeys::BUY_IN_AMOUNT, 0);
        const std::string daily = EScoreDurationType_toString(EScoreDurationType::DAILY);
        // An event without a duration counts as daily. One with a buy-in of 5,000 and no duration
        // gives the key {SITNGO, 5000, POINTS, DAILY, 0}.
        const auto period =
            EScoreDurationType_fromString(event->getStringFromMap(FutureEventKeys::SCORE_DURATION_TYPE, daily));
        // The buy-in is part of the key. An event without one reads as 0 and is skipped, since its
        // leaderboard couldn't be identified.
        if (buyIn != 0)
            fn(ClientRankingsManagerV2::toBeTold({EGameId::SITNGO, buyIn, EScoreType::POINTS, period, 0}),
               event->getStringFromMap(FutureEventKeys::LEADERBOARD_NAME, ""));
    }
}

} // namespace

void LobbyNotices::checkAndShowGDPRPopupForIOS() {
    if (AppConfig::Ins().getOSType() != 0)
        return;
    GDPRHelper& consent = GDPRHelper::getInstance();
    // Determine the user's status first, since the question whether to show the popup comes after
    // it.
    consent.checkAndSetGDPRUserStatus();
    if (consent.shouldShowGDPRPopup())
        GDPRPopup3::show();
}

void LobbyNotices::checkAndAskForNotificationPermissionOnEnter() {
    NotificationPermissionManager& permission = NotificationPermissionManager::getInstance();
    // The number of launches stays 1 during the whole first session, in which the player can enter
    // the lobby several times. The second condition keeps later visits from asking again.
    if (GameUserPreferences::Inst().getNumberOfAppLaunch() == 1 && permission.getNumTimesInternalPermissionAsked() == 0)
        permission.checkAndAsk();
}

void LobbyNotices::checkAndShowFullDevicePopup() {
    // A reference, so that the assignment below changes the session's flag. It's set only if the
    // popup really opened; otherwise the next check tries again. Once it's set, the player isn't
    // told again in this session.
    bool& told = SessionVariables::getInstance().fullDeviceTold;
    if (!told && engine::store().wasRefused())
        told =
            GenericTwoButtonPopupV2::show({.title = "Device Full",
                                           .text = "Your device has no room left. What you win or buy now may be lost.",
                                           .note = "Delete something, and all is kept again."}) != nullptr;
}

void LobbyNotices::checkAndShowUserRestorePopup() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // Restoring makes sense only for a known user who is logged in to Facebook. Players who
    // cleared their data, or who have already decided, aren't asked.
    if (UserDetailManager::localUserId() <= 0 || preferences.didClearData() || !FacebookHelper::Ins().isLoggedIn() ||
        preferences.getBoolForKey(DID_TAKE_DECISION_ON_USER_DATA_RESTORE, false))
        return;
    UserDataRestoreManager::getInstance().checkAndFetchAllConnectedAccountsInfo();
    UserRestoreUIHelper::getInstance().checkAndShowUserRestoreSelectionPopup();
}

void LobbyNotices::checkAndShowReferralRewardPopup() {
    // Open only one of the two popups. The other waits for the next check.
    if (!ReferralPopupHelper::checkAndShowRewardsPopupForInviter())
        ReferralPopupHelper::checkAndShowRewardPopupOnCodeEnter();
}

void LobbyNotices::checkAndShowXPLevelUpRewardPopup() {
    // Read the amount before the events are cleared, since the popup shows it afterwards.
    const int64_t chips = pendingLevelUpChips();
    if (chips == 0)
        return;
    // Pay the reward before showing the popup, since the player may leave at any time.
    const auto takeEvents = [] {
        // Remove the events and save that at once. If they were still in the file after a restart,
        // the same level-ups would be paid again.
        FutureEventsManager::getInstance().clearAllFutureEventsByType(FutureEventTypes::xpLevelUp);
        FutureEventsManager::getInstance().saveToFile();
        return true;
    };
    GenericPrizeClaimHelper::claimOnce(takeEvents, {GenericPrize::of(ECurrency::COIN, chips)},
                                       ECurrencySource::XP_LEVEL_UP_REWARD);

    const auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup("csd_resources/ui/level_up/level_up_reward_popup.csb",
                                                                  PopupIDs::XP_LEVEL_UP_POPUP);
    // The chips are already paid here, so without a popup the player misses only the message.
    if (!popup)
        return;
    ZvUI::setuiTextRecursive(popup, "reward_amount",
                             Utils::int64ToCommaFormattedV2(chips, AppConfig::Ins().numericSystem) +
                                 LocalizationManager::getInstance().getTranslationFor(" CHIPS"),
                             false, true);
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    // Neither a tap beside the popup nor the back key closes it. It slides out by itself through
    // the callback below.
    popup->closeOnBackgroundTouch = false;
    popup->closeOnBack = false;
    popup->centerHorizonallyOnScreen();
    popup->setBGLayerOpacity(rewardDimmer);
    // The callback is stored in the popup, so it captures a plain pointer. A captured owning
    // pointer would make the popup own itself, and it would never be freed.
    popup->slidInCallback = [popup = popup.get()] { popup->slideOut(); };
    playCoins(popup);
}

void LobbyNotices::showSitngoStreakEventProgressResetPopup() {
    // This call does the reset and returns whether there was one, so calling this function changes
    // the progress, not just the screen.
    if (SitNGoAndChaadarCollectableDataManager::getInstance().checkAndResetSitngoStreakEventProgress())
        GenericTwoButtonPopupV2::show({.title = "Event Streak Reset!",
                                       .text = "Your crown progress was reset for leaving\nthe game room early."});
}

void LobbyNotices::checkAndShowSitngoEventLeaderboardReward() {
    // Only one result is shown at a time.
    forEachAwaitedRanking([](const LeaderboardKey& board, const std::string& name) {
        // The event's name is translated by itself and then put into the translated sentence, so
        // "GOLD" gives "GOLD SIT-N-GO LEADERBOARD RESULTS" in English. Without a name the title
        // stays empty.
        RankingRewardPopupHelper::getInstance().checkandShowRankingRewardPopup(
            board, name.empty()
                       ? ""
                       : Utils::fillPlaceholders(
                             LocalizationManager::getInstance().getTranslationFor("%s SIT-N-GO LEADERBOARD RESULTS"),
                             {LocalizationManager::getInstance().getTranslationFor(name)}));
    });
}

void LobbyNotices::refreshClientRankingInfoForSitngoEvent() {
    forEachAwaitedRanking([](const LeaderboardKey& board, const std::string&) {
        ClientRankingsManagerV2::getInstance().refreshDataIfNeeded(board);
    });
}
