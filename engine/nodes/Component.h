#pragma once

#include "engine/core/RefPtr.h"

#include <string>

namespace engine {

class Node;

// Named object that is attached to a node and lives as long as the node.
class Component : public Ref {
public:
    virtual bool init() { return true; }

    const std::string& name() const { return componentName; }
    void setName(std::string name) { componentName = std::move(name); }
    // The node that it is attached to, or null.
    Node* owner() const { return node; }

    virtual void onAdd() {}
    virtual void onRemove() {}
    virtual void onEnter() {}
    virtual void onExit() {}

protected:
    Component() = default;

private:
    friend class Node;
    std::string componentName;
    Node* node = nullptr;
};

} // namespace engine
