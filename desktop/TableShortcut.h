#pragma once

#include "app_core/EGameId.h"
#include "app_core/EGameVariation.h"
#include "app_core/Signal.h"

#include <cstdint>

namespace desktop {

// Sits the player down at an online table as soon as loading is over, without a way through the lobby.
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
