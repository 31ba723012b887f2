#pragma once

class GameSpecificUIUtils {
public:
    // A reward could not be claimed because the network failed.
    static void showNetworkErrorToastOnRewardClaim();
};
