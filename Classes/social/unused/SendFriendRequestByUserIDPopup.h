#pragma once

#include "zvui/GenericPopupWithTextField.h"

// A form that sends a friend request to the player whose code is entered. Nothing opens it; the game uses
// InvitePanelSocialPopupMainControler.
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
