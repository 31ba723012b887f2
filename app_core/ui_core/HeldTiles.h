#pragma once

#include <functional>

namespace engine {
class Node;
class ScrollView;
} // namespace engine

// Call this before rebuilding a list, because the tap would be lost if a tile that the player is touching were removed.
// If a tile is being touched, returns true and calls `rebuild` a moment later, unless `owner` is removed before that.
// `rebuild` must then call this function again.
bool mustWaitForFinger(engine::Node* owner, const engine::ScrollView* list, std::function<void()> rebuild);
