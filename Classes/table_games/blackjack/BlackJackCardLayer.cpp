#include "Classes/table_games/blackjack/BlackJackCardLayer.h"

// Missing: where things lie, sounds and results.

engine::Vec2 BlackJackCardLayer::getPositionForBetLabel(const ManagerPtr&, const StatePtr&, const HandPtr& hand, int) {
    return getSeatPoint(hand);
}

void BlackJackCardLayer::checkAndStartTimer(ProfilePicSprite*, const HandPtr&) {}
