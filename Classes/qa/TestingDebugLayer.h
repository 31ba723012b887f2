#pragma once

#include "app_core/ui_core/ZvLayer.h"

// A button that sends ten automatic players to the online poker tables. No screen contains it; developers add it where
// they need it.
class TestingDebugLayer : public ZvLayer {
public:
    static engine::RefPtr<TestingDebugLayer> create() { return engine::makeAndInit<TestingDebugLayer>(); }

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

private:
    void addButton();

    engine::Widget* addTestBotsButton = nullptr;
};
