#pragma once

#include "Classes/platform/ScenePopup.h"

// The backend's privacy policy, shown inside the game. Nothing opens it; the game uses SettingsPopupMain.
class PrivacyPolicyPopup : public ScenePopup {
public:
    static engine::RefPtr<PrivacyPolicyPopup> create() { return engine::makeAndInit<PrivacyPolicyPopup>(); }
    static engine::RefPtr<PrivacyPolicyPopup> show();

    bool init() override;
};
