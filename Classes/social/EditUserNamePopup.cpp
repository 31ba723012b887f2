/*
 * Asks for a name in one text field and writes it to the preferences on each change, so the OK
 * button only runs the owner's callback and closes the popup. init() builds the field and the
 * button, makes the popup the field's delegate and keeps the button in okButton, with which
 * click() compares the sender. Nothing here restores the old name if the popup is closed in
 * another way.
 */
#include "Classes/social/EditUserNamePopup.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvMenuItem.h"
#include "app_core/ui_core/ZvUI.h"
#include "zvui/PopupButton.h"

namespace {

constexpr engine::Size fieldSize{400, 70};
constexpr int longestName = 8;
// Length limit of a name in UTF-8, where characters of other scripts take up to four bytes each.
constexpr size_t mostBytes = 10;
constexpr float fontSize = 25;
// Preferred height of the popup's centre, as a fraction of the screen, to leave room for the keyboard.
constexpr float height = 0.7f;

// Shortens a UTF-8 text without splitting a character.
std::string cutTo(const std::string& text, size_t bytes) {
    if (text.size() <= bytes)
        return text;
    // Bytes of the form 10xxxxxx continue a character, so step back to where one begins. With four
    // characters of three bytes each and a limit of 10, text[10] is inside the fourth character
    // and text[9] starts it, so 9 bytes, or three whole characters, remain.
    while (bytes > 0 && (static_cast<uint8_t>(text[bytes]) & 0xC0) == 0x80)
        --bytes;
    return text.substr(0, bytes);
}

} // namespace

engine::RefPtr<EditUserNamePopup> EditUserNamePopup::create() {
    return engine::makeAndInit<EditUserNamePopup>();
}

engine::RefPtr<EditUserNamePopup> EditUserNamePopup::show() {
    return PopupManager::open(create(), PopupIDs::UNKNOWN);
}

bool EditUserNamePopup::init() {
    if (!initWithBG("csd_resources/ui/popup/background_small.png", true, translated("Select a user name")))
        return false;
    const engine::Size size = getPopUpSize();

    const auto field = engine::EditBox::create(fieldSize, "csd_resources/ui/popup/textinput_bg.png");
    field->setFont("fonts/arial.ttf");
    field->setFontSize(fontSize);
    field->setPlaceholder(translated("Name:"));
    field->setAlign(engine::EAlign::CENTER);
    field->setMaxLength(longestName);
    field->setDelegate(this);
    field->setPosition(size.width / 2, size.height / 2);
    addChildToBg(field);

    const auto button = ZvUI::getButtonWithText(translated("OK"), "csd_resources/ui/popup/button.png",
                                                "csd_resources/fonts/Roboto-Regular.ttf", FontSize::MEDIUM);
    // Without the button the popup still opens. okButton stays null, and click() then matches no
    // sender.
    if (!button)
        return true;
    ZvUI::attachTesselButton(button.get(),
                             [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    button->setPosition(size.width / 2, 0.15f * size.height);
    button->setTag(zvui::PopupButton::LEFT);
    addChildToBg(button);
    okButton = button.get();
    return true;
}

engine::Vec2 EditUserNamePopup::getPopUpPosition() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    // The second value keeps the top edge on the screen. On a screen 720 high, a popup of 400 is
    // centred at min(504, 520) = 504, but one of 500 at min(504, 470) = 470.
    return {screen.width / 2, std::min(height * screen.height, screen.height - getPopUpSize().height / 2)};
}

void EditUserNamePopup::editBoxTextChanged(engine::EditBox* box, const std::string& text) {
    if (text.size() > mostBytes)
        box->setString(cutTo(text, mostBytes));
    // Read the text back from the box, so that the shortened name is saved, not the one that was
    // too long.
    GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::KEY_USER_NAME, box->string());
}

void EditUserNamePopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    if (sender && sender == okButton) {
        // Call a copy, because dropCallbacks() may clear the member while the callback is still
        // running, which would destroy the function in use.
        if (const auto callback = okCallback)
            callback(sender);
        close(true);
    }
    Popup::click(sender, phase);
}

void EditUserNamePopup::dropCallbacks() {
    Popup::dropCallbacks();
    okCallback = nullptr;
}
