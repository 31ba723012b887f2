#pragma once

#include "app_core/ui_core/ZvMenuItem.h"

#include <cstdint>
#include <vector>

namespace engine {
class Sprite;
class Text;
} // namespace engine

// The first prize wheel: ten slices with a text each, and a pointer at the right. The texts run clockwise, the slices
// that are drawn against the clock: after drawing k the pointer shows text (10 - k) mod 10.
class SpinWheelWidget : public ZvMenuItem {
public:
    static engine::RefPtr<SpinWheelWidget> create(const std::string& background, const std::string& wheelImage,
                                                  const std::string& pointerImage);

    // At most one for each slice.
    void updateLabels(const std::vector<std::string>& texts);
    void addRewardLabels();
    void removeRewardLabels();

    void startRotation();
    bool isSpinning() const { return spinning; }
    // The text under the pointer.
    int getCurrentSliceIndex() const;
    // The one that will stand there when the wheel stops.
    int getDrawnSliceIndex() const;
    void setStartCallback(std::function<void()> fn) { startCallback = std::move(fn); }
    void setStopCallback(std::function<void()> fn) { stopCallback = std::move(fn); }

    void update(float dt) override;

private:
    void onSpinStart();
    void onSpinComplete();

    bool spinning = false;
    int drawnSlice = 0;
    engine::Sprite* wheel = nullptr;
    engine::Sprite* pointer = nullptr;
    std::vector<engine::Text*> labels;
    std::function<void()> startCallback;
    std::function<void()> stopCallback;
};
