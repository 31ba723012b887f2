#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// The wheel of fortune, in its first form.
class SpinWheelPopup : public SlideInPopup {
public:
    static engine::RefPtr<SpinWheelPopup> show();
};
