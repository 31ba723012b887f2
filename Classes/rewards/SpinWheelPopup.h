#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/Popup.h"

#include <cstdint>

class SpinWheelWidget;

// The wheel of fortune in its first form, which one edition's lobby still has: a gem for each spin.
class SpinWheelPopup : public Popup {
public:
    static engine::RefPtr<SpinWheelPopup> show();
    static engine::RefPtr<SpinWheelPopup> create();

    bool init() override;
    // Refused while the wheel turns.
    void close(bool playSound) override;

    // Chips; 0 outside of the wheel.
    static int64_t getAmountForIndex(int slice);

private:
    bool buildWheel(engine::Node* bg);
    void spin();
    // With what the league adds.
    int64_t getWinAt(int slice) const;
    void onSpinStart();
    void onSpinComplete();
    void showRewardPopup(int64_t chips);

    int64_t fameExtraPercent = 0;
    engine::RefPtr<engine::Node> rootNode;
    engine::RefPtr<SpinWheelWidget> widget;
    engine::Button* spinButton = nullptr;
    ScopedConnection balanceChanged;
};
