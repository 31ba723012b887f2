#pragma once

#include "Classes/table/GameHUDLayer.h"

// What a Chaadar player needs beside his cards: the rules, a hint, and the end of the game.
class ChaadarHUDLayer : public GameHUDLayer {
public:
    static engine::RefPtr<ChaadarHUDLayer> create() { return engine::makeAndInit<ChaadarHUDLayer>(); }

    bool init() override;
};
