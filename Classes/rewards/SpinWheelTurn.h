#pragma once

#include <functional>

namespace engine {
class Node;
}

// The rotation of the older prize wheels. It takes six seconds: three full turns, and then on to a random slice. All
// slices are equally likely.
namespace SpinWheelTurn {

// Starts the rotation and returns the slice on which it will stop.
int start(engine::Node* wheel, const std::function<void()>& onEnd);
// Returns the slice at which the wheel has stopped.
int sliceAt(float rotation);
// Moves the pointer as if each passing peg pushed it back, with a click when it returns.
void movePointer(engine::Node* pointer, float wheelRotation);

} // namespace SpinWheelTurn
