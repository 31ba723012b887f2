#include "app_core/ui_core/ZvBaseControllerNode.h"

#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"

bool ZvBaseControllerNode::init() {
    if (!engine::Node::init())
        return false;
    setName(getControllerName());
    return true;
}

void ZvBaseControllerNode::setParent(engine::Node* parent) {
    setName(getControllerName());
    if (parent)
        assertSingleController(parent, getControllerName());
    engine::Node::setParent(parent);
    initUIElements();
}

int ZvBaseControllerNode::getNumberOfControllers(engine::Node* node, const std::string&) const {
    return static_cast<int>(ZvUI::findAllNodesWithName(node, getControllerName()).size());
}

void ZvBaseControllerNode::assertSingleController(engine::Node* node, const std::string& name) const {
    if (getNumberOfControllers(node, name) != 1)
        engine::log("Warning:: Controller Already exist!!");
}
