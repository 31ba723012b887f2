/*
 * Shows a button with a masked text field on top, and takes the typed text when the keyboard
 * closes. A tap on the button opens the keyboard and arms the popup. Closing the keyboard, also by
 * a tap on the background, leads to onKeyboardDown(), which passes the text to AppConfig and
 * closes the popup.
 */
#include "Classes/qa/AdminPasswordEnterPopup.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"

namespace {

constexpr const char* picture = "csd_resources/ui/popup/background_full.jpg";
constexpr float pressZoom = -0.02f;
constexpr float fontSize = 25;
constexpr engine::Vec2 margin{35, 20};

} // namespace

engine::RefPtr<AdminPasswordEnterPopup> AdminPasswordEnterPopup::show() {
    return PopupManager::open(engine::makeAndInit<AdminPasswordEnterPopup>(), -1);
}

bool AdminPasswordEnterPopup::init() {
    if (!initWithBG(picture, true, "Chat"))
        return false;
    const auto button = engine::Button::create("chat/custom_text.png");
    button->setName("custom_text");
    ZvUI::attachTesselButton(
        button, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); }, pressZoom);
    const engine::Size size = button->size();
    button->setPosition(size.width / 2 + margin.x, size.height / 2 + margin.y);
    addChildToBg(button);
    editButton = button;

    const auto field = engine::TextField::create("Custom text", "csd_resources/fonts/Roboto-Regular.ttf", fontSize);
    // The field takes up 90% of the button in both directions and shares its centre, which leaves
    // a small border.
    field->setSize({0.9f * size.width, 0.9f * size.height});
    field->setAlign(engine::EAlign::LEFT);
    field->setColor(engine::Color::white);
    field->setMasked(true);
    field->setPosition(button->position().x, size.height / 2 + margin.y);
    // Let taps through to the button below the text field.
    field->setTouchEnabled(false);
    field->setDelegate(this);
    addChildToBg(field);
    codeField = field;
    return true;
}

void AdminPasswordEnterPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (markedToClose())
        return;
    if (phase == engine::ETouchPhase::ENDED && sender == editButton) {
        // Disarm before closing the keyboard. If it was already open, closing it here would
        // otherwise submit a half-typed code.
        isArmed = false;
        codeField->closeKeyboard();
        codeField->openKeyboard();
        isArmed = true;
        return;
    }
    Popup::click(sender, phase);
}

void AdminPasswordEnterPopup::onBackGroundLayerTouchEnded() {
    codeField->closeKeyboard();
}

bool AdminPasswordEnterPopup::onKeyboardDown(engine::TextField* field) {
    // The flag is cleared as it's read, so one opening of the keyboard submits at most one code.
    // If the popup isn't armed, the call has no effect.
    if (std::exchange(isArmed, false)) {
        AppConfig::Ins().checkAndSetRunTimeAdmin(field->string());
        close(true);
    }
    return false;
}
