#pragma once

#include "app_core/ui_core/SlideInPopup.h"
#include "app_core/ui_core/TextFieldEditor.h"

namespace engine {
class Text;
} // namespace engine

namespace zvui {

// The popup with one text field: names, codes, ids. It rises above the keyboard, and checks the text when the keyboard
// closes. Derived classes say what is valid and take the value.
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
    // The event is a TextField::EEvent.
    virtual void onTextFieldEvent(engine::Widget* sender, int event);

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onKeyReleased(int key, engine::KeyEvent* event) override;
    std::string getCSBFilePath() override { return "csd_resources/EditUserNamePopup.csb"; }
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;
    void setInAndOutPositions() override;
    void onSlideOutStart() override;

protected:
    // Grey until the text is valid, and while a keyboard lies on the screen.
    void enableWhenValid(engine::Button* button);

    int maxLength = 15;
    engine::Text* valueLabel = nullptr;
    engine::Button* editButton = nullptr;
    // What Enter presses; null where a tap has to mean it.
    engine::Button* okButton = nullptr;
};

} // namespace zvui
