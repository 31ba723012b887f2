#pragma once

#include "Classes/platform/CrossPromoPopup.h"

// The reward for trying another of our games. Players who close the popup without collecting it see it again.
class CrossPromoPrizePopup : public CrossPromoPopup {
public:
    static engine::RefPtr<CrossPromoPrizePopup> create(const std::shared_ptr<CrossPromoGameDetails>& game);
    static engine::RefPtr<CrossPromoPrizePopup> show(const std::shared_ptr<CrossPromoGameDetails>& game);

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

private:
    void collect() const;
};
