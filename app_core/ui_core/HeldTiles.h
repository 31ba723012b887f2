#pragma once

#include <functional>

namespace engine {
class Node;
class ScrollView;
} // namespace engine

// Call this before rebuilding a list: removing a tile that the player is touching would lose the tap. If a tile is
// being touched, returns true and calls `rebuild` a moment later, which must check again. The owner node runs that
// delay.
bool mustWaitForFinger(engine::Node* owner, const engine::ScrollView* list, std::function<void()> rebuild);
