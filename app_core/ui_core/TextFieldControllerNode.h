#pragma once

#include "app_core/ui_core/KeyboardLift.h"
#include "app_core/ui_core/Lifeline.h"
#include "engine/nodes/Node.h"

namespace engine {
class Text;
class TextField;
class Widget;
} // namespace engine

// Drives the text field "textfield_name" below its parent: placeholder, clearing, checking when the keyboard closes,
// and lifting the popup above the keyboard.
class TextFieldControllerNode : public engine::Node {
public:
    static engine::RefPtr<TextFieldControllerNode> create();

    // The event is a TextField::EEvent.
    virtual void onTextFieldEvent(engine::Widget* sender, int event);
    void refreshUIAndTranslations();
    int checkValidityOfInputString(const std::string& text) const;
    void onValidStringEntered(const std::string& text);
    void onInvalidStringEntered(int code, const std::string& text);
    void setPopupPositionBasedOnTextFieldState();
    void initSignalConnections() {}

    void setParent(engine::Node* parent) override;

    bool clearOnAttach = true;
    std::string placeholderText = "Placeholder Str";
    engine::Node* popupNode = nullptr;
    bool moveWithKeyboard = true;
    // 0 = valid, above 0 an error code.
    std::function<int(const std::string& text)> validityCheckCallback;
    std::function<void(const std::string& text)> validStringCallback;
    std::function<void(int code, const std::string& text)> invalidStringCallback;
    std::function<void(engine::Widget* sender, int event)> textFieldEventCallback;

private:
    engine::TextField* textField = nullptr;
    engine::Text* finalValue = nullptr;
    KeyboardLift keyboardLift;
    bool editing = false;
    bool placeholderHidden = false;
    Lifeline lifeline;
};
