/*
 * Builds a message popup in code: a background, a text panel and two buttons that share one image.
 * The create method only builds it, while the show methods also pass it to the PopupManager.
 * Touches on both buttons go to click, which runs the callback and then closes the popup.
 */
#include "Classes/ui/unused/GenericTwoButtonPopup.h"

#include "Classes/ui/popups/CodeBuiltPopup.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvMenuItem.h"
#include "app_core/ui_core/ZvSprite.h"
#include "zvui/PopupButton.h"

namespace {

// Returns the popup even if there is no manager to add it to, so a result that isn't null doesn't
// prove that it was added.
engine::RefPtr<GenericTwoButtonPopup> add(const engine::RefPtr<GenericTwoButtonPopup>& popup) {
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
    return popup;
}

} // namespace

engine::RefPtr<GenericTwoButtonPopup> GenericTwoButtonPopup::create(const std::string& text, const std::string& title,
                                                                    const std::string& left, const std::string& right,
                                                                    const std::string& image) {
    const auto popup = engine::make<GenericTwoButtonPopup>();
    return popup->initWithText(text, title, left, right, image) ? popup : nullptr;
}

engine::RefPtr<GenericTwoButtonPopup> GenericTwoButtonPopup::show(const std::string& title, const std::string& text,
                                                                  const std::string& left, const std::string& right,
                                                                  const std::string& image) {
    // The title comes first here but second in create. All are strings, so the compiler wouldn't
    // notice a mix-up.
    return add(create(text, title, left, right, image));
}

engine::RefPtr<GenericTwoButtonPopup> GenericTwoButtonPopup::show(int nodeTag, const std::string& title,
                                                                  const std::string& text, const std::string& left,
                                                                  const std::string& right) {
    const auto popup = create(text, title, left, right);
    if (popup)
        popup->setTag(nodeTag);
    return add(popup);
}

bool GenericTwoButtonPopup::initWithText(const std::string& text, const std::string& title, const std::string& left,
                                         const std::string& right) {
    return initWithText(text, title, left, right, defaultButtonImage);
}

bool GenericTwoButtonPopup::initWithText(const std::string& text, const std::string& title, const std::string& left,
                                         const std::string& right, const std::string& image) {
    // Has to come first, since the text panel and the buttons are put on this background.
    if (!initWithBG(CodeBuiltPopup::backgroundImage, true, title))
        return false;
    CodeBuiltPopup::addTextPanel(background, text);
    const auto addButton = [&](const std::string& buttonTitle, float x, int buttonTag) {
        const auto button = CodeBuiltPopup::createButton(buttonTitle, image);
        // The x is a fraction of the popup's width: at a width of 800, 0.25 gives 200 and 0.75
        // gives 600. The height is a multiple of the button's own height.
        button->setPosition(x * size().width, CodeBuiltPopup::buttonHeight * button->size().height);
        button->setTag(buttonTag);
        // Captures only this, because the local references are gone by the time of a touch.
        button->onTouch([this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
        addChildToBg(button);
        return button;
    };
    const auto leftButton = addButton(left, 0.25f, zvui::PopupButton::LEFT);
    const auto rightButton = addButton(right, 0.75f, zvui::PopupButton::RIGHT);
    // Use the smaller size for both, so that the titles look alike.
    const float titleSize = std::min(leftButton->titleSize(), rightButton->titleSize());
    leftButton->setTitleSize(titleSize);
    rightButton->setTitleSize(titleSize);
    return true;
}

void GenericTwoButtonPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED) {
        // Calls a copy, so that the function stays alive if it clears or replaces buttonCallback
        // while it runs.
        if (const auto callback = buttonCallback)
            callback(sender);
        // Closes after the callback, and only for the two buttons; other senders are left to the
        // base class.
        if (sender && (sender->tag() == zvui::PopupButton::LEFT || sender->tag() == zvui::PopupButton::RIGHT))
            close(true);
    }
    Popup::click(sender, phase);
}

// Also frees whatever the callback had captured.
void GenericTwoButtonPopup::dropCallbacks() {
    Popup::dropCallbacks();
    buttonCallback = nullptr;
}
