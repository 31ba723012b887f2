#pragma once

#include "zvui/GenericPopupWithTextField.h"

class RestAPIDataState;

// A popup that deletes the account and its data on the device, after the player has entered the code shown there.
class UserDataDeletionPopup : public zvui::GenericPopupWithTextField {
public:
    static engine::RefPtr<UserDataDeletionPopup> create() { return engine::makeAndInit<UserDataDeletionPopup>(); }
    static engine::RefPtr<UserDataDeletionPopup> show();

    bool init() override;
    std::string getCSBFilePath() override { return "csd_resources/UserDataDeletionPopup.csb"; }
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void extractElementsFromCSB() override;
    int checkValidityOfInputString(const std::string& text) override;
    int getMaxLengthOfTextField() override { return 15; }
    std::string getPlaceholderValueOfTextField() override;
    void onValidStringEntered(const std::string& text) override;
    void onInvalidStringEntered(int code, const std::string& text) override;
    void onTextFieldEvent(engine::Widget* sender, int event) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void closeOnBackButton() override;

private:
    void checkAndActivateOkButton();
    void onAnswer(const RestAPIDataState& state);
    void showSuccessPopup() const;
    void showError() const;

    engine::Button* confirmButton = nullptr;
    // True while waiting for the server's response. The popup can't be closed then, or players could lose their account
    // and keep playing with its data.
    bool waitsForAnswer = false;
};
