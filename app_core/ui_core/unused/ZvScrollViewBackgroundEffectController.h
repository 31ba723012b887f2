#pragma once

#include "app_core/ui_core/ZvBaseControllerNode.h"

namespace engine {
class ScrollView;
}

// Moves each decoration from its "start_node" to its "end_node" as the player scrolls. The game never uses it.
class ZvScrollViewBackgroundEffectController : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    // The decorations reach their end after effectDistance, or at the end of the content if it is 0.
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
