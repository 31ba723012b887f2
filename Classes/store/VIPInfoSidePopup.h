#pragma once

#include "Classes/store/StorePopup.h"

// Explains the VIP membership on a panel that slides in from the left edge.
class VIPInfoSidePopup : public StorePopup {
public:
    static engine::RefPtr<VIPInfoSidePopup> show();
    static engine::RefPtr<VIPInfoSidePopup> create();

    bool init() override;
    void slideIn();
    void slideOut();
    void refreshUIAndTranslations();

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onBackGroundLayerTouchEnded() override { slideOut(); }
    void closeOnBackButton() override { slideOut(); }

private:
    engine::Vec2 inPosition;
    engine::Vec2 outPosition;
    bool slidingOut = false;
};
