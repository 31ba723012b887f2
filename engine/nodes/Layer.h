#pragma once

#include "engine/input/TouchListener.h"
#include "engine/nodes/Node.h"

namespace engine {

class KeyEvent;
class Touch;
class TouchEvent;

enum class ETouchMode : uint8_t { OFF, SINGLE, MULTI };

// Node of the size of the visible screen that can receive touches and keys. Its anchor, the centre, is only the pivot
// of rotation and scaling: position() is the lower left corner, unless setIgnoresAnchor(false) is called.
class Layer : public Node {
public:
    static RefPtr<Layer> create();
    bool init() override;

    bool ignoresAnchor() const { return ignoresAnchorPoint; }
    void setIgnoresAnchor(bool ignores);

    ETouchMode touchMode() const { return mode; }
    void setTouchMode(ETouchMode touchMode);
    // If true, a touch that this layer claims doesn't reach the nodes below it. On by default.
    bool swallow() const { return swallows; }
    void setSwallow(bool swallow);
    bool keysEnabled() const { return hearsKeys; }
    void setKeysEnabled(bool enabled);

    // For the touch mode SINGLE, which reports each finger separately. onTouchBegan returns true to claim a touch, as
    // the base version does. The other functions are called only for claimed touches.
    virtual bool onTouchBegan(Touch* touch, TouchEvent* event);
    virtual void onTouchMoved(Touch* touch, TouchEvent* event);
    virtual void onTouchEnded(Touch* touch, TouchEvent* event);
    virtual void onTouchCancelled(Touch* touch, TouchEvent* event);
    // For the touch mode MULTI, which reports all fingers together.
    virtual void onTouchesBegan(const std::vector<Touch*>& touches, TouchEvent* event);
    virtual void onTouchesMoved(const std::vector<Touch*>& touches, TouchEvent* event);
    virtual void onTouchesEnded(const std::vector<Touch*>& touches, TouchEvent* event);
    virtual void onTouchesCancelled(const std::vector<Touch*>& touches, TouchEvent* event);
    // Called if keys are enabled, from the topmost layer down, until one calls event->stop(). KeyEvent.h has the codes
    // of the keys.
    virtual void onKeyReleased(int key, KeyEvent* event);

    Layer();

private:
    RefPtr<TouchListener> listener;
    ETouchMode mode = ETouchMode::OFF;
    bool swallows = true;
    bool hearsKeys = false;
};

} // namespace engine
