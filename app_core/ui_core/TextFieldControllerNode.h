#pragma once

#include "app_core/ui_core/Lifeline.h"
#include "app_core/ui_core/TextFieldEditor.h"
#include "engine/nodes/Node.h"

namespace engine {
class Text;
class Widget;
} // namespace engine

// Controls the text field "textfield_name" below its parent: it manages the placeholder, clears the field, validates
// the text when the keyboard closes, and keeps the popup above the keyboard.
class TextFieldControllerNode : public engine::Node, public TextFieldEditor {
public:
    static engine::RefPtr<TextFieldControllerNode> create();
    TextFieldControllerNode() : TextFieldEditor(false) {}

    // Called for each event of the text field. `event` is a TextField::EEvent.
    virtual void onTextFieldEvent(engine::Widget* sender, int event);
    void refreshUIAndTranslations();
    int checkValidityOfInputString(const std::string& text) override;
    void onValidStringEntered(const std::string& text) override;
    void onInvalidStringEntered(int code, const std::string& text) override;
    void initSignalConnections() {}

    void setParent(engine::Node* parent) override;

    std::string placeholderText = "Placeholder Str";
    engine::Node* popupNode = nullptr;
    // Returns 0 if the text is valid, or a positive error code.
    std::function<int(const std::string& text)> validityCheckCallback;
    std::function<void(const std::string& text)> validStringCallback;
    std::function<void(int code, const std::string& text)> invalidStringCallback;
    std::function<void(engine::Widget* sender, int event)> textFieldEventCallback;

private:
    engine::Text* finalValue = nullptr;
    Lifeline lifeline;
};
