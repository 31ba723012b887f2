#pragma once

#include "app_core/ui_core/Popup.h"

// Asks the player what may be recorded about him.
class GDPRPopup3 : public Popup {
public:
    static engine::RefPtr<GDPRPopup3> show();
};
