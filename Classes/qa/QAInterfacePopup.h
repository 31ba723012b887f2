#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Buttons for testers.
class QAInterfacePopup : public SlideInPopup {
public:
    static engine::RefPtr<QAInterfacePopup> show();
};
