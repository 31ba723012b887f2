#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

class SaleInAppItemV2;
namespace engine {
class Text;
}

// Offers the running sale in its own layout. The popup closes if any of the player's balances changes. It stays open
// when the countdown ends, and the player can still buy.
class SalePopupNew : public SlideInPopup {
public:
    static engine::RefPtr<SalePopupNew> show(SaleInAppItemV2* sale);
    // Shows the running sale, if there is one, but at most once an hour.
    static void checkAndShowSalePopup();
    // Returns null if the sale's layout is missing.
    static engine::RefPtr<SalePopupNew> create(SaleInAppItemV2* sale);

    void UpdateTimer(float dt);

    using SlideInPopup::init;
    bool init(SaleInAppItemV2* offered);
    void onEnter() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onBackGroundLayerTouchEnded() override {}
    void close(bool playSound) override { Popup::close(playSound); }
    void closeOnBackButton() override { close(false); }
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    void setInAndOutPositions() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void onSlideInComplete() override;

protected:
    void dropCallbacks() override;

private:
    SaleInAppItemV2* sale = nullptr;
    engine::Button* buyButton = nullptr;
    engine::Text* timerText = nullptr;
    int64_t secondsLeft = 0;
    ScopedConnection walletChanges;
};
