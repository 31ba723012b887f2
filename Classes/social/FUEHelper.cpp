/*
 * Decides when a hand points at something on the screen, from counters and stages in the
 * preferences, flags of the current session and the state of quests, gifts and the world tour. The
 * shouldShow methods only answer questions, while the other public methods record what the player
 * did. The profile tutorial is a chain of stages: each click moves it one step on, and closing one
 * of its popups ends it. The object has no data of its own.
 */
#include "Classes/social/FUEHelper.h"

#include "Classes/quests/EQuestDurationType.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/GameSpecificUserPrefences.h"
#include "app_core/settings/SessionVariables.h"

namespace {

// Stages of the profile tutorial, as stored in the preferences. The tutorial never goes back.
enum EProfileTour : int { NOT_STARTED = 0, PICTURE = 1, EDIT_BUTTON = 2, BANNER_TAB = 3, FINISHED = 10 };

// Once players have opened their quests this often, no hand points at the quest icon any more.
constexpr int questVisitsWithPointer = 7;
// In seconds, which makes one day.
constexpr int64_t questPointerPause = 86'400;

bool isFirstLaunch() {
    return GameUserPreferences::Inst().getNumberOfAppLaunch() == 1;
}

bool isTourAt(EProfileTour stage) {
    return GameSpecificUserPrefences::getEditProfileFUEStage() == stage;
}

void moveTour(EProfileTour from, EProfileTour to) {
    // Does nothing at any other stage, so a click that comes out of order or twice can neither
    // skip a stage nor go back. At BANNER_TAB, for example, another click on the picture changes
    // nothing.
    if (isTourAt(from))
        GameSpecificUserPrefences::setEditProfileFUEStage(to);
}

void endTour() {
    // A tutorial that hasn't started stays at 0, so that it can still begin later. One that has
    // reached PICTURE, for example, jumps from 1 to 10 and is over for good.
    if (!isTourAt(NOT_STARTED) && !isTourAt(FINISHED))
        GameSpecificUserPrefences::setEditProfileFUEStage(FINISHED);
}

bool hasRunningDailyQuest() {
    return std::ranges::any_of(
        UserQuestsDataManager::getInstance().getUserQuests(EQuestDurationType::DAILY, EUserQuestStatus::RUNNING),
        [](const auto& quest) {
            // A quest may still be listed as running after its time is up, so check the clock too.
            // Quests whose ID has no definition don't count.
            return !GameClock::isOver(quest->expiryTime) &&
                   QuestDataManager::getInstance().getQuestByID(quest->questID);
        });
}

} // namespace

FUEHelper& FUEHelper::getInstance() {
    static FUEHelper instance;
    return instance;
}

bool FUEHelper::shouldShowForPokerOnlineTile() const {
    return isFirstLaunch() && !SessionVariables::getInstance().pokerOnlineTapped;
}

bool FUEHelper::shouldShowForSecretGift() const {
    return isFirstLaunch() && !SessionVariables::getInstance().secretGiftTapped &&
           SecretGiftData::isSecretGiftReadyToClaim();
}

bool FUEHelper::shouldShowForFameSystemPanel() const {
    return FameSystemController::getInstance().shouldShowFUEPointerOnHUD();
}

bool FUEHelper::shouldShowOnDashboardForProfileEditing() const {
    return isTourAt(PICTURE);
}

bool FUEHelper::shouldShowOnEditButtonForProfileEditing() const {
    return isTourAt(EDIT_BUTTON);
}

bool FUEHelper::shouldShowOnBannerTabForProfileEditing() const {
    return isTourAt(BANNER_TAB);
}

bool FUEHelper::shouldShowForSagaMapTile() const {
    const SagaMapManager& worldTour = SagaMapManager::getInstance();
    return GameUserPreferences::Inst().getNumberOfTimesSagamapPopupSeen() == 0 && worldTour.sanityCheck() &&
           worldTour.isBasePackageAssetDownloaded(true) && worldTour.qualifiesForMainMenuTileShow();
}

bool FUEHelper::shouldShowPointerOnQuestIcon() const {
    // Without the server's time, neither the pause nor the expiry of quests can be judged. The
    // limits are strict: after 6 visits the hand may still appear, after 7 it doesn't, and exactly
    // 86,400 seconds after the last visit it's still too early. The search through the quests
    // comes last and runs only if all else holds.
    return GameClock::isServerTimeKnown() &&
           GameSpecificUserPrefences::getNumQuestPopupOpen() < questVisitsWithPointer &&
           GameClock::secondsSince(GameSpecificUserPrefences::getLastQuestPopupClickTime()) > questPointerPause &&
           QuestDataManager::getInstance().qualifiesForMainMenuTileShow() && hasRunningDailyQuest();
}

void FUEHelper::checkAndActivateEditProfileTutorial() {
    // Safe to call repeatedly, since a tutorial that has begun or ended is left alone.
    if (SessionVariables::getInstance().getSessionLength() >= 1)
        moveTour(NOT_STARTED, PICTURE);
}

void FUEHelper::onDashboardProfilePicClicked() {
    moveTour(PICTURE, EDIT_BUTTON);
}

void FUEHelper::onEditProfileButtonClicked() {
    moveTour(EDIT_BUTTON, BANNER_TAB);
}

void FUEHelper::onProfileBannerTabClicked() {
    moveTour(BANNER_TAB, FINISHED);
}

void FUEHelper::onMySocialInfoPopupClosed() {
    endTour();
}

void FUEHelper::onEditProfilePopupClosed() {
    endTour();
}

void FUEHelper::onQuestPopupOpen() {
    // A visit without the server's time is not recorded at all, so the count and the time of the
    // last visit always change together. Each recorded visit also starts the pause anew.
    if (!GameClock::isServerTimeKnown())
        return;
    GameSpecificUserPrefences::incrementNumQuestPopupOpen();
    GameSpecificUserPrefences::setLastQuestPopupClickTime(GameClock::now());
}
