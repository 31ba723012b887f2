#pragma once

#include "app_core/ui_core/SlideInPopup.h"
#include "app_core/ui_core/TextFieldEditor.h"

namespace engine {
class Text;
} // namespace engine

namespace zvui {

// A popup with one text field, for names, codes and ids. It moves above the keyboard, and checks the text when the
// keyboard closes. Derived classes define which texts are valid and receive the value.
class GenericPopupWithTextField : public SlideInPopup, public TextFieldEditor {
public:
    static engine::RefPtr<GenericPopupWithTextField> create();
    static engine::RefPtr<GenericPopupWithTextField> show();
    GenericPopupWithTextField() : TextFieldEditor(true) {}

    bool init() override;
    std::string getTextFieldString() const;

    virtual bool isTextFieldStringValid();
    virtual void setNaximumLengthOfTextField(int length);
    int checkValidityOfInputString(const std::string&) override { return 0; }
    void onInvalidStringEntered(int code, const std::string& text) override;
    void onValidStringEntered(const std::string&) override {}
    virtual int getMaxLengthOfTextField() { return maxLength; }
    virtual std::string getPlaceholderValueOfTextField() { return "Place Holder String"; }
    // Called for each event of the text field. `event` is a TextField::EEvent.
    virtual void onTextFieldEvent(engine::Widget* sender, int event);

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onKeyReleased(int key, engine::KeyEvent* event) override;
    std::string getCSBFilePath() override { return "csd_resources/EditUserNamePopup.csb"; }
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;
    void setInAndOutPositions() override;
    void onSlideOutStart() override;

protected:
    // Disables the button until the text is valid, and while an on-screen keyboard is open.
    void enableWhenValid(engine::Button* button);

    int maxLength = 15;
    engine::Text* valueLabel = nullptr;
    engine::Button* editButton = nullptr;
    // The button that the Enter key presses. If it's null, Enter presses no button, so that the player can't confirm by
    // accident.
    engine::Button* okButton = nullptr;
};

} // namespace zvui
