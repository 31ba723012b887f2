#pragma once

#include "app_core/events/Signal.h"

// Fills the catalogue with the items that this edition sells. The server can change them later. Also adjusts the extra
// rewards of the packs to the battle pass. Main thread only.
class LocalInAppItemDefinitions {
public:
    static LocalInAppItemDefinitions& getInstance();

    void init();
    // Call it once, while the game is loading.
    void initializeInAppItems();
    // Adds points for the battle pass to the regular packs or, if there are none, some XP.
    void addExtraRewardsInInAppItemsBasedOnBattlePassConfig();

private:
    ScopedConnection configurations;
};
