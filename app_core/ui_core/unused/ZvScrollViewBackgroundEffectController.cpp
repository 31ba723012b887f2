/*
 * Turns the distance that a scroll view's inner container has moved into a share, and sets the
 * children of effectParent to the values at that share between their two marker nodes. create()
 * records the start and end positions only once, so content that is resized later doesn't change
 * them. The controller holds plain pointers to both nodes and clears them when it loses its own
 * parent, after which update() does nothing.
 */
#include "app_core/ui_core/unused/ZvScrollViewBackgroundEffectController.h"

#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ScrollView.h"

const std::string ZvScrollViewBackgroundEffectController::CONTROLLER_NODE_NAME =
    "ZvScrollViewBackgroundEffectController";

engine::RefPtr<ZvScrollViewBackgroundEffectController>
ZvScrollViewBackgroundEffectController::create(engine::ScrollView* scrollView, engine::Node* effectParent,
                                               int64_t effectDistance) {
    const auto controller = engine::makeAndInit<ZvScrollViewBackgroundEffectController>();
    controller->scrollView = scrollView;
    controller->effectParent = effectParent;
    // Only the size of the distance counts: -200 and 200 give the same effect.
    controller->effectDistance = std::abs(effectDistance);
    if (scrollView) {
        const engine::Size content = scrollView->innerSize();
        controller->startPosition = scrollView->innerPosition();
        controller->endPosition = controller->startPosition - engine::Vec2{content.width, content.height};
    }
    controller->startUpdates();
    return controller;
}

void ZvScrollViewBackgroundEffectController::setParent(engine::Node* parent) {
    ZvBaseControllerNode::setParent(parent);
    if (parent)
        return;
    scrollView = nullptr;
    effectParent = nullptr;
}

void ZvScrollViewBackgroundEffectController::update(float) {
    if (!scrollView || !effectParent)
        return;
    const bool vertical = scrollView->direction() == engine::EDirection::VERTICAL;
    const bool horizontal = scrollView->direction() == engine::EDirection::HORIZONTAL;
    const engine::Vec2 moved = scrollView->innerPosition() - startPosition;
    const engine::Vec2 whole = endPosition - startPosition;
    const float way = vertical ? moved.y : horizontal ? moved.x : 0;
    const float length = vertical ? whole.y : horizontal ? whole.x : 0;

    // With a content height of 1200 and a container moved by +300, this is 300 / -1200 = -0.25,
    // and the sign change below makes it 0.25. A view that scrolls in neither single direction
    // keeps a share of 0.
    float share = length == 0 ? 0 : way / length;
    if (effectDistance != 0)
        share = std::clamp(way / static_cast<float>(effectDistance), -1.0f, 1.0f);
    if (vertical)
        share = -share;

    // The values are computed afresh from the markers rather than added to the node's current
    // ones, so repeated updates can't drift. Children that lack a marker are left alone.
    for (const auto& node : effectParent->children()) {
        const engine::Node* start = ZvUI::findOptional(node, "start_node");
        const engine::Node* end = ZvUI::findOptional(node, "end_node");
        if (!start || !end)
            continue;
        // Change only the properties that differ between the two nodes.
        const auto between = [share](auto from, auto to) { return from + (to - from) * share; };
        if (start->position() != end->position())
            node->setPosition(between(start->position(), end->position()));
        // The share can lie outside 0 to 1. From 200 to 50 with a share of -0.5 gives 275, which
        // doesn't fit into uint8_t and becomes 255.
        if (start->opacity() != end->opacity())
            node->setOpacity(static_cast<uint8_t>(
                std::clamp(between(float(start->opacity()), float(end->opacity())), 0.0f, 255.0f)));
        if (start->scaleX() != end->scaleX())
            node->setScaleX(between(start->scaleX(), end->scaleX()));
        if (start->scaleY() != end->scaleY())
            node->setScaleY(between(start->scaleY(), end->scaleY()));
        if (start->skewX() != end->skewX())
            node->setSkewX(between(start->skewX(), end->skewX()));
        if (start->skewY() != end->skewY())
            node->setSkewY(between(start->skewY(), end->skewY()));
        if (start->anchor() != end->anchor())
            node->setAnchor(between(start->anchor(), end->anchor()));
    }
}
