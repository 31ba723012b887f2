#pragma once

#include "app_core/ui_core/KeyboardLift.h"

#include <string>

// What everybody does who owns a text field: the keyboard opens and the field is emptied and lifted above it; the
// keyboard closes and the text is checked.
class TextFieldEditor {
public:
    // 0 = valid, else an error code.
    virtual int checkValidityOfInputString(const std::string& text) = 0;
    virtual void onValidStringEntered(const std::string& text) = 0;
    virtual void onInvalidStringEntered(int code, const std::string& text) = 0;
    void setPopupPositionBasedOnTextFieldState();

    // Opening the keyboard empties the field.
    bool clearOnAttach = true;
    bool moveWithKeyboard = true;

protected:
    // A field that is higher than needed may come down to the keyboard.
    explicit TextFieldEditor(bool mayComeDown) : fieldMayComeDown(mayComeDown) {}
    ~TextFieldEditor() = default;

    // The event is a TextField::EEvent.
    void followKeyboard(int event);

    engine::TextField* textField = nullptr;
    KeyboardLift keyboardLift;
    bool editing = false;
    bool placeholderHidden = false;

private:
    const bool fieldMayComeDown;
};
