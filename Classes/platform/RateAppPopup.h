#pragma once

#include "app_core/ui_core/Popup.h"

// Leads the player to the store's page for ratings.
class RateAppPopup : public Popup {
public:
    static engine::RefPtr<RateAppPopup> show();
};
