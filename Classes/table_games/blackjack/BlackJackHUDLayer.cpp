#include "Classes/table_games/blackjack/BlackJackHUDLayer.h"

// Missing: the game's own buttons.

bool BlackJackHUDLayer::init() {
    return GameHUDLayer::init();
}
