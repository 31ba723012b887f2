#include "Classes/table_games/chaadar/ChaadarHUDLayer.h"

// Missing: the game's own buttons.

bool ChaadarHUDLayer::init() {
    return GameHUDLayer::init();
}
