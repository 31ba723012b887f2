#pragma once

#include "Classes/platform/CrossPromoPopup.h"

// Pays the player for the game that he has tried. Who closes it without collecting sees it again.
class CrossPromoPrizePopup : public CrossPromoPopup {
public:
    static engine::RefPtr<CrossPromoPrizePopup> create(const std::shared_ptr<CrossPromoGameDetails>& game);
    static engine::RefPtr<CrossPromoPrizePopup> show(const std::shared_ptr<CrossPromoGameDetails>& game);

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

private:
    void collect() const;
};
