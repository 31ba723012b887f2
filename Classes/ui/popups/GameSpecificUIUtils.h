#pragma once

#include "app_core/ui_core/ServerActivityIndicator.h"

class GameSpecificUIUtils {
public:
    // Says that a reward couldn't be claimed because of a network error, or that the server hasn't responded yet.
    static void showNetworkErrorToastOnRewardClaim(
        ServerActivityIndicator::RESULT result = ServerActivityIndicator::RESULT::DATA_ERROR);
};
