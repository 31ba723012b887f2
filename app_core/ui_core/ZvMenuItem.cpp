/*
 * Builds a button from up to three image names and ties its bright state to its enabled state.
 */
#include "app_core/ui_core/ZvMenuItem.h"

engine::RefPtr<ZvMenuItem> ZvMenuItem::create(const std::string& image, const std::string& pressed,
                                              const std::string& disabled) {
    const auto button = engine::makeAndInit<ZvMenuItem>();
    if (!button)
        return nullptr;
    button->setImage(image);
    button->setPressedImage(pressed);
    button->setDisabledImage(disabled);
    return button;
}

void ZvMenuItem::setEnabled(bool enabled) {
    engine::Button::setEnabled(enabled);
    setBright(enabled);
}

// Returns this class instead of a plain engine::Button, so the result keeps the setEnabled above.
engine::RefPtr<engine::Widget> ZvMenuItem::createEmpty() const {
    return create();
}
