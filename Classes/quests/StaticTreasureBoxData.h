#pragma once

// What the game's treasure boxes hold: nothing from outside changes it.
class StaticTreasureBoxData {
public:
    static StaticTreasureBoxData& getInstance();

    void initializeAllData();
    void initializePotentialTreasureBoxRewardData();
    void initializeTreasureBoxInfoData();
};
