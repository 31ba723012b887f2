#pragma once

// The first form of the entry bonus, given once. Main thread only.
class EntryBonusManager {
public:
    static EntryBonusManager& getInstance();

    bool shouldGiveEntryBonus() const;
    void onEntryBonusGiven();
};
