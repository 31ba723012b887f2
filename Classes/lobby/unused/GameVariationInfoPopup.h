#pragma once

#include "app_core/settings/EGameVariation.h"
#include "app_core/ui_core/Popup.h"

// The rules of a Teen Patti variation, shown in the lobby. Nothing opens it; the game uses TeenPattiInfoPopup2.
class GameVariationInfoPopup : public Popup {
public:
    static engine::RefPtr<GameVariationInfoPopup> create(EGameVariation variation);
    // Returns null if the popup can't be created.
    static engine::RefPtr<GameVariationInfoPopup> show(EGameVariation variation);

    using Popup::init;
    bool init(EGameVariation variation);
    void slideIn();
    void slideOut();
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

private:
    engine::Node* bgNode = nullptr;
    engine::Vec2 inPosition;
    engine::Vec2 outPosition;
    bool slidingOut = false;
};
