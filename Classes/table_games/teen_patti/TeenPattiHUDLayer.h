#pragma once

#include "Classes/table/GameHUDLayer.h"

// What a Teen Patti player can do: look at his cards, pay, pack, ask for a side show, call the show.
class TeenPattiHUDLayer : public GameHUDLayer {
public:
    static engine::RefPtr<TeenPattiHUDLayer> create() { return engine::makeAndInit<TeenPattiHUDLayer>(); }

    bool init() override;
};
