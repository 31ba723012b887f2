#include "Classes/world_tour/FameSystemController.h"

#include "Classes/world_tour/FameSystemDataManager.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr ECurrency fame = ECurrency::FAMEPOINTS;

// If a player's fame points are unknown, they're estimated: players from this XP level on are assumed to be
// experienced.
constexpr int firstStrongLevel = 47;
constexpr int64_t pointsOfBeginners = 20;
constexpr int64_t pointsOfStrongPlayers = 6000;

// A pointer shows players that they can tap their league. It appears only for players with this many points, after this
// time in the app.
constexpr int64_t pointerFromPoints = 200000;
constexpr int64_t pointerFromSeconds = 120;

// A season counts as over if this many seconds remain, or fewer. The limit isn't -1, because that can also mean that
// there is no season.
constexpr int64_t seasonOver = -2;

constexpr const char* ladderSeenKey = "NUM_TIMES_FP_LADDER_POPUP_SEEN";
constexpr const char* levelUpSeenKey = "NUM_TIMES_FP_LEVELUP_SEEN";

int64_t chipsOf(const FutureEvent& event) {
    return GenericPrize::getCurrencyPrizeFromVector(event.rewards, static_cast<int32_t>(ECurrency::COIN));
}

void removeEvent(int64_t id) {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    events.clearFutureEventByID(id);
    events.saveToFile();
}

} // namespace

FameSystemController& FameSystemController::getInstance() {
    static FameSystemController instance;
    return instance;
}

int64_t FameSystemController::addFamePointsOnWinning(ECurrencySource source, int64_t chips) {
    const int64_t points = FameSystemDataManager::getInstance().getCoinsToFamePointsConversion(source, chips);
    const GameUserPreferences::OneWrite together;
    FameSystemDataManager::getInstance().noteBalanceAtSeasonEnd();
    UserCurrencyManager::getInstance().changeUserBalance(fame, points, source);
    return points;
}

int64_t FameSystemController::getFamePointsToShowForOpponent(int64_t famePoints, int xpLevel) const {
    if (famePoints != -1)
        return famePoints;
    return xpLevel < firstStrongLevel ? pointsOfBeginners : pointsOfStrongPlayers;
}

int64_t FameSystemController::getExtraPercentForFameLevel(ECurrencyLevelBenefits kind) const {
    return CurrencyLevelBenefitsDataManager::getInstance().getExtraPercentForPlayer(kind);
}

void FameSystemController::updateFameBonusHolder(engine::Node* holder, ECurrencyLevelBenefits kind) {
    FameSystemUIHelper::getInstance().updateFameBonusHolder(
        holder, UserCurrencyManager::getInstance().getUserLevelInteger(fame), getExtraPercentForFameLevel(kind));
}

// Level-ups

void FameSystemController::clearPendingLevelUps() {
    UserCurrencyManager::getInstance().clearPendingLevelUpToShow(fame);
}

bool FameSystemController::checkAndShowLevelUpOnMainMenuEnter() {
    // If a season's reward is still unpaid, the app was closed before the player claimed it, so show the popup again.
    if (const int due = FameSystemDataManager::getInstance().getLevelOfDueSeasonReward(); due != -1) {
        showSeasonStartAndEndPopups(due, UserCurrencyManager::getInstance().getUserLevelInteger(fame));
        return true;
    }
    return checkAndShowActualLevelUp();
}

bool FameSystemController::checkAndShowActualLevelUp() {
    bool shown = false;
    for (const auto& event : FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::fameLevelUp)) {
        if (chipsOf(*event) == 0)
            removeEvent(event->futureEventID);
        else if (doShowLevelUp(event))
            shown = true;
    }
    return shown;
}

bool FameSystemController::doShowLevelUp(const std::shared_ptr<FutureEvent>& event) {
    if (!FameSystemUIHelper::getInstance().showLevelUpPopup(event))
        return false;
    GameUserPreferences::Inst().incrementIntegerForKey(levelUpSeenKey, 0);
    return true;
}

void FameSystemController::claimLevelUp(const std::shared_ptr<FutureEvent>& event) {
    const auto takeEvent = [&] {
        const auto pending = FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::fameLevelUp);
        if (std::ranges::find(pending, event) == pending.end())
            return false;
        removeEvent(event->futureEventID);
        clearPendingLevelUps();
        return true;
    };
    GenericPrizeClaimHelper::claimOnce(takeEvent, {GenericPrize::of(ECurrency::COIN, chipsOf(*event))},
                                       ECurrencySource::FAME_SYSTEM_LEVEL_UP);
}

// Seasons

void FameSystemController::refreshSeason() {
    FameSystemDataManager& seasons = FameSystemDataManager::getInstance();
    if (seasons.getSeasonRemainingSeconds() <= seasonOver) {
        GenericFeatureConfigManager& configs = GenericFeatureConfigManager::getInstance();
        configs.invalidateFeatureConfig(EAppFeature::FAME_SYSTEM);
        configs.checkAndFetchFeatureConfig(EAppFeature::FAME_SYSTEM);
    }
    seasons.checkAndInitializeLastSeasonPlayTime();
}

bool FameSystemController::checkAndShowSeasonEnd() {
    FameSystemDataManager& seasons = FameSystemDataManager::getInstance();
    if (!seasons.didLastSeasonEnd())
        return false;
    // The popup for a new level shows the player's current level, so it must open before they are demoted. The next
    // call then handles the season's end.
    if (checkAndShowActualLevelUp())
        return true;
    clearPendingLevelUps();
    seasons.checkAndDemoteOnSeasonEnd();
    showSeasonStartAndEndPopups(seasons.getLevelOfDueSeasonReward(),
                                UserCurrencyManager::getInstance().getUserLevelInteger(fame));
    return true;
}

// Popups and animations

void FameSystemController::showSeasonStartAndEndPopups(int oldLevel, int newLevel) {
    FameSystemUIHelper::getInstance().showSeasonStartAndEndPopups(oldLevel, newLevel);
}

void FameSystemController::checkAndShowFamePointGainAnimOnMainMenu(engine::Node* parent) {
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const int64_t gained = wallet.getPendingDeltaCurrencyToAnimate(fame);
    const auto level = DbCurrencyLevel::getLevelByAmount(fame, wallet.getUserBalance(fame));
    if (gained > 0 && level)
        FameSystemUIHelper::getInstance().showFamePointGainAnimOnMainMenu(parent, level->levelId, gained);
}

void FameSystemController::showFameLadderPopup() {
    GameUserPreferences::Inst().incrementIntegerForKey(ladderSeenKey, 0);
    FameSystemUIHelper::getInstance().showFameLadderPopup();
}

void FameSystemController::showInfoPopupWithTabs() {
    FameSystemUIHelper::getInstance().showInfoPopupWithTabs();
}

bool FameSystemController::shouldShowFUEPointerOnHUD() const {
    return GameUserPreferences::Inst().getIntegerForKey(ladderSeenKey, 0) == 0 &&
           UserCurrencyManager::getInstance().getUserBalance(fame) >= pointerFromPoints &&
           SessionVariables::getInstance().getSessionLength() > pointerFromSeconds;
}
