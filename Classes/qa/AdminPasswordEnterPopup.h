#pragma once

#include "app_core/ui_core/Popup.h"
#include "engine/widgets/TextField.h"

// Asks for the admin code. It looks like a chat, and nobody hears whether the code was right.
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
    // The player types: what stands there when the keyboard closes is the code.
    bool isArmed = false;
};
