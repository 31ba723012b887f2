#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/Popup.h"

#include <cstdint>

class SpinWheelWidget;

// The first version of the prize wheel, which the lobby of one edition still uses. A spin costs one gem.
class SpinWheelPopup : public Popup {
public:
    static engine::RefPtr<SpinWheelPopup> show();
    static engine::RefPtr<SpinWheelPopup> create();

    bool init() override;
    // While the wheel is spinning, shows a message instead of closing.
    void close(bool playSound) override;

    // Returns the chips of a slice, or 0 if there is no such slice.
    static int64_t getAmountForIndex(int slice);

private:
    bool buildWheel(engine::Node* bg);
    void spin();
    // Returns the chips of a slice, including the bonus for the player's league.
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
