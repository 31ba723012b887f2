#pragma once

#include "app_core/ui_core/ZvLayer.h"

// The sign-in.
class LoginLayer : public ZvLayer {
public:
    static engine::RefPtr<LoginLayer> create() { return engine::makeAndInit<LoginLayer>(); }
};
