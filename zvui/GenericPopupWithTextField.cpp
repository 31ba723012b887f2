#include "zvui/GenericPopupWithTextField.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/input/KeyEvent.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"

namespace {

constexpr uint8_t disabledOpacity = 200;
constexpr engine::Color disabledColor{100, 100, 100, 255};

} // namespace

namespace zvui {

engine::RefPtr<GenericPopupWithTextField> GenericPopupWithTextField::create() {
    return engine::makeAndInit<GenericPopupWithTextField>();
}

engine::RefPtr<GenericPopupWithTextField> GenericPopupWithTextField::show() {
    const auto popup = create();
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
    return popup;
}

bool GenericPopupWithTextField::init() {
    maxLength = 15;
    clearOnAttach = true;
    moveWithKeyboard = true;
    editing = false;
    textField = nullptr;
    return SlideInPopup::init();
}

void GenericPopupWithTextField::extractElementsFromCSB() {
    editButton = attachButton("button_edit_textfield", 0);
    textField = ZvUI::find<engine::TextField>(bgNode, "textfield_name");
    valueLabel = ZvUI::find<engine::Text>(bgNode, "text_finalvalue");
    if (textField) {
        textField->onEvent([this](engine::Widget* sender, int event) { onTextFieldEvent(sender, event); });
        textField->setAlign(engine::EAlign::CENTER);
        textField->setMaxLength(getMaxLengthOfTextField());
    }
    keyboardLift.setNode(this);
}

void GenericPopupWithTextField::refreshUIAndTranslations() {
    const std::string placeholder = getPlaceholderValueOfTextField();
    if (valueLabel) {
        valueLabel->setString(placeholder);
        valueLabel->setVisible(false);
    }
    if (textField) {
        textField->setPlaceholder(placeholderHidden ? "" : placeholder);
        textField->setVisible(true);
    }
    SlideInPopup::refreshUIAndTranslations();
}

void GenericPopupWithTextField::setInAndOutPositions() {
    inPosition = {AppConfig::Ins().screenSize.width / 2, bgNode->position().y};
    outPosition = inPosition;
}

std::string GenericPopupWithTextField::getTextFieldString() const {
    return textField ? textField->string() : "";
}

bool GenericPopupWithTextField::isTextFieldStringValid() {
    return textField && checkValidityOfInputString(textField->string()) == 0;
}

void GenericPopupWithTextField::enableWhenValid(engine::Button* button) {
    if (!button)
        return;
    const bool isCovered = editing && engine::TextField::keyboardTakesRoom();
    const bool isReady = isTextFieldStringValid() && !isCovered;
    button->setEnabled(isReady);
    button->setOpacity(isReady ? 255 : disabledOpacity);
    button->setColor(isReady ? engine::Color::white : disabledColor);
}

void GenericPopupWithTextField::setNaximumLengthOfTextField(int length) {
    maxLength = length;
    if (textField)
        textField->setMaxLength(getMaxLengthOfTextField());
}

void GenericPopupWithTextField::onInvalidStringEntered(int code, const std::string&) {
    if (code >= 1)
        BaseSceneManager::notifyBadInput(translated("Error : wrong input!"));
}

void GenericPopupWithTextField::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    if (sender && sender == editButton && textField) {
        textField->openKeyboard();
        textField->setVisible(true);
        if (valueLabel)
            valueLabel->setVisible(false);
    }
    SlideInPopup::click(sender, phase);
}

void GenericPopupWithTextField::onKeyReleased(int key, engine::KeyEvent* event) {
    if (key == engine::enterKey && okButton) {
        event->stop();
        if (okButton->enabled())
            clickBase(okButton, engine::ETouchPhase::ENDED);
        return;
    }
    SlideInPopup::onKeyReleased(key, event);
}

void GenericPopupWithTextField::onTextFieldEvent(engine::Widget*, int event) {
    followKeyboard(event);
    refreshUIAndTranslations();
}

// Closes the keyboard with the popup. That also checks the text.
void GenericPopupWithTextField::onSlideOutStart() {
    SlideInPopup::onSlideOutStart();
    if (editing)
        textField->closeKeyboard();
}

} // namespace zvui
