#pragma once

#include "Classes/table/CardLayer.h"

// A Blackjack table: the dealer above, the players around him, each with one hand of cards or several.
class BlackJackCardLayer : public CardLayer {
public:
    static engine::RefPtr<BlackJackCardLayer> create() { return engine::makeAndInit<BlackJackCardLayer>(); }

    engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                        int index) override;
    void checkAndShowRateApp() override {}
    void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) override;
    void playSoundsBasedOnPreviousGameState() override {}
    void showWinnerAnimations() override {}
};
