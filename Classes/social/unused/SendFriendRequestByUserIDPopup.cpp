/*
 * Lets the player type another player's code and sends that player a friend request. Text field
 * events and the verdict on the entered string refresh the OK button, and the verdict also shows
 * or hides a red note. A tap on the button decodes the code to a numeric id, starts closing the
 * popup and passes the id to ClientSocialDataManager. The base class supplies the text field; the
 * overrides here add the rule for a valid code and the reactions to it.
 */
#include "Classes/social/unused/SendFriendRequestByUserIDPopup.h"

#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/LocalizedStrings.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextField.h"

namespace {

constexpr uint8_t dimmerOpacity = 150;
// Maximum length of a player's code. The text field accepts one more character.
constexpr size_t longestCode = 14;
constexpr const char* invitation = "Enter User Id Here";

} // namespace

engine::RefPtr<SendFriendRequestByUserIDPopup> SendFriendRequestByUserIDPopup::show() {
    return PopupManager::open(engine::makeAndInit<SendFriendRequestByUserIDPopup>(),
                              PopupIDs::SEND_FRIEND_REQUEST_BY_USERID);
}

bool SendFriendRequestByUserIDPopup::init() {
    if (!GenericPopupWithTextField::init())
        return false;
    // The invitation becomes the field's real text, not its placeholder. In English it has 18
    // characters and contains spaces, so checkValidityOfInputString() rejects it as a code. The
    // button is refreshed afterwards so that its state matches this text.
    if (textField)
        textField->setString(translated(invitation));
    checkAndActivateOkButton();
    setBGLayerOpacity(dimmerOpacity);
    return true;
}

SlideInPopup::AnimationCSBSpecs SendFriendRequestByUserIDPopup::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

void SendFriendRequestByUserIDPopup::extractElementsFromCSB() {
    GenericPopupWithTextField::extractElementsFromCSB();
    okButton = attachButton("center_button");
    ZvUI::setuiTextRecursive(okButton, "text", "Send Request");
    ZvUI::findAndSetNodeVisible(bgNode, "red_note", false);
}

// Returns 0 for a valid code and 1 otherwise. A code has 1 to 14 bytes and no space: "AB12" gives
// 0, while "AB 12" and an empty string give 1.
int SendFriendRequestByUserIDPopup::checkValidityOfInputString(const std::string& text) {
    const bool isValid = !text.empty() && text.size() <= longestCode && text.find(' ') == std::string::npos;
    return isValid ? 0 : 1;
}

void SendFriendRequestByUserIDPopup::onInvalidStringEntered(int code, const std::string&) {
    const AppConfig& config = AppConfig::Ins();
    if (code > 0)
        BaseSceneManager::notifyBadInput(LocalizedStrings::getErrorString(
            static_cast<UserNameUtil::ErrorInName>(code), config.minUserNameLength, config.maxUserNameLength));
    ZvUI::findAndSetNodeVisible(bgNode, "red_note", true);
    checkAndActivateOkButton();
}

void SendFriendRequestByUserIDPopup::onValidStringEntered(const std::string&) {
    checkAndActivateOkButton();
    ZvUI::findAndSetNodeVisible(bgNode, "red_note", false);
}

std::string SendFriendRequestByUserIDPopup::getPlaceholderValueOfTextField() {
    return translated("Enter user-id");
}

void SendFriendRequestByUserIDPopup::onTextFieldEvent(engine::Widget* sender, int event) {
    GenericPopupWithTextField::onTextFieldEvent(sender, event);
    checkAndActivateOkButton();
}

void SendFriendRequestByUserIDPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    if (sender && sender == okButton) {
        // -1 stands for no player: an invalid string isn't decoded, and only a positive id leads
        // to a request. The popup slides out in either case, so the text is read first.
        const int64_t userId = isTextFieldStringValid() ? Utils::decodeHashedUserID(getTextFieldString()) : -1;
        slideOut();
        if (userId > 0)
            ClientSocialDataManager::getInstance().sendFriendRequest(userId);
    }
    GenericPopupWithTextField::click(sender, phase);
}
