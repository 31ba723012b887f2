#pragma once

#include "engine/app/Scene.h"

// The scene that every screen is built in.
class ZvScene : public engine::Scene {
public:
    static engine::RefPtr<ZvScene> create() { return engine::makeAndInit<ZvScene>(); }

    // Unless a child that knows about ads says no.
    bool canAdsBeShown();
};
