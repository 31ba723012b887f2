/*
 * Builds a popup with two language buttons and a close button; a finished tap on one of them sets
 * the preference, loads that language's texts and closes the popup.
 */
#include "Classes/platform/unused/LanguageSelectPopup.h"

#include "app_core/settings/AppSettings.h"
#include "app_core/text/LocalizationManager.h"
#include "engine/widgets/Widget.h"

namespace {

constexpr uint8_t dimmerOpacity = 50;

} // namespace

engine::RefPtr<LanguageSelectPopup> LanguageSelectPopup::show() {
    return open(create());
}

bool LanguageSelectPopup::init() {
    if (!build("csd_resources/LanguageSelectionPopup.csb"))
        return false;
    for (const char* button : {"hindi", "english", "close_button"})
        attach(button);
    addPopAnimation(bgNode);
    // An opacity of 50 out of 255 darkens the scene behind by about a fifth.
    setColorForBGLayer(engine::Color{0, 0, 0, dimmerOpacity});
    return true;
}

void LanguageSelectPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || !sender || markedToClose())
        return Popup::click(sender, phase);
    // Any button but "hindi" gives English, which is how "close_button" gets its result.
    const ELanguage language = sender->name() == "hindi" ? ELanguage::HINDI : ELanguage::ENGLISH;
    AppSettings::getInstance().setPreferedLanguage(language);
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(language);
    close(true);
}
