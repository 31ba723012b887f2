#pragma once

#include "app_core/events/Signal.h"

// Fills the catalogue with what this edition sells, before the server has a say, and keeps what the packs bring on top
// in line with the battle pass. Main thread only.
class LocalInAppItemDefinitions {
public:
    static LocalInAppItemDefinitions& getInstance();

    void init();
    // Once, when the game is loading.
    void initializeInAppItems();
    // A regular pack brings points of the pass, or else some XP.
    void addExtraRewardsInInAppItemsBasedOnBattlePassConfig();

private:
    ScopedConnection configurations;
};
