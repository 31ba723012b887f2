#include "Classes/ui/popups/ComingSoon.h"

#include "app_core/text/LocalizationManager.h"
#include "zvui/ToastUtils.h"

void sayComingSoon() {
    zvui::ToastUtils::show(translated("Coming Soon"));
}
