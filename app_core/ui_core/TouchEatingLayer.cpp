/*
 * A coloured layer claims each touch that it is offered and does nothing with it until it ends,
 * when an optional callback runs.
 */
#include "app_core/ui_core/TouchEatingLayer.h"

engine::RefPtr<TouchEatingLayer> TouchEatingLayer::create(engine::Color color, float width, float height) {
    const auto layer = engine::makeAndInit<TouchEatingLayer>();
    if (!layer)
        return nullptr;
    layer->setColor(color);
    // The alpha of the colour decides how strongly the layer dims.
    layer->setOpacity(color.a);
    layer->setSize({width, height});
    layer->setTouchMode(engine::ETouchMode::SINGLE);
    layer->setSwallow(true);
    return layer;
}

void TouchEatingLayer::setTouchEndCallback(std::function<void()> callback) {
    touchEnded = std::move(callback);
}

bool TouchEatingLayer::onTouchBegan(engine::Touch*, engine::TouchEvent*) {
    return true;
}

void TouchEatingLayer::onTouchMoved(engine::Touch*, engine::TouchEvent*) {}

void TouchEatingLayer::onTouchEnded(engine::Touch*, engine::TouchEvent*) {
    // Calling an empty std::function throws, and the callback is optional.
    if (touchEnded)
        touchEnded();
}

void TouchEatingLayer::onTouchCancelled(engine::Touch*, engine::TouchEvent*) {}
