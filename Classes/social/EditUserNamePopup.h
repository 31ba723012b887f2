#pragma once

#include "app_core/ui_core/Popup.h"

#include <functional>

// The plain form in which the player types his name.
class EditUserNamePopup : public Popup {
public:
    static engine::RefPtr<EditUserNamePopup> create();
    // Called with the pressed button; OK has the tag 1.
    void setButtonCallback(std::function<void(engine::Widget*)> callback);
};
