#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Who plays where, for admins.
class AdminRoomListPopup : public SlideInPopup {
public:
    static engine::RefPtr<AdminRoomListPopup> show();
};
