#pragma once

#include "app_core/ui_core/KeyboardLift.h"
#include "app_core/ui_core/SlideInPopup.h"

namespace engine {
class Text;
class TextField;
} // namespace engine

namespace zvui {

// The popup with one text field: names, codes, ids. It rises above the keyboard, and checks the text when the keyboard
// closes. Derived classes say what is valid and take the value.
class GenericPopupWithTextField : public SlideInPopup {
public:
    static engine::RefPtr<GenericPopupWithTextField> create();
    static engine::RefPtr<GenericPopupWithTextField> show();

    bool init() override;
    std::string getTextFieldString() const;
    void setPopupPositionBasedOnTextFieldState();

    virtual bool isTextFieldStringValid();
    virtual void setNaximumLengthOfTextField(int length);
    // 0 = valid, else a code of the derived class.
    virtual int checkValidityOfInputString(const std::string&) { return 0; }
    virtual void onInvalidStringEntered(int code, const std::string& text);
    virtual void onValidStringEntered(const std::string&) {}
    virtual int getMaxLengthOfTextField() { return maxLength; }
    virtual std::string getPlaceholderValueOfTextField() { return "Place Holder String"; }
    // The event is a TextField::EEvent.
    virtual void onTextFieldEvent(engine::Widget* sender, int event);

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override { return "csd_resources/EditUserNamePopup.csb"; }
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;
    void setInAndOutPositions() override;
    void onSlideOutStart() override;

protected:
    int maxLength = 15;
    // Opening the keyboard empties the field.
    bool clearOnKeyboard = true;
    bool placeholderCleared = false;
    bool followKeyboard = true;
    KeyboardLift keyboardLift;
    engine::TextField* textField = nullptr;
    engine::Text* valueLabel = nullptr;
    engine::Button* editButton = nullptr;
    bool editing = false;
};

} // namespace zvui
