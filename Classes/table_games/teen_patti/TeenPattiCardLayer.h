#pragma once

#include "Classes/table/CardLayer.h"

// A Teen Patti table: its seats, three cards for each, the bets around the pot, and who has won it.
class TeenPattiCardLayer : public CardLayer {
public:
    static engine::RefPtr<TeenPattiCardLayer> create() { return engine::makeAndInit<TeenPattiCardLayer>(); }

    engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                        int index) override;
    void checkAndShowRateApp() override {}
    void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) override;
    void playSoundsBasedOnPreviousGameState() override {}
    void showWinnerAnimations() override {}
};
