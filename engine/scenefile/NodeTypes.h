#pragma once

#include "engine/core/RefPtr.h"
#include "engine/nodes/Node.h"
#include "engine/scenefile/SceneValue.h"

#include <functional>
#include <span>

namespace engine {

// Sets a value from a scene file on a node, which must be of the right class.
using Setting = std::function<void(Node&)>;

// Property that a node can have in a scene file.
struct NodeProperty {
    const char* name;
    // Converts a value from a scene file to a Setting. Throws std::invalid_argument for a wrong value.
    Setting (*read)(const SceneValue& value);
};

// Type of node in scene files, with the properties that its base type doesn't have.
struct NodeType {
    const char* name;
    const NodeType* base;
    RefPtr<Node> (*create)();
    bool (*isKindOf)(const Node* node);
    std::span<const NodeProperty> properties;

    // Returns a property of this type or its bases, or null if the name is unknown.
    const NodeProperty* property(std::string_view member) const;
    static const NodeType* find(std::string_view name);
};

} // namespace engine
