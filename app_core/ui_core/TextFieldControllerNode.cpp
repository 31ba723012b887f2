/*
 * Connects a text field below this node's parent to the shared keyboard behaviour and to the
 * owner's callbacks. setParent() finds the field and listens to it; each event then goes through
 * followKeyboard(), which validates the text when the keyboard closes, and ends in a refresh of
 * the placeholder.
 */
#include "app_core/ui_core/TextFieldControllerNode.h"

#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"

engine::RefPtr<TextFieldControllerNode> TextFieldControllerNode::create() {
    return engine::makeAndInit<TextFieldControllerNode>();
}

void TextFieldControllerNode::setParent(engine::Node* parent) {
    engine::Node::setParent(parent);
    // These pointers don't own their nodes, which belong to the previous parent, so they are
    // cleared first, even if the new parent is null.
    textField = nullptr;
    finalValue = nullptr;
    editing = false;
    placeholderHidden = false;
    if (!parent)
        return;
    // `popupNode` must be set before this node gets its parent, since it is read only here.
    keyboardLift.setNode(popupNode);
    textField = ZvUI::find<engine::TextField>(parent, "textfield_name");
    if (textField)
        textField->onEvent(
            lifeline.guard([this](engine::Widget* sender, int event) { onTextFieldEvent(sender, event); }));
    finalValue = ZvUI::find<engine::Text>(parent, "text_finalvalue");
    refreshUIAndTranslations();
}

void TextFieldControllerNode::refreshUIAndTranslations() {
    if (finalValue) {
        finalValue->setString(placeholderText);
        finalValue->setVisible(false);
    }
    if (textField) {
        textField->setPlaceholder(placeholderHidden ? "" : placeholderText);
        textField->setAlign(engine::EAlign::CENTER);
        textField->setVisible(true);
    }
}

void TextFieldControllerNode::onTextFieldEvent(engine::Widget* sender, int event) {
    if (!textField)
        return;
    followKeyboard(event);
    if (const auto callback = textFieldEventCallback)
        callback(sender, event);
    refreshUIAndTranslations();
}

int TextFieldControllerNode::checkValidityOfInputString(const std::string& text) {
    return validityCheckCallback ? validityCheckCallback(text) : 0;
}

void TextFieldControllerNode::onValidStringEntered(const std::string& text) {
    if (const auto callback = validStringCallback)
        callback(text);
}

void TextFieldControllerNode::onInvalidStringEntered(int code, const std::string& text) {
    // A code of -1 counts as invalid in followKeyboard() but shows no message here.
    if (code <= 0)
        return;
    if (const auto callback = invalidStringCallback)
        callback(code, text);
    else
        BaseSceneManager::notifyBadInput(translated("Error : wrong input!"));
}
