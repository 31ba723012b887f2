#pragma once

#include "engine/core/RefPtr.h"
#include "engine/nodes/Node.h"
#include "engine/scenefile/SceneValue.h"

#include <functional>
#include <span>

namespace engine {

// Puts a value that was read from a scene file onto a node of the right class.
using Setting = std::function<void(Node&)>;

// A member that a node of a scene file may have.
struct NodeProperty {
    const char* name;
    // Throws std::invalid_argument for a wrong value.
    Setting (*read)(const SceneValue& value);
};

// A kind of node that scene files may ask for, with the properties that its base does not have.
struct NodeType {
    const char* name;
    const NodeType* base;
    RefPtr<Node> (*create)();
    bool (*isKindOf)(const Node* node);
    std::span<const NodeProperty> properties;

    // Its own or one of its bases'; null for an unknown name.
    const NodeProperty* property(std::string_view member) const;
    static const NodeType* find(std::string_view name);
};

} // namespace engine
