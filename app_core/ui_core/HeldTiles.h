#pragma once

#include <functional>

namespace engine {
class Node;
class ScrollView;
} // namespace engine

// Returns whether the player is pressing the node or something in it.
bool isHeld(const engine::Node* node);

// Call this before rebuilding a list. If it returns true, don't rebuild the list now: the player is touching a tile,
// and their tap would be lost. `rebuild` is then called a moment later, unless `owner` is removed before that. It must
// call this function again, because the player may still be touching the tile.
bool mustWaitForFinger(engine::Node* owner, const engine::ScrollView* list, std::function<void()> rebuild);
