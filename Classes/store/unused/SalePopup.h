#pragma once

#include "Classes/store/StorePopup.h"
#include "app_core/events/Signal.h"

class SaleInAppItemV2;

// Offers a sale that has no layout of its own. The popup closes if any of the player's balances changes, but not with
// the back key. Nothing opens it; the game uses SalePopupNew.
class SalePopup : public StorePopup {
public:
    static engine::RefPtr<SalePopup> show(SaleInAppItemV2* sale);
    static engine::RefPtr<SalePopup> create(SaleInAppItemV2* sale);

    void UpdateTimer(float dt);

    void onEnter() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void closeOnBackButton() override {}

protected:
    void dropCallbacks() override;

private:
    using StorePopup::init;
    bool init(SaleInAppItemV2* offered);

    SaleInAppItemV2* sale = nullptr;
    ScopedConnection walletChanges;
};
