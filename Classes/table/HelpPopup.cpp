#include "Classes/table/HelpPopup.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/LocalizedPicture.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvSprite.h"
#include "engine/drawing/Label.h"

namespace {

constexpr const char* chart = "csd_resources/ui/popup/help_popup_bg.png";
constexpr const char* titleFont = "csd_resources/fonts/Oswald-Heavy.ttf";
constexpr float titleSize = 36;
constexpr engine::Color titleColor{255, 215, 94, 255};

} // namespace

engine::RefPtr<HelpPopup> HelpPopup::show() {
    return PopupManager::open(create(), PopupIDs::UNKNOWN);
}

engine::RefPtr<HelpPopup> HelpPopup::create() {
    return engine::makeAndInit<HelpPopup>();
}

bool HelpPopup::init() {
    if (!initWithBG(getLocalizedPicture(chart), true, translated("Poker Hands")))
        return false;
    titleLabel->setFont(LocalizationManager::getInstance().getLocalizedFontFile(titleFont));
    setTitleFontSize(AppConfig::Ins().getAbsoluteFontSize(titleSize));
    titleLabel->setColor(titleColor);
    return true;
}
