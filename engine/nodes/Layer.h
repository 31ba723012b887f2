#pragma once

#include "engine/input/TouchListener.h"
#include "engine/nodes/Node.h"

namespace engine {

class KeyEvent;
class Touch;
class TouchEvent;

enum class ETouchMode : uint8_t { OFF, SINGLE, MULTI };

// A node as large as the visible screen that hears touches and keys. Its anchor (the middle) turns and scales it, but
// does not shift it until setIgnoresAnchor(false).
class Layer : public Node {
public:
    static RefPtr<Layer> create();
    bool init() override;

    bool ignoresAnchor() const { return ignoresAnchorPoint; }
    void setIgnoresAnchor(bool ignores);

    ETouchMode touchMode() const { return mode; }
    void setTouchMode(ETouchMode touchMode);
    // Whether a claimed touch is hidden from all below. On by default.
    bool swallow() const { return swallows; }
    void setSwallow(bool swallow);
    bool keysEnabled() const { return hearsKeys; }
    void setKeysEnabled(bool enabled);

    // SINGLE: tells whether it claims this touch (the base does); only then come moved, and ended or cancelled.
    virtual bool onTouchBegan(Touch* touch, TouchEvent* event);
    virtual void onTouchMoved(Touch* touch, TouchEvent* event);
    virtual void onTouchEnded(Touch* touch, TouchEvent* event);
    virtual void onTouchCancelled(Touch* touch, TouchEvent* event);
    // MULTI: all fingers.
    virtual void onTouchesBegan(const std::vector<Touch*>& touches, TouchEvent* event);
    virtual void onTouchesMoved(const std::vector<Touch*>& touches, TouchEvent* event);
    virtual void onTouchesEnded(const std::vector<Touch*>& touches, TouchEvent* event);
    virtual void onTouchesCancelled(const std::vector<Touch*>& touches, TouchEvent* event);
    // Topmost layer first, until event->stop(). Back is 6.
    virtual void onKeyReleased(int key, KeyEvent* event);

    Layer();

private:
    RefPtr<TouchListener> listener;
    ETouchMode mode = ETouchMode::OFF;
    bool swallows = true;
    bool hearsKeys = false;
};

} // namespace engine
