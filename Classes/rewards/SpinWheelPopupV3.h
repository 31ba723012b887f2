#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// The wheel of fortune.
class SpinWheelPopupV3 : public SlideInPopup {
public:
    static engine::RefPtr<SpinWheelPopupV3> show();
};
