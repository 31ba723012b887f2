#pragma once

#include "engine/core/Color.h"
#include "engine/core/Rect.h"

namespace engine {

// A bar with round ends and smooth edges, or a dot when it is as wide as high. In the space of the node that is being
// drawn; the colour is multiplied with that node's.
void drawPill(const Rect& rect, Color color);

} // namespace engine
