#pragma once

#include "Classes/platform/ScenePopup.h"

#include <memory>

class CrossPromoGameDetails;

// An offer to download another of our games for a reward.
class CrossPromoPopup : public ScenePopup {
public:
    static engine::RefPtr<CrossPromoPopup> create(const std::shared_ptr<CrossPromoGameDetails>& game);
    static engine::RefPtr<CrossPromoPopup> show(const std::shared_ptr<CrossPromoGameDetails>& game);

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

protected:
    // Fills in the game's data, and connects "close_button" and "download".
    bool buildFor(const std::string& sceneFile);

    std::shared_ptr<CrossPromoGameDetails> promoted;
};
