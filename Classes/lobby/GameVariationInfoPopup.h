#pragma once

#include "app_core/settings/EGameVariation.h"
#include "app_core/ui_core/Popup.h"

// The rule of one Teen Patti variation, told away from any table.
class GameVariationInfoPopup : public Popup {
public:
    static engine::RefPtr<GameVariationInfoPopup> create(EGameVariation variation);
    // Null when it cannot be built.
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
