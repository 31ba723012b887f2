#pragma once

#include "app_core/ui_core/PanZoomLayerV2.h"

// The earlier form, with other bounds and no momentum on slow devices.
class PanZoomLayer : public PanZoomLayerV2 {
public:
    static engine::RefPtr<PanZoomLayer> create() { return engine::makeAndInit<PanZoomLayer>(); }

    void setPosition(engine::Vec2 position) override;
    void update(float dt) override;
};
