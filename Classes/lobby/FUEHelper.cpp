#include "Classes/lobby/FUEHelper.h"

// The rules are missing: the hand points nowhere.

FUEHelper& FUEHelper::getInstance() {
    static FUEHelper instance;
    return instance;
}

bool FUEHelper::shouldShowForPokerOnlineTile() const {
    return false;
}

bool FUEHelper::shouldShowForSecretGift() const {
    return false;
}

bool FUEHelper::shouldShowForFameSystemPanel() const {
    return false;
}

bool FUEHelper::shouldShowOnDashboardForProfileEditing() const {
    return false;
}

bool FUEHelper::shouldShowForSagaMapTile() const {
    return false;
}

bool FUEHelper::shouldShowPointerOnQuestIcon() const {
    return false;
}

bool FUEHelper::shouldShowOnEditButtonForProfileEditing() const {
    return false;
}

bool FUEHelper::shouldShowOnBannerTabForProfileEditing() const {
    return false;
}

void FUEHelper::checkAndActivateEditProfileTutorial() {}

void FUEHelper::onDashboardProfilePicClicked() {}

void FUEHelper::onEditProfileButtonClicked() {}

void FUEHelper::onProfileBannerTabClicked() {}

void FUEHelper::onMySocialInfoPopupClosed() {}

void FUEHelper::onEditProfilePopupClosed() {}

void FUEHelper::onQuestPopupOpen() {}
