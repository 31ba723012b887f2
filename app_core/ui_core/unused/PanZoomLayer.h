#pragma once

#include "app_core/ui_core/PanZoomLayerV2.h"

// An older variant of PanZoomLayerV2 with different bounds. It has no momentum below 55 frames per second. The game
// uses only PanZoomLayerV2.
class PanZoomLayer : public PanZoomLayerV2 {
public:
    static engine::RefPtr<PanZoomLayer> create() { return engine::makeAndInit<PanZoomLayer>(); }

    void setPosition(engine::Vec2 position) override;
    void update(float dt) override;
};
