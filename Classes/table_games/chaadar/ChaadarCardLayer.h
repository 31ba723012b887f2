#pragma once

#include "Classes/table/CardLayer.h"

// A Chaadar table: four players around a shared board on which each places his cards.
class ChaadarCardLayer : public CardLayer {
public:
    static engine::RefPtr<ChaadarCardLayer> create() { return engine::makeAndInit<ChaadarCardLayer>(); }

    engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                        int index) override;
    void checkAndShowRateApp() override {}
    void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) override;
    void playSoundsBasedOnPreviousGameState() override {}
    void showWinnerAnimations() override {}
};
