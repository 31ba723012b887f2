/*
 * Builds the popup from a scene file for two or three buttons and reports the result through its
 * destructor. A tap only records the button's text in `tapped`. The answer is sent when the popup
 * is destroyed, so closing it in another way, or failing to open it, still sends one, with an
 * empty string.
 */
#include "desktop/PhonePopup.h"

#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "cmake/Places.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"

namespace desktop {

namespace {

// The popup's scene files. They are read from the source folder, since they aren't packaged with the app.
constexpr const char* sceneFile = "/desktop/PhonePopup.csb";
constexpr const char* fileForThree = "/desktop/PhonePopupThree.csb";

// Translates each line separately, since lines with names or prices have no translation.
std::string translatedLines(const std::string& text) {
    std::vector<std::string> lines = Utils::split(text, '\n');
    for (std::string& line : lines)
        line = translated(line);
    return Utils::join(lines, "\n");
}

} // namespace

void PhonePopup::ask(const std::string& title, const std::string& text, const std::vector<std::string>& buttons,
                     AnswerFn answer) {
    const auto popup = engine::make<PhonePopup>();
    popup->answer = std::move(answer);
    popup->hasThree = buttons.size() > 2;
    if (popup->hasThree)
        popup->centerButtonText = buttons[1];
    if (!popup->initWithCSBAndText(inSource(popup->hasThree ? fileForThree : sceneFile), translatedLines(text), title,
                                   buttons.front(), buttons.size() > 1 ? buttons.back() : ""))
        return;
    if (buttons.size() == 1) {
        popup->centerButtonText = buttons.front();
        popup->setPopupMode(MODE::MODE_CENTER_BUTTON);
    }
    // Captures a plain pointer, since the popup holds this callback. An owning pointer would keep
    // the popup alive, and its destructor would never send the answer.
    popup->buttonCallback = [phone = popup.get(), buttons](engine::Widget* button) {
        if (button && button->tag() > 0)
            phone->tapped = button == phone->rightButton                       ? buttons.back()
                            : phone->hasThree && button == phone->centerButton ? buttons[1]
                                                                               : buttons.front();
    };
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
}

void PhonePopup::refreshUIAndTranslations() {
    // The base class goes first, so that its refresh can't leave the middle button hidden.
    GenericTwoButtonPopupV2::refreshUIAndTranslations();
    if (hasThree && centerButton)
        centerButton->setVisible(true);
}

PhonePopup::~PhonePopup() {
    // The function and the text are moved or copied into the task, since the popup no longer
    // exists when it runs.
    if (answer)
        engine::onMainThread([fn = std::move(answer), button = tapped] { fn(button); });
}

} // namespace desktop
