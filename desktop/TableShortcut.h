#pragma once

#include "app_core/events/Signal.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

#include <cstdint>

namespace desktop {

// Seats the player at an online table as soon as loading has ended, without the way through the lobby.
class TableShortcut {
public:
    TableShortcut(EGameId game, EGameVariation variation, int64_t chips);

private:
    void sitDown() const;

    EGameId game;
    EGameVariation variation;
    int64_t chips;
    ScopedConnection connection;
};

} // namespace desktop
