#pragma once

#include "engine/core/RefPtr.h"

#include <string>

namespace engine {

class Node;

// Something that a node carries along under a name and that lives as long as the node.
class Component : public Ref {
public:
    virtual bool init() { return true; }

    const std::string& name() const { return componentName; }
    void setName(std::string name) { componentName = std::move(name); }
    // The node that carries it, or null.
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
