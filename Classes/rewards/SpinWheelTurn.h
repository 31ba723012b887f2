#pragma once

#include <functional>

namespace engine {
class Node;
}

// How the older prize wheels turn: six seconds, three whole turns and on to a slice that is as likely as any other.
namespace SpinWheelTurn {

// Tells on which slice it will stop.
int start(engine::Node* wheel, const std::function<void()>& onEnd);
// The drawn slice, by the wheel's rotation.
int sliceAt(float rotation);
// Pushed back by each peg that passes, it snaps to rest with a click.
void movePointer(engine::Node* pointer, float wheelRotation);

} // namespace SpinWheelTurn
