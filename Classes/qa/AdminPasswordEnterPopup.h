#pragma once

#include "app_core/ui_core/Popup.h"

// Asks for the admin code.
class AdminPasswordEnterPopup : public Popup {
public:
    static engine::RefPtr<AdminPasswordEnterPopup> show();
};
