#pragma once

#include "app_core/ui_core/Lifeline.h"
#include "engine/nodes/Node.h"

// Turns the wheel of a scene file into a prize wheel: draws a slice by weight, spins until it lies under the pointer,
// and lets the pointer click over the pegs.
//
// The picture of the wheel counts its slices against the clock: at rest the middle of slice i of n lies
// (i + 1/2) * 360 / n degrees counter-clockwise from the pointer. Drawn clockwise, it pays another prize than it shows.
class ZvSpinWheelControllerNode : public engine::Node {
public:
    enum class EEventType : int32_t { SPIN_STARTED = 0, SPIN_COMPLETE = 1 };

    static engine::RefPtr<ZvSpinWheelControllerNode> create(float spinDuration, int64_t fullTurns, int64_t sliceCount,
                                                            const std::vector<int32_t>& weights,
                                                            const std::string& clickSound, const std::string& wheelName,
                                                            const std::string& pointerName);
    static engine::RefPtr<ZvSpinWheelControllerNode> create(int64_t sliceCount);

    void setWheelClickSoundPath(const std::string& path);
    void startRotation();
    bool isSpinning() const { return spinning; }
    // For the next rotation.
    void setSpinDuration(float seconds) { spinDuration = seconds; }
    void setFullTurns(int64_t turns) { fullTurns = turns; }
    // Under the pointer now; -1 without a wheel.
    int64_t getCurrentSliceIndex() const;
    // Where the last rotation ends, known as soon as it starts; -1 before the first.
    int64_t getDrawnSlice() const { return drawnSlice; }
    int64_t getRandomDistribution() const;

    void setParent(engine::Node* parent) override;
    void update(float dt) override;

    // The wheel, what happened, and the slice.
    std::function<void(ZvSpinWheelControllerNode*, EEventType, int64_t)> eventCallback;

private:
    void sendEvent(EEventType type);

    float spinDuration = 6;
    int64_t fullTurns = 3;
    int64_t sliceCount = 0;
    int64_t drawnSlice = -1;
    engine::Node* wheel = nullptr;
    engine::Node* pointer = nullptr;
    bool spinning = false;
    std::string clickSound;
    std::string wheelName;
    std::string pointerName;
    std::vector<int32_t> weights;
    Lifeline lifeline;
};
