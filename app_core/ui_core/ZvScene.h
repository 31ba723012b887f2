#pragma once

#include "engine/app/Scene.h"

// The scene that contains the current screen.
class ZvScene : public engine::Scene {
public:
    static engine::RefPtr<ZvScene> create() { return engine::makeAndInit<ZvScene>(); }

    // Returns false if any child prevents ads.
    bool canAdsBeShown();
};
