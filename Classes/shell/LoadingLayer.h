#pragma once

#include "app_core/ui_core/ZvLayer.h"

// The first screen.
class LoadingLayer : public ZvLayer {
public:
    static engine::RefPtr<LoadingLayer> create() { return engine::makeAndInit<LoadingLayer>(); }
};
