/*
 * Does nothing beyond reporting its name: both UI hooks are empty, and create() makes an instance
 * that can be added to a node.
 */
#pragma once

#include "app_core/ui_core/ZvBaseControllerNode.h"

// A template for new controllers.
class ZvSampleNodeController : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    static engine::RefPtr<ZvSampleNodeController> create() { return engine::makeAndInit<ZvSampleNodeController>(); }

    void initUIElements() override {}
    void refreshUI() override {}
    std::string getControllerName() const override { return CONTROLLER_NODE_NAME; }
};
