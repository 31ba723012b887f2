#include "Classes/table_games/teen_patti/TeenPattiHUDLayer.h"

// Missing: the game's own buttons.

bool TeenPattiHUDLayer::init() {
    return GameHUDLayer::init();
}
