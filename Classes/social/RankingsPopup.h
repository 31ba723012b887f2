#pragma once

#include "app_core/ui_core/Popup.h"

// The rankings of all players.
class RankingsPopup : public Popup {
public:
    static engine::RefPtr<RankingsPopup> show();
};
