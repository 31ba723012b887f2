/*
 * Asks for a code and, once it is entered and confirmed, requests the deletion of the account.
 * Each change of the text updates the confirm button, and click() sends the request and sets
 * waitsForAnswer, which blocks further requests and closing. The response comes back through a
 * signal to onAnswer(), which ends the wait. The data on the device is deleted only after the
 * server has reported success, so a failed attempt leaves it in place and the player can try
 * again.
 */
#include "Classes/platform/UserDataDeletionPopup.h"

#include "Classes/platform/FacebookHelper.h"
#include "app_core/account/UserDataDeletionManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIAuthHandler.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextField.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/ToastUtils.h"

namespace {

// The popup shows this code to the player. Entering it prevents accidental deletion.
constexpr const char* confirmationCode = "502741836";

constexpr uint8_t dimmerOpacity = 150;
constexpr uint8_t finalDimmer = 220;

} // namespace

engine::RefPtr<UserDataDeletionPopup> UserDataDeletionPopup::show() {
    return PopupManager::open(create(), PopupIDs::DELETE_ACCOUNT_ATTEMPT_POPUP);
}

bool UserDataDeletionPopup::init() {
    if (!GenericPopupWithTextField::init())
        return false;
    // Start with an empty field. It doesn't match the code, so the button has to be updated right
    // after it.
    textField->setString("");
    checkAndActivateOkButton();
    setBGLayerOpacity(dimmerOpacity);
    // The signal reports responses to other requests too, and onAnswer() picks out its own.
    ZvSignalConnectionControllerNode::listen(this, SignalManager::onRestServerDataChange,
                                             [this](const RestAPIDataState& state) { onAnswer(state); });
    return true;
}

SlideInPopup::AnimationCSBSpecs UserDataDeletionPopup::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

void UserDataDeletionPopup::extractElementsFromCSB() {
    GenericPopupWithTextField::extractElementsFromCSB();
    confirmButton = attachButton("center_button");
    ZvUI::setuiTextRecursive(confirmButton, "text", "CONFIRM");
}

int UserDataDeletionPopup::checkValidityOfInputString(const std::string& text) {
    // Zero means valid and any other number is an error code. The comparison is exact, so a
    // missing digit or an extra space gives 1.
    return text == confirmationCode ? 0 : 1;
}

std::string UserDataDeletionPopup::getPlaceholderValueOfTextField() {
    return translated("Enter code");
}

void UserDataDeletionPopup::onValidStringEntered(const std::string&) {
    checkAndActivateOkButton();
}

void UserDataDeletionPopup::onInvalidStringEntered(int code, const std::string& text) {
    checkAndActivateOkButton();
    GenericPopupWithTextField::onInvalidStringEntered(code, text);
}

void UserDataDeletionPopup::onTextFieldEvent(engine::Widget* sender, int event) {
    // Let the base class process the event first, so that the button is updated from the resulting
    // state.
    GenericPopupWithTextField::onTextFieldEvent(sender, event);
    checkAndActivateOkButton();
}

void UserDataDeletionPopup::checkAndActivateOkButton() {
    enableWhenValid(confirmButton);
}

void UserDataDeletionPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // Taps that arrive while the popup is closing are ignored, so they can't start a deletion.
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    // The activity indicator may have disappeared although the server hasn't responded yet, so show it again.
    if (waitsForAnswer) {
        ActivityIndicator::show(translated("Processing..."));
        return;
    }
    // Check the text again at the moment of the tap, so that the deletion doesn't depend on the
    // button's state alone.
    if (sender && sender == confirmButton && isTextFieldStringValid()) {
        // Set this before sending. If the response came during the call below, onAnswer() would
        // clear the flag, and setting it afterwards would lock the popup for good.
        waitsForAnswer = true;
        ActivityIndicator::show(translated("Processing..."));
        // If the table went on, it would soon send the idle player to the lobby, and this popup would miss the answer.
        BaseSceneManager::getInst()->disconnectBeforeSceneChage();
        UserDataDeletionManager::getInstance().sendDataDeletionRequestToServer();
        return;
    }
    GenericPopupWithTextField::click(sender, phase);
}

void UserDataDeletionPopup::closeOnBackButton() {
    // The back button bypasses click(), so it needs its own check.
    if (!waitsForAnswer)
        GenericPopupWithTextField::closeOnBackButton();
}

void UserDataDeletionPopup::onAnswer(const RestAPIDataState& state) {
    // Without this, the response to an unrelated request would end the wait too early.
    if (state.dataType != RestAPIDataState::USER_DATA_DELETION)
        return;
    // Cleared on failure as well, so that the player can then try again or close the popup.
    waitsForAnswer = false;
    ActivityIndicator::hide();
    const auto answer = UserDataDeletionManager::getInstance().answer;
    // A request can go through and still be refused, so all three must hold: no error, an answer,
    // and success in it. The order matters, since the answer may be null and is read last.
    if (state.didErrorOccur() || !answer || !answer->success)
        return showError();
    // Prevent another login, which would restore the account.
    RestAPIAuthHandler::getInstance().submissionsBlocked = true;
    // From here on there is no way back, so this comes after the checks above. Logging out also
    // ends the social login, which could lead back to the account.
    UserDataDeletionManager::getInstance().deleteAllDataOnDevice();
    FacebookHelper::Ins().logout();
    showSuccessPopup();
}

void UserDataDeletionPopup::showError() const {
    zvui::ToastUtils::show(translated("Error occurred while deleting the account.\n Please try again later."));
}

void UserDataDeletionPopup::showSuccessPopup() const {
    const auto popup =
        zvui::GenericTwoButtonPopupV2::show({.title = "Data Deleted",
                                             .text = "Data deletion successful. Now you can close the app.",
                                             .id = PopupIDs::DELETE_ACCOUNT_SUCESS_POPUP});
    if (!popup)
        return;
    // Darker than behind the first popup, 220 instead of 150, to set this last message apart from
    // the game.
    popup->setBGLayerOpacity(finalDimmer);
    popup->hideCloseButton();
    popup->closeOnBack = false;
    // With the close button and the back button also disabled, the message stays on the screen, so
    // the player can't return to a game whose account is gone.
    popup->setCloseOnButtonClick(false);
}
