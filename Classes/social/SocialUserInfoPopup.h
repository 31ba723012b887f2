#pragma once

#include "app_core/ui_core/Popup.h"

// A player's profile as a panel that slides in from the left, for instance over a table.
class SocialUserInfoPopup : public Popup {
public:
    // Tables without such numbers hide what he won there.
    void hideAllBottomStats();
};
