/*
 * Lets the player choose between Hindi and English. init() builds the popup from its layout and
 * connects the buttons to click(), which sets the preferred language, loads its data and closes
 * the popup.
 */
#include "Classes/platform/LanguageSelectPopup.h"

#include "app_core/AppSettings.h"
#include "app_core/LocalizationManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"

namespace {

// On a scale up to 255, so the black layer covers about a fifth (50 / 255 = 0.2).
constexpr uint8_t dimmerOpacity = 50;

} // namespace

engine::RefPtr<LanguageSelectPopup> LanguageSelectPopup::show() {
    const auto popup = create();
    if (PopupManager* manager = PopupManager::getInstance(); popup && manager)
        manager->addPopup(popup);
    return popup;
}

bool LanguageSelectPopup::init() {
    hasBackground = false;
    if (!initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    const auto root = ZvUI::createNodeFromTessel("csd_resources/LanguageSelectionPopup.csb");
    // The node is looked up before root is added, so a layout without it makes init() fail before
    // anything of it is attached to the popup.
    engine::Node* bgNode = ZvUI::findNodeWithName(root, "bg", false);
    if (!bgNode)
        return false;
    root->setNormalizedPosition({0, 0});
    addChild(root);
    bgNode->setPosition(getPopUpPosition());
    ZvUI::translateAndFit(bgNode);
    for (const char* button : {"hindi", "english", "close_button"})
        ZvUI::findAndAttachTesselButtonV2(
            bgNode, button, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    addPopAnimation(bgNode);
    setColorForBGLayer(engine::Color{0, 0, 0, dimmerOpacity});
    return true;
}

void LanguageSelectPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // Touches that haven't ended, or that arrive while the popup is closing, go to the base class
    // and choose no language.
    if (phase != engine::ETouchPhase::ENDED || !sender || markedToClose())
        return Popup::click(sender, phase);
    // Only "hindi" selects Hindi; the other two buttons, english and close_button, select English.
    const ELanguage language = sender->name() == "hindi" ? ELanguage::HINDI : ELanguage::ENGLISH;
    AppSettings::getInstance().setPreferedLanguage(language);
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(language);
    close(true);
}
