#include "Classes/table_games/chaadar/ChaadarCardLayer.h"

// Missing: where things lie, sounds and results.

engine::Vec2 ChaadarCardLayer::getPositionForBetLabel(const ManagerPtr&, const StatePtr&, const HandPtr& hand, int) {
    return getSeatPoint(hand);
}

void ChaadarCardLayer::checkAndStartTimer(ProfilePicSprite*, const HandPtr&) {}
