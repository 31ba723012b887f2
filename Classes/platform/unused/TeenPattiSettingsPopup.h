#pragma once

#include "Classes/platform/SettingsControls.h"
#include "app_core/ui_core/Popup.h"

// An older settings screen, which slides in from the right. It also has switches for reminders, public statistics and
// personalised advertisements. Nothing opens it; the game uses SettingsPopupMain.
class TeenPattiSettingsPopup : public Popup {
public:
    static engine::RefPtr<TeenPattiSettingsPopup> create() { return engine::makeAndInit<TeenPattiSettingsPopup>(); }
    static engine::RefPtr<TeenPattiSettingsPopup> show();

    bool init() override;
    void refreshUIAndTranslations();
    void slideIn();
    void slideOut(bool playCloseSound);
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void closeOnBackButton() override { slideOut(true); }

protected:
    ~TeenPattiSettingsPopup() override;

private:
    void arrangeBottomMenu();
    void onButton(const std::string& name);

    SettingsControls controls;
    engine::Node* bgNode = nullptr;
    // The buttons in the bottom row, kept alive while it's being rearranged.
    std::vector<engine::RefPtr<engine::Button>> bottomButtons;
    engine::RefPtr<engine::Node> bottomMenu;
    engine::Vec2 bottomMenuPosition;
    engine::Vec2 inPosition;
    engine::Vec2 outPosition;
    bool slidingOut = false;
};
