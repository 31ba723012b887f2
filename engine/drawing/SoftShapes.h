#pragma once

#include "engine/core/Color.h"
#include "engine/core/Rect.h"

namespace engine {

// Draws a bar with round ends and smooth edges, or a dot if it's as wide as high. For use in Node::draw: the rect is in
// the node's coordinates, and the colour is multiplied by the node's.
void drawPill(const Rect& rect, Color color);

} // namespace engine
