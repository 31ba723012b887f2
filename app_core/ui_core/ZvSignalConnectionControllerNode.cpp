/*
 * Ties signal connections to the lifetime of a node by storing them in it.
 */
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"

const std::string ZvSignalConnectionControllerNode::CONTROLLER_NODE_NAME = "ZvSignalConnectionControllerNode";

engine::RefPtr<ZvSignalConnectionControllerNode> ZvSignalConnectionControllerNode::create() {
    return engine::makeAndInit<ZvSignalConnectionControllerNode>();
}

ZvSignalConnectionControllerNode::~ZvSignalConnectionControllerNode() {
    // Drops the newest connection first. The listeners still exist here, since members are
    // destroyed after this body.
    while (!connections.empty())
        connections.pop_back();
}

void ZvSignalConnectionControllerNode::addSignalConnection(ScopedConnection connection) {
    connections.push_back(std::move(connection));
}
