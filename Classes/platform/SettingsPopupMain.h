#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Sound, music, chat, language and the account.
class SettingsPopupMain : public SlideInPopup {
public:
    static engine::RefPtr<SettingsPopupMain> show();
};
