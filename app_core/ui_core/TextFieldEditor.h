#pragma once

#include "app_core/ui_core/KeyboardLift.h"

#include <string>

// Shared behaviour of classes with a text field. When the keyboard opens, the field is cleared and moved above it. When
// the keyboard closes, the text is validated.
class TextFieldEditor {
public:
    // Returns 0 if the text is valid, or an error code.
    virtual int checkValidityOfInputString(const std::string& text) = 0;
    virtual void onValidStringEntered(const std::string& text) = 0;
    virtual void onInvalidStringEntered(int code, const std::string& text) = 0;
    void setPopupPositionBasedOnTextFieldState();

    // Clears the field when the keyboard opens.
    bool clearOnAttach = true;
    bool moveWithKeyboard = true;

protected:
    // If mayComeDown is set, a field that is higher than necessary moves down towards the keyboard.
    explicit TextFieldEditor(bool mayComeDown) : fieldMayComeDown(mayComeDown) {}
    ~TextFieldEditor() = default;

    // Clears, moves or validates the text field when its keyboard opens or closes. Must be called for each event of the
    // field. `event` is a TextField::EEvent.
    void followKeyboard(int event);

    engine::TextField* textField = nullptr;
    KeyboardLift keyboardLift;
    bool editing = false;
    bool placeholderHidden = false;

private:
    const bool fieldMayComeDown;
};
