#pragma once

#include "app_core/ui_core/Lifeline.h"
#include "engine/nodes/Node.h"

// Controller that makes a prize wheel from a wheel in a scene file. It draws a random slice by weight and spins the
// wheel until that slice is under the pointer, which clicks at each peg.
//
// The wheel's picture must have its slices in counter-clockwise order: at rest, the middle of slice i of n is (i + 1/2)
// * 360 / n degrees counter-clockwise from the pointer. In clockwise order, the wheel would pay another prize than it
// shows.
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
    // setSpinDuration() and setFullTurns() apply from the next rotation on.
    void setSpinDuration(float seconds) { spinDuration = seconds; }
    void setFullTurns(int64_t turns) { fullTurns = turns; }
    // Returns the slice that is under the pointer now, or -1 without a wheel.
    int64_t getCurrentSliceIndex() const;
    // Returns the slice on which the current or last rotation ends, or -1 before the first one.
    int64_t getDrawnSlice() const { return drawnSlice; }
    int64_t getRandomDistribution() const;

    void setParent(engine::Node* parent) override;
    void update(float dt) override;

    // The callback for events, with the wheel, the event and the slice under the pointer.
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
