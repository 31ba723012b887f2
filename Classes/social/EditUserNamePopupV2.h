#pragma once

#include "zvui/GenericPopupWithTextField.h"

// Asks for a name, and says at once what is wrong with it. The first time it leads on to the choice of a picture.
class EditUserNamePopupV2 : public zvui::GenericPopupWithTextField {
public:
    static engine::RefPtr<EditUserNamePopupV2> create();
    static engine::RefPtr<EditUserNamePopupV2> show();
    // Once, for players without a social login.
    static void checkAndShowForTheFirstTime();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void extractElementsFromCSB() override;
    // A UserNameUtil::ErrorInName.
    int checkValidityOfInputString(const std::string& name) override;
    void onInvalidStringEntered(int code, const std::string& name) override;
    void onValidStringEntered(const std::string& name) override;
    std::string getPlaceholderValueOfTextField() override;
    void onTextFieldEvent(engine::Widget* sender, int event) override;
    // The first time one types at once, where a keyboard takes no room.
    void onSlideInComplete() override;
    void checkAndActivateOkButton() { enableWhenValid(okButton); }

private:
    static bool isFirstShowing();
    void takeName() const;
};
