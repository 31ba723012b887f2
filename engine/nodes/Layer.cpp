/*
 * Routes touches to virtual functions through at most one TouchListener, which exists only while
 * the touch mode isn't OFF. The swallow setting is also kept in the layer, so it carries over to
 * each new listener. The base handlers ignore what they get, except that a single touch is
 * claimed.
 */
#include "engine/nodes/Layer.h"

#include "engine/app/App.h"
#include "engine/input/TouchListener.h"

namespace engine {

Layer::Layer() {
    ignoresAnchorPoint = true;
    setAnchor({0.5f, 0.5f});
}

RefPtr<Layer> Layer::create() {
    return makeAndInit<Layer>();
}

bool Layer::init() {
    setSize(visibleSize());
    return Node::init();
}

// The same position means another place afterwards: with false, an unscaled layer of 800 x 600 at
// {0, 0} has its lower left corner at {-400, -300}.
void Layer::setIgnoresAnchor(bool ignores) {
    ignoresAnchorPoint = ignores;
    transformChanged();
}

void Layer::setTouchMode(ETouchMode touchMode) {
    if (mode == touchMode)
        return;
    mode = touchMode;
    removeTouchListener(listener);
    listener = nullptr;
    if (mode == ETouchMode::OFF)
        return;

    listener = TouchListener::create();
    listener->swallow = swallows;
    listener->allFingers = mode == ETouchMode::MULTI;
    // The callbacks hold a plain pointer, since a RefPtr in the layer's own listener would keep
    // the layer alive forever. All eight are set in both modes, and allFingers decides which four
    // are called.
    listener->onBegan = [this](Touch* touch, TouchEvent* event) { return onTouchBegan(touch, event); };
    listener->onMoved = [this](Touch* touch, TouchEvent* event) { onTouchMoved(touch, event); };
    listener->onEnded = [this](Touch* touch, TouchEvent* event) { onTouchEnded(touch, event); };
    listener->onCancelled = [this](Touch* touch, TouchEvent* event) { onTouchCancelled(touch, event); };
    using Touches = std::vector<Touch*>;
    listener->onAllBegan = [this](const Touches& touches, TouchEvent* event) { onTouchesBegan(touches, event); };
    listener->onAllMoved = [this](const Touches& touches, TouchEvent* event) { onTouchesMoved(touches, event); };
    listener->onAllEnded = [this](const Touches& touches, TouchEvent* event) { onTouchesEnded(touches, event); };
    listener->onAllCancelled = [this](const Touches& touches, TouchEvent* event) {
        onTouchesCancelled(touches, event);
    };
    addTouchListener(listener);
}

void Layer::setSwallow(bool swallow) {
    swallows = swallow;
    if (listener)
        listener->swallow = swallow;
}

void Layer::setKeysEnabled(bool enabled) {
    hearsKeys = enabled;
}

// Claims touches anywhere on the screen, so a layer that swallows them blocks the listeners below
// unless an override returns false.
bool Layer::onTouchBegan(Touch*, TouchEvent*) {
    return true;
}

void Layer::onTouchMoved(Touch*, TouchEvent*) {}
void Layer::onTouchEnded(Touch*, TouchEvent*) {}
void Layer::onTouchCancelled(Touch*, TouchEvent*) {}
void Layer::onTouchesBegan(const std::vector<Touch*>&, TouchEvent*) {}
void Layer::onTouchesMoved(const std::vector<Touch*>&, TouchEvent*) {}
void Layer::onTouchesEnded(const std::vector<Touch*>&, TouchEvent*) {}
void Layer::onTouchesCancelled(const std::vector<Touch*>&, TouchEvent*) {}
void Layer::onKeyReleased(int, KeyEvent*) {}

} // namespace engine
