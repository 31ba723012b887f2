/*
 * Lets players enter a name, checks it while they type and stores it when they press OK. A counter
 * in the preferences drives the differences between the first showing and later ones: init()
 * raises it, and from then on isFirstShowing() decides on the title, the hint, the keyboard and
 * the step to the picture selection. The base class reports text events and the result of the
 * validity check to the overrides here, which keep the OK button and the red note in step with the
 * text. The name reaches the account data only through takeName().
 */
#include "Classes/social/EditUserNamePopupV2.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/social/LocalizedStrings.h"
#include "Classes/social/ProfilePicSelectionPopup.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/AbusiveWordList.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextField.h"

namespace {

using GameUserPreferencesKeys::NUM_TIMES_EDITUSERNAME_SHOWN;

constexpr int shortestName = 3;
constexpr uint8_t dimmerOpacity = 150;

int timesShown() {
    return GameUserPreferences::Inst().getIntegerForKey(NUM_TIMES_EDITUSERNAME_SHOWN, 0);
}

} // namespace

engine::RefPtr<EditUserNamePopupV2> EditUserNamePopupV2::create() {
    return engine::makeAndInit<EditUserNamePopupV2>();
}

engine::RefPtr<EditUserNamePopupV2> EditUserNamePopupV2::show() {
    return PopupManager::open(create(), PopupIDs::EDIT_NAME_POPUP);
}

void EditUserNamePopupV2::checkAndShowForTheFirstTime() {
    // Here the count must still be 0, since creating the popup raises it to 1. Players who are
    // logged in leave it at 0, so a later call can still open the popup for them once they're
    // logged out.
    if (timesShown() == 0 && !FacebookHelper::Ins().isLoggedIn())
        show();
}

// Returns whether this is the first time that the popup is shown. timesShown() already includes this time.
bool EditUserNamePopupV2::isFirstShowing() {
    return timesShown() == 1;
}

bool EditUserNamePopupV2::init() {
    // Count before the base class's init(), so that isFirstShowing() gives the same answer in all
    // overrides that run from here on. The first time, the count goes from 0 to 1 and the answer
    // is true; the next time, it goes from 1 to 2 and the answer is false.
    GameUserPreferences::Inst().setIntegerForKey(NUM_TIMES_EDITUSERNAME_SHOWN, timesShown() + 1);
    if (!GenericPopupWithTextField::init())
        return false;
    if (textField)
        textField->setString(isFirstShowing() ? "" : UserDetailManager::inst()->getName());
    // The first time, the keyboard opens automatically. Keep the hint until the player types.
    clearOnAttach = !isFirstShowing();
    checkAndActivateOkButton();
    setBGLayerOpacity(dimmerOpacity);
    return true;
}

SlideInPopup::AnimationCSBSpecs EditUserNamePopupV2::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

void EditUserNamePopupV2::extractElementsFromCSB() {
    GenericPopupWithTextField::extractElementsFromCSB();
    okButton = attachButton("center_button");
    ZvUI::findAndSetNodeVisible(bgNode, "red_note", false);
    // Later showings keep the title and the guest note as they are in the layout. The offer to
    // play under the present name is made only once.
    if (!isFirstShowing())
        return;
    ZvUI::setuiTextRecursive(bgNode, "title_label", "What's your name?");
    ZvUI::setuiTextRecursive(
        bgNode, "guest_note",
        Utils::fillPlaceholders(translated("Or close this and play as %s."), {UserDetailManager::inst()->getName()}));
    ZvUI::findAndSetNodeVisible(bgNode, "guest_note", true);
}

int EditUserNamePopupV2::checkValidityOfInputString(const std::string& name) {
    // The result travels through the base class as a plain int, and onInvalidStringEntered() turns
    // it back into the enum. Both use the same two length limits, so the message names the limits
    // that were applied.
    return static_cast<int>(UserNameUtil::checkNameOK(name, shortestName, UserNameUtil::longestName));
}

void EditUserNamePopupV2::onInvalidStringEntered(int code, const std::string& name) {
    // The first time, the keyboard opens automatically. Don't complain if the player closes the popup without entering
    // a name.
    if (name.empty() && isFirstShowing() && !engine::TextField::keyboardTakesRoom())
        return;
    // Codes of 0 or less bring no message, but the red note still appears below.
    if (code > 0)
        BaseSceneManager::notifyBadInput(LocalizedStrings::getErrorString(static_cast<UserNameUtil::ErrorInName>(code),
                                                                          shortestName, UserNameUtil::longestName));
    ZvUI::findAndSetNodeVisible(bgNode, "red_note", true);
    checkAndActivateOkButton();
}

void EditUserNamePopupV2::onValidStringEntered(const std::string&) {
    checkAndActivateOkButton();
    ZvUI::findAndSetNodeVisible(bgNode, "red_note", false);
}

std::string EditUserNamePopupV2::getPlaceholderValueOfTextField() {
    return isFirstShowing() ? translated("Enter Name") : UserDetailManager::inst()->getName();
}

void EditUserNamePopupV2::onTextFieldEvent(engine::Widget* sender, int event) {
    GenericPopupWithTextField::onTextFieldEvent(sender, event);
    checkAndActivateOkButton();
    // This only hides the note as soon as the text becomes valid. Showing it is left to
    // onInvalidStringEntered().
    if (isTextFieldStringValid())
        ZvUI::findAndSetNodeVisible(bgNode, "red_note", false);
}

void EditUserNamePopupV2::onSlideInComplete() {
    GenericPopupWithTextField::onSlideInComplete();
    // The condition matches the one in onInvalidStringEntered(), which ignores an empty name just
    // when the keyboard was opened here and not by the player.
    if (textField && isFirstShowing() && !engine::TextField::keyboardTakesRoom())
        textField->openKeyboard();
}

void EditUserNamePopupV2::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // Once the popup is closing, further taps are dropped. Otherwise a second tap on OK could
    // store the name again and open a second picture selection.
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    if (sender && sender == okButton) {
        slideOut();
        // An invalid name is not stored, but the popup closes all the same, and the first time the
        // picture selection still follows.
        if (isTextFieldStringValid())
            takeName();
        if (isFirstShowing())
            ProfilePicSelectionPopup::show();
    }
    GenericPopupWithTextField::click(sender, phase);
}

void EditUserNamePopupV2::takeName() const {
    const std::string name = getTextFieldString();
    // An abusive name is dropped without a message, and the player keeps the old one.
    if (AbusiveWordList::getInstance()->checkStringContainsAbuse(name))
        return;
    UserDetailManager::inst()->setNameInPreferences(name);
    UserDetailManager::inst()->setPreviousGuestName(name);
    // Signal last, so that listeners who read the name get the new one.
    SignalManager::onNameChanged();
}
