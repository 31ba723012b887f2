#include "Classes/table_games/teen_patti/TeenPattiCardLayer.h"

// Missing: where things lie, sounds and results.

engine::Vec2 TeenPattiCardLayer::getPositionForBetLabel(const ManagerPtr&, const StatePtr&, const HandPtr& hand, int) {
    return getSeatPoint(hand);
}

void TeenPattiCardLayer::checkAndStartTimer(ProfilePicSprite*, const HandPtr&) {}
