#pragma once

#include "app_core/ui_core/Popup.h"

class GameVariationSelectionScrollView;

// The choice of a Teen Patti variation, which leads to the buy-in.
class GameVariationSelectionPopup : public Popup {
public:
    static engine::RefPtr<GameVariationSelectionPopup> create();
    // Returns null if the popup can't be created.
    static engine::RefPtr<GameVariationSelectionPopup> show();

    bool init() override;
    void refreshUIOnTabChange();

private:
    engine::Node* bgNode = nullptr;
    GameVariationSelectionScrollView* list = nullptr;
};
