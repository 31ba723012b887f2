#pragma once

#include "app_core/ui_core/Popup.h"

#include <cstdint>

namespace engine {
class Text;
}

// Offers chips for watching an advertisement. AdsHelper pays them. The game never uses it.
class RewardedVideoOfferPopup : public Popup {
public:
    static engine::RefPtr<RewardedVideoOfferPopup> show();
    static engine::RefPtr<RewardedVideoOfferPopup> create();

    bool init() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void enableWatchButtion(bool enabled);

private:
    void poll();

    engine::RefPtr<engine::Node> rootNode;
    engine::Button* watchButton = nullptr;
    engine::Text* bottomText = nullptr;
    int64_t lastPollMs = 0;
};
