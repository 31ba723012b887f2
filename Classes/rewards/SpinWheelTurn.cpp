/*
 * Draws the slice first and then turns the wheel to it, so the outcome is known before anything
 * moves. The same angles serve to read the slice back and to tilt the pointer.
 */
#include "Classes/rewards/SpinWheelTurn.h"

#include "Classes/rewards/SpinWheelRules.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/nodes/Node.h"

using SpinWheelRules::slices;

namespace {

constexpr int sliceDegrees = 360 / slices;
constexpr int wholeTurns = 3 * 360;
constexpr float turnSeconds = 6;

} // namespace

int SpinWheelTurn::start(engine::Node* wheel, const std::function<void()>& onEnd) {
    const auto slice = static_cast<int>((static_cast<uint64_t>(engine::deviceRandom()) * slices) >> 32);
    // Half a slice more stops the wheel mid-slice: slice 3 gives 1080 + 108 + 18 = 1206 degrees,
    // which sliceAt() reads as 126 / 36 = 3.
    const int degrees = wholeTurns + slice * sliceDegrees + sliceDegrees / 2;
    // The turn is relative, so it must begin at zero.
    wheel->setRotation(0);
    wheel->run(engine::sequence(engine::expOut(engine::rotateBy(turnSeconds, static_cast<float>(degrees))),
                                engine::call(onEnd)));
    return slice;
}

int SpinWheelTurn::sliceAt(float rotation) {
    return static_cast<int>(rotation) % 360 / sliceDegrees;
}

void SpinWheelTurn::movePointer(engine::Node* pointer, float wheelRotation) {
    const float before = pointer->rotation();
    const int peg = static_cast<int>(wheelRotation) % sliceDegrees - 2;
    // Over the first seven degrees of a slice, peg goes from -2 to 4 and the tilt from -3 to -21.
    // Then the pointer springs back.
    pointer->setRotation(std::abs(peg) > 4 ? 0.0f : static_cast<float>((peg + 3) * -3));
    if (before != 0 && pointer->rotation() == 0)
        GameSoundManager::getInstance().playEffect("sounds/wheel_click.mp3");
}
