#pragma once

#include "zvui/GenericPopupWithTextField.h"

// Asks the player for somebody's code, and sends him a friend request.
class SendFriendRequestByUserIDPopup : public zvui::GenericPopupWithTextField {
public:
    static engine::RefPtr<SendFriendRequestByUserIDPopup> show();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void extractElementsFromCSB() override;
    int checkValidityOfInputString(const std::string& text) override;
    void onInvalidStringEntered(int code, const std::string& text) override;
    void onValidStringEntered(const std::string& text) override;
    std::string getPlaceholderValueOfTextField() override;
    void onTextFieldEvent(engine::Widget* sender, int event) override;
    void checkAndActivateOkButton() { enableWhenValid(okButton); }
};
