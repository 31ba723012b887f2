#pragma once

#include "engine/nodes/Node.h"

namespace engine {

// What every node has: name, place, looks; neither children nor components.
void copyNode(const Node& from, Node& to);
// Copies of all children below, and the data that a scene file gave.
void copyChildren(const Node& from, Node& to);

} // namespace engine
