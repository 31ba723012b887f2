#pragma once

#include <string>

// The numbers of the screens. The code passes them as plain ints.
struct SceneEnum {
    enum : int {
        LOADING = 0,
        LOGIN = 1,
        MAIN_MENU = 2,
        // A table.
        IN_GAME = 3,
        NONE = 4,
    };
};

// Returns "UNKNOWN" for a number that isn't in the enum.
std::string ESceneEnum_toAnalyticsString(int scene);
