#pragma once

#include "app_core/ui_core/Popup.h"
#include "engine/widgets/TextField.h"

// Asks for the admin code. It's disguised as a chat, and doesn't show whether the code was right.
class AdminPasswordEnterPopup : public Popup, public engine::TextFieldDelegate {
public:
    static engine::RefPtr<AdminPasswordEnterPopup> show();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onBackGroundLayerTouchEnded() override;
    bool onKeyboardDown(engine::TextField* field) override;

private:
    engine::Widget* editButton = nullptr;
    engine::TextField* codeField = nullptr;
    // True while the player is typing. When the keyboard closes, the text is taken as the code.
    bool isArmed = false;
};
