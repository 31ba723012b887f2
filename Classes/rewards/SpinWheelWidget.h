#pragma once

#include "app_core/ui_core/ZvMenuItem.h"

#include <cstdint>
#include <vector>

namespace engine {
class Sprite;
class Text;
} // namespace engine

// The wheel of SpinWheelPopup, with a text on each of its ten slices and a pointer on the right. The texts are numbered
// clockwise, but the slices of SpinWheelTurn anticlockwise: at slice k the pointer shows text (10 - k) % 10.
class SpinWheelWidget : public ZvMenuItem {
public:
    static engine::RefPtr<SpinWheelWidget> create(const std::string& background, const std::string& wheelImage,
                                                  const std::string& pointerImage);

    // Sets one text per slice, and ignores further ones.
    void updateLabels(const std::vector<std::string>& texts);
    void addRewardLabels();
    void removeRewardLabels();

    void startRotation();
    bool isSpinning() const { return spinning; }
    // Returns the number of the text under the pointer.
    int getCurrentSliceIndex() const;
    // Returns the number of the text that will be under the pointer when the wheel stops.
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
