#include "Classes/ui/popups/GameSpecificUIUtils.h"

#include "app_core/ui_core/BaseSceneManager.h"

void GameSpecificUIUtils::showNetworkErrorToastOnRewardClaim(ServerActivityIndicator::RESULT result) {
    // Claims are stored until they are paid.
    BaseSceneManager::notify(result == ServerActivityIndicator::RESULT::TIMED_OUT
                                 ? "Your chips will come as soon as the server responds."
                                 : "Error Occurred!");
}
