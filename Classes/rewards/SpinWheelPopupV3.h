#pragma once

#include "Classes/rewards/SpinWheelParts.h"
#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>
#include <vector>

class InAppItemV2;
class ZvSpinWheelControllerNode;

// The prize wheel. A spin costs gems and wins chips. After buying the super spin, the player has an hour in which each
// spin costs ten times as much and wins a hundred times as much. It begins when they next open the wheel. A popup keeps
// the mode in which it was opened.
class SpinWheelPopupV3 : public SlideInPopup {
public:
    static engine::RefPtr<SpinWheelPopupV3> show();
    static engine::RefPtr<SpinWheelPopupV3> create();
    // Connects the listener that credits a bought super spin, whether or not a wheel is open.
    static void listenForSuperSpin();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override { return SpinWheelParts::animations(getCSBFilePath()); }
    void runRepeatOrNonRepeatAnim() override;

    static bool isSuperSpinActive();
    // Returns when the super spin's hour began, in seconds since 1970 by the server's clock, or -1 if the player has
    // none. The first call after a purchase begins it.
    static int64_t getSuperSpinPurchaseTimeStampInSecs();
    static void setSuperSpinPurchaseTimeStampInSecs(int64_t seconds);
    static int64_t getNumOfTimesSpinTheWheel();
    static void incrementNumOfTimesSpinTheWheel(int64_t count);
    static void updateLastTimeSpinWheelRotated();
    // Returns how long a spin takes. The player's very first spin takes longer.
    static float getRotationTimesInSecs();
    static int64_t getNumOfFullCircleRotation() { return 3; }
    // Returns the store's item for buying the super spin, or null if there is none.
    static InAppItemV2* getSuperSpinInAppItem();

    int32_t getBetMultiplier() const;
    void incrementBetMultiplierIndex();
    void decrementBetMultiplierIndex();
    void onSpinStart();
    void onSpinComplete(int64_t slice);

protected:
    ~SpinWheelPopupV3() override;

private:
    // The cost of a spin, and what it wins. These functions are in SpinWheelPopupV3.cpp.
    struct Win {
        int64_t chips = 0;
        // The part of `chips` that is a bonus.
        int64_t bonus = 0;
        // If true, the player collects the win with a button.
        bool isLarge = false;
    };
    int64_t spinCost() const;
    Win winAt(int64_t slice) const;
    void startSpin();
    void showAddGems() const;
    static void purchaseSuperSpin();
    void changeBet(bool up);
    void onPurchase(const std::string& productId);
    // If the super spin was bought, opens the wheel again in that mode. Call it once the last win is collected.
    void reopenIfUpgraded();

    // Functions that find, fill and animate the popup's nodes. They are in SpinWheelPopupV3Layout.cpp.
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
    // The chips of each slice.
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
