#pragma once

#include "engine/nodes/Node.h"

namespace engine {

// Copies the properties that every node has, such as name, position and colour, but neither children nor components.
void copyNode(const Node& from, Node& to);
// Adds copies of all descendants, and of the data that the node has from a scene file.
void copyChildren(const Node& from, Node& to);

} // namespace engine
