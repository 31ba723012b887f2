#pragma once

#include "app_core/ui_core/Popup.h"

// The backend's page about personal data, inside the game.
class PrivacyPolicyPopup : public Popup {
public:
    static engine::RefPtr<PrivacyPolicyPopup> create() { return engine::makeAndInit<PrivacyPolicyPopup>(); }
    static engine::RefPtr<PrivacyPolicyPopup> show();

    bool init() override;
};
