/*
 * Applies each requested position, then corrects it if the layer's edges pass the limits derived
 * from panBounds. Updates for slow frames are dropped before they reach PanZoomLayerV2.
 */
#include "app_core/ui_core/unused/PanZoomLayer.h"

void PanZoomLayer::setPosition(engine::Vec2 wanted) {
    engine::Node::setPosition(wanted);
    // An all-zero rectangle means that panning has no limits.
    if (panBounds == engine::Rect{})
        return;
    // The layer's edges and their limits, in its unscaled units. They aren't updated when an edge is corrected below.
    const float s = scale();
    const engine::Vec2 low = wanted / s;
    const engine::Vec2 ownSize{size().width / s, size().height / s};
    const engine::Vec2 high = low + ownSize;
    const engine::Vec2 least = panBounds.origin() + ownSize;
    const engine::Vec2 most = engine::Vec2{panBounds.right(), panBounds.top()} + ownSize;
    // If both edges on an axis are out of range, the later assignment wins: the right edge
    // horizontally and the bottom edge vertically.
    engine::Vec2 corrected = wanted;
    if (low.x < least.x)
        corrected.x = least.x * s;
    if (high.x > most.x)
        corrected.x = most.x * s - size().width;
    if (high.y > most.y)
        corrected.y = most.y * s - size().height;
    if (low.y < least.y)
        corrected.y = least.y * s;
    engine::Node::setPosition(corrected);
}

void PanZoomLayer::update(float dt) {
    constexpr float longestFrame = 1.0f / 55;
    // The limit is about 18 ms, so a frame at 60 per second passes and one at 30 is skipped.
    if (dt <= longestFrame)
        PanZoomLayerV2::update(dt);
}
