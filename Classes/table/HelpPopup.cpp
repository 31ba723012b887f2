#include "Classes/table/HelpPopup.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PopupManager.h"

namespace {

constexpr const char* chart = "csd_resources/ui/popup/help_popup_bg.png";
constexpr float titleSize = 40;

} // namespace

engine::RefPtr<HelpPopup> HelpPopup::show() {
    return PopupManager::open(create(), PopupIDs::UNKNOWN);
}

engine::RefPtr<HelpPopup> HelpPopup::create() {
    return engine::makeAndInit<HelpPopup>();
}

bool HelpPopup::init() {
    if (!initWithBG(chart, true, LocalizationManager::getInstance().getTranslationFor("Poker Hands")))
        return false;
    setTitleFontSize(AppConfig::Ins().getAbsoluteFontSize(titleSize));
    return true;
}
