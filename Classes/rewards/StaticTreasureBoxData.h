#pragma once

// What this edition's treasure boxes hold.
class StaticTreasureBoxData {
public:
    static StaticTreasureBoxData& getInstance();

    void initializeAllData();
};
