#pragma once

#include "Classes/rewards/SpinWheelParts.h"
#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>
#include <vector>

class InAppItemV2;

// The second version of the prize wheel. Not used any more. Unlike in SpinWheelPopupV3, players can't pay more gems to
// win more, the super spin lasts two minutes, and every win is collected with a button.
class SpinWheelPopupV2 : public SlideInPopup {
public:
    static engine::RefPtr<SpinWheelPopupV2> show();
    static engine::RefPtr<SpinWheelPopupV2> create();

    bool init() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override { return SpinWheelParts::animations(getCSBFilePath()); }
    void runRepeatOrNonRepeatAnim() override;

    static bool isSuperSpinActive();
    int getCurrentSliceIndex() const;

private:
    void fillPanel(engine::Node* panel, const std::string& offer);
    void startSpin();
    void rotateWheel();
    // Returns the chips of a slice, including the bonus for the player's league.
    int64_t getWinAt(int slice) const;
    void onSpinComplete();
    void onPurchase(const std::string& productId);
    void openPreview();
    void closePreview();

    int64_t spinCostInGems = 1;
    int64_t rewardMultiplier = 1;
    int64_t fameExtraPercent = 0;
    std::vector<int64_t> sliceValues;
    bool isSpinning = false;
    bool isPreviewOpen = false;
    engine::Node* wheelPanel = nullptr;
    engine::Node* previewWindow = nullptr;
    engine::Node* wheel = nullptr;
    engine::Node* pointer = nullptr;
    engine::Button* spinButton = nullptr;
    engine::Button* purchaseButton = nullptr;
    engine::Button* previewButton = nullptr;
    ScopedConnection balanceChanged;
    ScopedConnection purchased;
};
