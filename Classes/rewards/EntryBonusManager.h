#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>

// The first version of the entry bonus: a single bonus for a player whose account was just created. Isn't stored, so
// it's lost when the app ends. Main thread only. Nothing gives this bonus; the game uses EntryBonusManagerV2.
class EntryBonusManager {
public:
    static EntryBonusManager& getInstance();

    bool shouldGiveEntryBonus() const;
    void onEntryBonusGiven();

private:
    EntryBonusManager();
    // Called for each response of the server to the registration. Only the first one counts.
    void onUserCreationFromServer(bool existingUser);

    // -1 until the server responds. Then 1 if the player should get the bonus, otherwise 0.
    int32_t entryBonusState = -1;
    ScopedConnection userCreated;
};
