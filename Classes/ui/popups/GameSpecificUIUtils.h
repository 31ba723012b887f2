#pragma once

class GameSpecificUIUtils {
public:
    // Says that a reward couldn't be claimed because of a network error.
    static void showNetworkErrorToastOnRewardClaim();
};
