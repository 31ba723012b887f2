#pragma once

#include "engine/nodes/Node.h"

// Base class for behaviour that several screens share. A controller is an invisible child of the node that it controls.
// It looks up its widgets by name when it is attached, and forgets them when it is detached.
class ZvBaseControllerNode : public engine::Node {
public:
    bool init() override;
    void setParent(engine::Node* parent) override;

    // Override it to look up the controller's widgets. Called whenever the parent changes. If there is no parent any
    // more, only reset the pointers to the widgets.
    virtual void initUIElements() {}
    virtual void refreshUI() {}
    // The node name of the controller.
    virtual std::string getControllerName() const = 0;

    int getNumberOfControllers(engine::Node* node, const std::string& name) const;
    void assertSingleController(engine::Node* node, const std::string& name) const;

    // Returns the controller of type T that the node already has, or adds a new one. In both cases, setUp is called to
    // set the controller's callbacks. A new controller is attached to the node after that.
    template <typename T>
    static T* findOrAdd(engine::Node* node, const std::function<void(T*)>& setUp = nullptr) {
        if (!node)
            return nullptr;
        engine::RefPtr<T> fresh;
        T* controller = nullptr;
        for (const auto& child : node->children())
            if ((controller = dynamic_cast<T*>(child.get())))
                break;
        if (!controller) {
            fresh = T::create();
            controller = fresh;
        }
        if (controller && setUp)
            setUp(controller);
        if (fresh)
            node->addChild(fresh);
        return controller;
    }
};
