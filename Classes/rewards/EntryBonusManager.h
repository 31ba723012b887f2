#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>

// The first form of the entry bonus, given once to a player whom the server has just created. It lasts for this run.
// Main thread only.
class EntryBonusManager {
public:
    static EntryBonusManager& getInstance();

    bool shouldGiveEntryBonus() const;
    void onEntryBonusGiven();

private:
    EntryBonusManager();
    // Only the first answer counts.
    void onUserCreationFromServer(bool existingUser);

    // -1 while the server has not answered.
    int32_t entryBonusState = -1;
    ScopedConnection userCreated;
};
