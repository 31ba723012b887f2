#pragma once

#include "Classes/platform/ScenePopup.h"

#include <memory>

class CrossPromoGameDetails;

// Offers another game of ours: the way to the store, and what he gets for it.
class CrossPromoPopup : public ScenePopup {
public:
    static engine::RefPtr<CrossPromoPopup> create(const std::shared_ptr<CrossPromoGameDetails>& game);
    static engine::RefPtr<CrossPromoPopup> show(const std::shared_ptr<CrossPromoGameDetails>& game);

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

protected:
    // Fills in the game, and wires "close_button" and "download".
    bool buildFor(const std::string& sceneFile);

    std::shared_ptr<CrossPromoGameDetails> promoted;
};
