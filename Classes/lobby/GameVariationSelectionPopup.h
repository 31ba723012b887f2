#pragma once

#include "app_core/ui_core/Popup.h"

class GameVariationSelectionScrollView;

// Lets the player choose a variation of Teen Patti; the choice opens the buy-in.
class GameVariationSelectionPopup : public Popup {
public:
    static engine::RefPtr<GameVariationSelectionPopup> create();
    // Null when it cannot be built.
    static engine::RefPtr<GameVariationSelectionPopup> show();

    bool init() override;
    void refreshUIOnTabChange();

private:
    engine::Node* bgNode = nullptr;
    GameVariationSelectionScrollView* list = nullptr;
};
