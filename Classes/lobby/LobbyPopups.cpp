#include "Classes/lobby/LobbyPopups.h"

#include "Classes/lobby/BlackJackPromotion.h"
#include "Classes/lobby/LobbyToasts.h"
#include "Classes/lobby/LobbyTopBar.h"
#include "Classes/lobby/MainMenuScrollView.h"
#include "Classes/lobby/TableLocationPromotionHelper.h"
#include "Classes/lobby/WhatsNewManager.h"
#include "Classes/platform/CrossPromoManager.h"
#include "Classes/platform/CrossPromoUIHelper.h"
#include "Classes/platform/FacebookLoginPromotionHelper.h"
#include "Classes/platform/GDPRPopup3.h"
#include "Classes/platform/NotificationPermissionManager.h"
#include "Classes/platform/PlayAgeSignalUIHelper.h"
#include "Classes/platform/RateAppInternalPopup.h"
#include "Classes/platform/UserRestoreUIHelper.h"
#include "Classes/rewards/PiggyBankUIHelper.h"
#include "Classes/rewards/XPLevelUpReward.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/social/EditUserNamePopupV2.h"
#include "Classes/social/RankingRewardPopupHelper.h"
#include "Classes/social/ReferralPopupHelper.h"
#include "Classes/store/PurchasePopupTile2.h"
#include "Classes/store/SalePopupNew.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/FameSystemDataManager.h"
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "app_core/content/EAppFeature.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/DoubleTap.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "engine/store/Store.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

// Period for popups that are checked only once in each visit to the lobby.
constexpr float never = std::numeric_limits<float>::infinity();
constexpr float eachFrame = 0;

// After this many popups in one visit, no more optional ones are opened.
constexpr int mostPopups = 4;

void checkAndShowFullDevicePopup() {
    bool& told = SessionVariables::getInstance().fullDeviceTold;
    if (!told && engine::store().wasRefused())
        told =
            GenericTwoButtonPopupV2::show({.title = "Device Full",
                                           .text = "Your device has no room left. What you win or buy now may be lost.",
                                           .note = "Delete something, and all is kept again."}) != nullptr;
}

} // namespace

// Returns the popups that the lobby opens automatically. Their order matters, because an open popup delays those after
// it.
std::vector<LobbyPopups::Row> LobbyPopups::list(MainMenuScrollView* strip) {
    using enum ETurn;
    const auto worldTourTile = [strip] {
        return strip ? strip->pictureOf(EMainMenuCenterButtonType::SAGAMAP) : nullptr;
    };
    return {
        // Popups that pay the player, need an answer or report a loss.
        {{0, never}, AT_ONCE, [] { PlayAgeSignalUIHelper::getInstance().checkAndShowGameBlockPopup(); }},
        {{0, 1}, NEXT, &SitNGoAndChaadarUIHelper::showSitngoStreakEventProgressResetPopup},
        {{0, 3}, AT_ONCE, &GDPRPopup3::checkAndShowGDPRPopupForIOS},
        {{0, never}, NEXT, &EditUserNamePopupV2::checkAndShowForTheFirstTime},
        {{0, eachFrame}, AT_ONCE, [this] { checkAndShowFameSeasonEndOrLevelUp(); }},
        // These two functions wait until no other popup is open, so they can be called at any time.
        {{0, never}, AT_ONCE, [] { CrossPromoManager::getInstance().checkAndShowPrizePopup(); }},
        {{0, never}, AT_ONCE, &UserRestoreUIHelper::checkAndShowUserRestorePopup},
        {{0, 5}, NEXT, [] { CrossPromoUIHelper::getInstance().checkAndShowCrossPromoRewardPopup(); }},
        {{0.5f, 2.5f}, NEXT, [] { FacebookLoginPromotionHelper::getInstance().checkAndShowRewardPopup(); }},
        {{1, 10}, NEXT, &ReferralPopupHelper::checkAndShowReferralRewardPopup},
        {{1, 4}, NEXT, &checkAndShowXPLevelUpRewardPopup},
        {{1, 1}, NEXT, [this] { bonuses.checkAndShowDailyBonusPopup(); }},
        {{1, 1}, NEXT, [this] { bonuses.checkAndShowEntryBonusV2(); }},
        {{1, 5}, NEXT, &RankingRewardPopupHelper::checkAndShowSitngoEventLeaderboardReward},
        {{1, 1}, NEXT, &checkAndShowFullDevicePopup},
        {{2, never}, NEXT, &NotificationPermissionManager::checkAndAskForNotificationPermissionOnEnter},
        {{1, eachFrame}, NEXT, [this] { bonuses.checkAndGiveFestiveBonus(); }},

        // Popups that want something from the player come last.
        {{2, never}, IF_ROOM, [] { FacebookLoginPromotionHelper::getInstance().checkAndShowLoginPopup(); }},
        {{2, never}, IF_ROOM, [] { CrossPromoUIHelper::getInstance().checkAndShowCrossPromoPopup(); }},
        {{2, never}, IF_ROOM, &RateAppInternalPopup::checkAndPromptRateApp},
        {{2, never}, IF_ROOM, [worldTourTile] { SagaMapUIUtils::checkAndShowSagaMapIntroPopup(worldTourTile); }},
        {{2, never}, IF_ROOM, &checkAndShowBlackJackPromotionPopup},
        {{2, 1}, IF_ROOM, &TableLocationPromotionHelper::checkAndShowTableLocationPromotion},
        {{3.1f, 1}, IF_ROOM, &SalePopupNew::checkAndShowSalePopup},
        {{2, 3}, IF_ROOM, &PurchasePopupTile2::checkAndShowPurchaseVIPPopup},
        {{2, 3}, IF_ROOM, &WhatsNewManager::checkAndShowWhatsNewPopupV2},
        {{4, 10}, IF_ROOM, &PiggyBankUIHelper::checkAndShowPiggyBankFullPopup},
        {{2, 1}, IF_ROOM, [this] { bonuses.checkAndPromptRating(); }},
    };
}

LobbyPopups::LobbyPopups(LobbyTopBar& bar, const LobbyToasts& messages, MainMenuScrollView* strip)
    : topBar(bar), toasts(messages), rows(list(strip)) {
    seasons = SignalManager::onGenericFeatureConfigFetch.connect([this](int feature) {
        // Check the fame league again once its new season has arrived. If the server doesn't have one yet, wait until a
        // popup closes, or the game would ask for it again and again.
        if (EAppFeature{feature} == EAppFeature::FAME_SYSTEM &&
            FameSystemDataManager::getInstance().getSeasonRemainingSeconds() > 0)
            fameCheckWaits = true;
    });
}

void LobbyPopups::update(float dt) {
    bonuses.update(dt);
    for (Row& row : rows) {
        if (!row.look.passed(dt))
            continue;
        if (row.turn != ETurn::AT_ONCE && isBusy()) {
            // Check again in the next frame, because the next regular check may be far away, or there may be none.
            if (row.turn == ETurn::NEXT || row.look.period == never)
                row.look.left = 0;
        } else if (row.turn != ETurn::IF_ROOM || hasRoomForOffers()) {
            row.checkAndShow();
            // Offers have a price, or lead to another screen.
            if (row.turn == ETurn::IF_ROOM && PopupManager::getInstance()->getTopPopup())
                ignoreTapsForAMoment(true);
        }
    }
}

bool LobbyPopups::isBusy() const {
    return PopupManager::getInstance()->getNumOfActivePopups() != 0 || topBar.areChipsArriving() || toasts.isShowing();
}

bool LobbyPopups::hasRoomForOffers() const {
    return popupsOpened + bonuses.stillToCome() < mostPopups;
}

void LobbyPopups::onPopupClose() {
    fameCheckWaits = true;
    checkAndShowFameSeasonEndOrLevelUp();
}

void LobbyPopups::checkAndShowFameSeasonEndOrLevelUp() {
    if (!fameCheckWaits || topBar.areChipsArriving())
        return;
    fameCheckWaits = false;
    FameSystemController& fame = FameSystemController::getInstance();
    fame.refreshSeason();

    const PopupManager* popups = PopupManager::getInstance();
    const int open = popups->getNumOfActivePopups();
    const bool onlyWorldTour = open == 1 && popups->getTopPopupID() == PopupIDs::SAGA_MAP_WORLD_TOUR_POPUP;
    if (BaseSceneManager::getInst()->getCurrentScene() != SceneEnum::MAIN_MENU || (open > 0 && !onlyWorldTour))
        return;

    if (fame.checkAndShowSeasonEnd())
        topBar.updateFameUI();
    else if (!fame.checkAndShowLevelUpOnMainMenuEnter())
        topBar.animateFamePoints();
}
