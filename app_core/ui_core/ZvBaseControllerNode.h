#pragma once

#include "engine/nodes/Node.h"

// Behaviour that several screens share: an invisible child of the scene-file node that it drives. It finds its widgets
// by their names when it is attached, and forgets them when it is taken off.
class ZvBaseControllerNode : public engine::Node {
public:
    bool init() override;
    void setParent(engine::Node* parent) override;

    // After every change of parent. While a tree is taken down there is none; then only forget the widgets.
    virtual void initUIElements() {}
    virtual void refreshUI() {}
    // The name under which the controller lives.
    virtual std::string getControllerName() const = 0;

    int getNumberOfControllers(engine::Node* node, const std::string& name) const;
    void assertSingleController(engine::Node* node, const std::string& name) const;

    // The T that hangs on the node already, or a new one. setUp fills its callbacks, before a new one is attached.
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
