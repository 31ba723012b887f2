#pragma once

#include "app_core/ui_core/Popup.h"

// Shows the ranking of poker hands.
class HelpPopup : public Popup {
public:
    static engine::RefPtr<HelpPopup> show();
    static engine::RefPtr<HelpPopup> create();

    bool init() override;
    bool closesOnOwnTurn() const override { return true; }
};
