#pragma once

#include "app_core/ui_core/Popup.h"

// The player picks one of the built-in profile pictures.
class ProfilePicSelectionPopup : public Popup {
public:
    static engine::RefPtr<ProfilePicSelectionPopup> show();
};
