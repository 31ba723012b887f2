/*
 * Reacts to a text field's attach and detach events: attaching may clear the field and raise it
 * above the keyboard, detaching validates the text and lowers the field again. Other events are
 * ignored.
 */
#include "app_core/ui_core/TextFieldEditor.h"

#include "engine/core/Core.h"
#include "engine/widgets/TextField.h"

void TextFieldEditor::setPopupPositionBasedOnTextFieldState() {
    if (!moveWithKeyboard)
        return;
    if (editing)
        keyboardLift.raise(textField, fieldMayComeDown);
    else
        keyboardLift.lower();
}

void TextFieldEditor::followKeyboard(int event) {
    if (event == engine::TextField::ATTACHED) {
        engine::log("GenericPopupWithTextField::Textfield-attach-event");
        editing = true;
        if (clearOnAttach) {
            textField->setString("");
            textField->setPlaceholder("");
            placeholderHidden = true;
        }
        setPopupPositionBasedOnTextFieldState();
    } else if (event == engine::TextField::DETACHED) {
        engine::log("GenericPopupWithTextField::Textfield-de-attach-event");
        // A copy, so a handler that changes the field still works with the text that was
        // validated.
        const std::string text = textField->string();
        if (const int code = checkValidityOfInputString(text))
            onInvalidStringEntered(code, text);
        else
            onValidStringEntered(text);
        // Must precede the next call, which lowers the field only if `editing` is false.
        editing = false;
        setPopupPositionBasedOnTextFieldState();
    }
}
