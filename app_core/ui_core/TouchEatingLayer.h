/*
 * A coloured layer that consumes touches and can report when one ends.
 */
#pragma once

#include "engine/drawing/ColorLayer.h"

// The dimmed background of a popup, which blocks all touches behind it.
class TouchEatingLayer : public engine::ColorLayer {
public:
    static engine::RefPtr<TouchEatingLayer> create(engine::Color color, float width, float height);

    virtual void setTouchEndCallback(std::function<void()> callback);

    bool onTouchBegan(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchMoved(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchEnded(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::TouchEvent* event) override;

private:
    // Empty until setTouchEndCallback() is called. Whatever the callback captures lives as long as
    // the layer, unless another callback replaces it.
    std::function<void()> touchEnded;
};
