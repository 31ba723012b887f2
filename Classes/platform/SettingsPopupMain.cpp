#include "Classes/platform/SettingsPopupMain.h"

#include "Classes/ui/popups/ComingSoon.h"

// The popup is missing: it never opens.

engine::RefPtr<SettingsPopupMain> SettingsPopupMain::show() {
    sayComingSoon();
    return nullptr;
}
