#pragma once

#include "zvui/GenericPopupWithTextField.h"

// A form in which players enter their name, which tells them what's wrong with it. The first time, it's followed by the
// choice of a profile picture.
class EditUserNamePopupV2 : public zvui::GenericPopupWithTextField {
public:
    static engine::RefPtr<EditUserNamePopupV2> create();
    static engine::RefPtr<EditUserNamePopupV2> show();
    // Opens the popup once, for players who aren't logged in to a social network.
    static void checkAndShowForTheFirstTime();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void extractElementsFromCSB() override;
    // Returns a UserNameUtil::ErrorInName.
    int checkValidityOfInputString(const std::string& name) override;
    void onInvalidStringEntered(int code, const std::string& name) override;
    void onValidStringEntered(const std::string& name) override;
    std::string getPlaceholderValueOfTextField() override;
    void onTextFieldEvent(engine::Widget* sender, int event) override;
    // The first time, opens the keyboard, unless it takes up part of the screen.
    void onSlideInComplete() override;
    void checkAndActivateOkButton() { enableWhenValid(okButton); }

private:
    static bool isFirstShowing();
    void takeName() const;
};
