#pragma once

#include "app_core/ui_core/ZvLayer.h"

// The lobby.
class MainMenuLayer : public ZvLayer {
public:
    static engine::RefPtr<MainMenuLayer> create() { return engine::makeAndInit<MainMenuLayer>(); }

    bool init() override;
};
