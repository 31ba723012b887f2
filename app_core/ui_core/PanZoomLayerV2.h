#pragma once

#include "engine/drawing/ColorLayer.h"
#include "engine/input/Touch.h"

// A large picture that the player can drag with one finger, with momentum, and zoom with two. It always covers the area
// set with SetPanBoundsRect().
class PanZoomLayerV2 : public engine::ColorLayer {
public:
    static engine::RefPtr<PanZoomLayerV2> create() { return engine::makeAndInit<PanZoomLayerV2>(); }

    // Keeps the layer within its bounds. Hides the engine's setPosition(), which isn't virtual and doesn't check them.
    virtual void setPosition(engine::Vec2 position);
    void setScale(float scale) override;
    // The area that the layer must always cover. Also sets the minimum scale. An empty rectangle removes the limits.
    void SetPanBoundsRect(const engine::Rect& bounds);
    void SetMinScale(float scale) { minScale = scale; }
    void SetMaxScale(float scale) { maxScale = scale; }
    float GetMinScale() const { return minScale; }
    float GetMaxScale() const { return maxScale; }
    // Ignores touches until UnHolding() is called.
    void Holding() { holding = true; }
    void UnHolding() { holding = false; }
    void SetProductFactor(float factor) { productFactor = factor; }
    // Zooms to the scale and centres the point within one second. A touch stops the movement.
    void autoZoomAt(engine::Vec2 point, float scale);
    void deltaautoZoom(float dt);
    engine::Vec2 getCorrectedPosition(engine::Vec2 position) const;
    // Returns whether the finger that touched the layer at this position has stopped its momentum, or has moved it,
    // even with other fingers. Then it isn't tapping on something on the layer. Call this before the touch has ended.
    bool fingerMoved(engine::Vec2 start) const;

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void onTouchesBegan(const std::vector<engine::Touch*>& touches, engine::TouchEvent* event) override;
    void onTouchesMoved(const std::vector<engine::Touch*>& touches, engine::TouchEvent* event) override;
    void onTouchesEnded(const std::vector<engine::Touch*>& touches, engine::TouchEvent* event) override;
    void onTouchesCancelled(const std::vector<engine::Touch*>& touches, engine::TouchEvent* event) override;

protected:
    engine::Rect panBounds;

private:
    void pan(engine::Touch* touch);
    void pinch(engine::Touch* first, engine::Touch* second);

    struct Finger {
        engine::RefPtr<engine::Touch> touch;
        // The place from which its movement counts. That's where it was when the latest finger touched the layer, since
        // a thumb that rests on the layer always moves a little.
        engine::Vec2 from;
        bool moved = false;
    };
    std::vector<Finger> held;
    engine::Vec2 direction;
    engine::Vec2 lastMovement;
    double speed = 0;
    float maxScale = 8;
    float minScale = 0.1f;
    float productFactor = 55;
    bool holding = false;
    // How fast the layer last moved after the player had swiped, in units per second.
    float glideSpeed = 0;

    float zoomLeft = 0;
    float zoomRate = 0;
    engine::Vec2 panRate;
};
