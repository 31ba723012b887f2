#pragma once

#include "app_core/ui_core/ZvBaseControllerNode.h"

namespace engine {
class ScrollView;
}

// Moves decorations between their "start_node" and their "end_node" while a scroll view is scrolled.
class ZvScrollViewBackgroundEffectController : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    // The distance after which the end is reached; 0 = the whole content.
    static engine::RefPtr<ZvScrollViewBackgroundEffectController>
    create(engine::ScrollView* scrollView, engine::Node* effectParent, int64_t effectDistance);

    void update(float dt) override;
    void setParent(engine::Node* parent) override;
    std::string getControllerName() const override { return CONTROLLER_NODE_NAME; }

private:
    engine::ScrollView* scrollView = nullptr;
    engine::Node* effectParent = nullptr;
    engine::Vec2 startPosition;
    engine::Vec2 endPosition;
    int64_t effectDistance = 0;
};
