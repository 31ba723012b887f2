#pragma once

#include "app_core/ui_core/unused/DiscreteSelectionPopup.h"

// The choice between six fixed buy-ins. Those that the player can't afford lead to the shop. Nothing opens it; the game
// uses BuyInSettingsPopup.
class PokerDescreteBuyInPopup : public DiscreteSelectionPopup {
public:
    static engine::RefPtr<PokerDescreteBuyInPopup> show(int64_t balance);
    static engine::RefPtr<PokerDescreteBuyInPopup> create(int64_t balance);

    bool needPurchase() const { return getSelectedAmount() > balance; }

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void extractElementsFromCSB() override;
    void populateAmountsToShow() override;
    void onAmountChanged() override;

private:
    int64_t balance = 0;
};
