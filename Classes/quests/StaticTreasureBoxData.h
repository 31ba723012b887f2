#pragma once

// The contents of the treasure boxes. They are fixed in the code.
class StaticTreasureBoxData {
public:
    static StaticTreasureBoxData& getInstance();

    void initializeAllData();
    void initializePotentialTreasureBoxRewardData();
    void initializeTreasureBoxInfoData();
};
