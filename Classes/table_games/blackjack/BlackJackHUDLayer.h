#pragma once

#include "Classes/table/GameHUDLayer.h"

// What a Blackjack player can do: bet, ask for cards, stand, double, split, insure himself.
class BlackJackHUDLayer : public GameHUDLayer {
public:
    static engine::RefPtr<BlackJackHUDLayer> create() { return engine::makeAndInit<BlackJackHUDLayer>(); }

    bool init() override;
};
