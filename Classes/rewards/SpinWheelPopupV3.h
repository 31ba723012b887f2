#pragma once

#include "Classes/rewards/SpinWheelParts.h"
#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>
#include <vector>

class InAppItemV2;
class ZvSpinWheelControllerNode;

// The prize wheel: gems for a spin, chips for what it stops at. For an hour after the super spin was bought all costs
// ten times as much and pays a hundred times; a popup keeps the mode in which it opened.
class SpinWheelPopupV3 : public SlideInPopup {
public:
    static engine::RefPtr<SpinWheelPopupV3> show();
    static engine::RefPtr<SpinWheelPopupV3> create();
    // From now on a bought super spin is credited, whether a wheel is open or not.
    static void listenForSuperSpin();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override { return SpinWheelParts::animations(getCSBFilePath()); }
    void runRepeatOrNonRepeatAnim() override;

    static bool isSuperSpinActive();
    // Seconds of the device's clock; -1 without one.
    static int64_t getSuperSpinPurchaseTimeStampInSecs();
    static void setSuperSpinPurchaseTimeStampInSecs(int64_t seconds);
    static int64_t getNumOfTimesSpinTheWheel();
    static void incrementNumOfTimesSpinTheWheel(int64_t count);
    static void updateLastTimeSpinWheelRotated();
    // The first spin ever takes its time.
    static float getRotationTimesInSecs();
    static int64_t getNumOfFullCircleRotation() { return 3; }
    // Null while the store has none.
    static InAppItemV2* getSuperSpinInAppItem();

    int32_t getBetMultiplier() const;
    void incrementBetMultiplierIndex();
    void decrementBetMultiplierIndex();
    void onSpinStart();
    void onSpinComplete(int64_t slice);

protected:
    ~SpinWheelPopupV3() override;

private:
    // SpinWheelPopupV3.cpp: what a spin costs and brings.
    struct Win {
        int64_t chips = 0;
        // A part of them.
        int64_t bonus = 0;
        // Those that he collects with a button.
        bool isLarge = false;
    };
    int64_t spinCost() const;
    Win winAt(int64_t slice) const;
    void startSpin();
    void showAddGems() const;
    static void purchaseSuperSpin();
    void changeBet(bool up);
    void onPurchase(const std::string& productId);
    // Once nothing of the last spin is open any more.
    void reopenIfUpgraded();

    // SpinWheelPopupV3Layout.cpp: how it looks.
    void extractWheel();
    void extractPreview();
    void fillCommonParts(engine::Node* panel);
    void fillSuperSpinInfo(engine::Node* panel);
    void updateLabelsOnWheel(engine::Node* panel);
    void updateSuperSpinEndsInTimer();
    void updateStartSpinButtonText();
    void checkAndSetDisableBetMultiplierButtons();
    void setButtonsEnabled(bool enabled);
    void runBulbAnimations();
    void openPreview();
    void closePreview();
    void showRewardPopupForSuperSpin(const Win& win);
    void showRewardCollectAnimation(int64_t total);

    bool isSuperSpinMode = false;
    bool isPreviewOpen = false;
    bool upgraded = false;
    bool isPrizeOpen = false;
    size_t betMultiplierIndex = 0;
    int64_t fameExtraPercent = 0;
    int64_t battlePassExtraPercent = 0;
    // Chips, slice 0 first.
    std::vector<int64_t> sliceValues;

    engine::Node* wheelPanel = nullptr;
    engine::Node* previewWindow = nullptr;
    engine::Button* spinButton = nullptr;
    engine::Button* purchaseButton = nullptr;
    engine::Button* previewButton = nullptr;
    engine::Button* betUpButton = nullptr;
    engine::Button* betDownButton = nullptr;
    ZvSpinWheelControllerNode* wheel = nullptr;
    ScopedConnection balanceChanged;
    ScopedConnection purchased;
};
