#pragma once

#include "app_core/ui_core/Popup.h"

// Asks the player to invite his friends from the social network.
class FacebookInvitePopup : public Popup {
public:
    static engine::RefPtr<FacebookInvitePopup> show();
};
