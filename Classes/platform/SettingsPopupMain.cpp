#include "Classes/platform/SettingsPopupMain.h"

// The popup is missing: it never opens.

engine::RefPtr<SettingsPopupMain> SettingsPopupMain::show() {
    return nullptr;
}
