#pragma once

#include "Classes/platform/ScenePopup.h"

// The choice between Hindi and English. Closing the popup selects English. Nothing opens it; the game uses
// SettingsPopupMain.
class LanguageSelectPopup : public ScenePopup {
public:
    static engine::RefPtr<LanguageSelectPopup> create() { return engine::makeAndInit<LanguageSelectPopup>(); }
    static engine::RefPtr<LanguageSelectPopup> show();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
};
