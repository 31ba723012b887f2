#include "Classes/ui/popups/GameSpecificUIUtils.h"

#include "app_core/ui_core/BaseSceneManager.h"

void GameSpecificUIUtils::showNetworkErrorToastOnRewardClaim() {
    BaseSceneManager::notify("Error Occurred!");
}
