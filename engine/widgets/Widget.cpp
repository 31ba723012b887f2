/*
 * Turns the touches of a listener into the held state, hooks for subclasses and callbacks for the
 * game. A touch starts in fingerDown(), which records the finger's id. Later events count only if
 * they carry this id, until fingerUp(), cancelTouch() or onExit() releases it. The subclass hooks
 * run before the callbacks in each phase. setFinger() keeps the list of held widgets in step, so
 * that heldBy() can find them by finger.
 */
#include "engine/widgets/Widget.h"

#include "engine/input/Touch.h"
#include "engine/widgets/CopyNode.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

namespace {

// Widgets that are being touched, mostly none or one.
std::vector<Widget*>& heldWidgets() {
    // Never destroyed, so that widgets destroyed while the program exits can still remove
    // themselves from it.
    static auto& all = *new std::vector<Widget*>;
    return all;
}

bool isShown(const Node* node) {
    // Climbs to the root: one hidden ancestor is enough to hide the node.
    while (node && node->visible())
        node = node->parent();
    return !node;
}

} // namespace

Widget::Widget() {
    setAnchor({0.5f, 0.5f});
    setCascadeOpacity(true);
    setCascadeColor(true);
}

Widget::~Widget() {
    // The list holds plain pointers, so the widget must leave it before it's gone.
    setFinger(-1);
}

RefPtr<Widget> Widget::create() {
    return makeAndInit<Widget>();
}

bool Widget::init() {
    return Node::init();
}

void Widget::setEnabled(bool enabled) {
    isOn = enabled;
}

void Widget::setBright(bool bright) {
    isBright = bright;
}

void Widget::setTouchEnabled(bool enabled) {
    hearsTouches = enabled;
    // The listener stays when touches are switched off again. fingerDown() checks the flag and
    // refuses new ones.
    if (enabled)
        listen();
}

void Widget::setPassTouches(bool pass) {
    passes = pass;
    if (listener)
        listener->swallow = !passes;
}

void Widget::onTouch(TouchFn fn) {
    touch = std::move(fn);
    // An empty function removes the callback but leaves touches on.
    if (touch)
        setTouchEnabled(true);
}

void Widget::onClick(ClickFn fn) {
    click = std::move(fn);
    if (click)
        setTouchEnabled(true);
}

void Widget::onEvent(EventFn fn) {
    event = std::move(fn);
}

std::vector<RefPtr<Widget>> Widget::heldBy(int finger) {
    std::vector<RefPtr<Widget>> result;
    for (Widget* widget : heldWidgets())
        if (widget->holdingFinger == finger)
            result.emplace_back(widget);
    return result;
}

void Widget::setFinger(int finger) {
    // Remove first, so that the widget is in the list at most once, and exactly while
    // holdingFinger is 0 or more.
    std::erase(heldWidgets(), this);
    if (finger >= 0)
        heldWidgets().push_back(this);
    holdingFinger = finger;
}

void Widget::listen() {
    if (listener)
        return;
    listener = TouchListener::create();
    listener->swallow = !passes;
    listener->onBegan = [this](Touch* finger, TouchEvent*) { return fingerDown(finger); };
    listener->onMoved = [this](Touch* finger, TouchEvent*) { fingerMoved(finger); };
    listener->onEnded = [this](Touch* finger, TouchEvent*) { fingerUp(finger); };
    listener->onCancelled = [this](Touch* finger, TouchEvent*) {
        if (finger->id() == holdingFinger)
            cancelTouch();
    };
    addTouchListener(listener);
}

bool Widget::hits(Vec2 worldPoint) const {
    return Rect{0, 0, size().width, size().height}.contains(toLocal(worldPoint));
}

bool Widget::fingerDown(Touch* finger) {
    if (!isOn || !hearsTouches)
        return false;
    if (!hits(finger->location())) {
        onMissed();
        return false;
    }
    // Ignore a second finger, but claim it, so that it doesn't reach the nodes below.
    if (holdingFinger >= 0)
        return true;
    setFinger(finger->id());
    touchStart = touchMove = touchEnd = finger->location();
    setHeld(true);
    onFinger(ETouchPhase::BEGAN, touchStart);
    tell(ETouchPhase::BEGAN);
    return true;
}

void Widget::fingerMoved(Touch* finger) {
    if (finger->id() != holdingFinger)
        return;
    touchMove = finger->location();
    // Sliding off the widget ends the held look, and sliding back restores it, while the touch
    // itself goes on.
    setHeld(hits(touchMove));
    onFinger(ETouchPhase::MOVED, touchMove);
    tell(ETouchPhase::MOVED);
}

void Widget::fingerUp(Touch* finger) {
    if (finger->id() != holdingFinger)
        return;
    const RefPtr<Widget> self(this);
    // Release the finger before any hook or callback runs, so that a cancelTouch() from one of
    // them does nothing.
    setFinger(-1);
    touchEnd = finger->location();
    // Decide this before the hooks run, since they could move, hide or disable the widget.
    const bool inside = isOn && hearsTouches && isShown(this) && hits(touchEnd);
    setHeld(false);
    onFinger(ETouchPhase::ENDED, touchEnd);
    if (!inside) {
        tell(ETouchPhase::CANCELLED);
        return;
    }
    releaseUpEvent();
    onTapped();
    tell(ETouchPhase::ENDED);
    // Call a copy, since the callback may replace or clear click while it runs.
    if (const ClickFn fn = click)
        fn(this);
}

void Widget::cancelTouch() {
    if (holdingFinger < 0)
        return;
    const RefPtr<Widget> self(this);
    setFinger(-1);
    // There is no position for a cancelled touch, so the last known one serves as its end.
    touchEnd = touchMove;
    setHeld(false);
    onFinger(ETouchPhase::CANCELLED, touchEnd);
    tell(ETouchPhase::CANCELLED);
}

void Widget::onExit() {
    // Don't notify the callbacks, since the code that removed the widget doesn't need it.
    setFinger(-1);
    setHeld(false);
    Node::onExit();
}

void Widget::setHeld(bool held) {
    if (isHeld == held)
        return;
    isHeld = held;
    onHeldChanged(held);
}

void Widget::tell(ETouchPhase phase) {
    // The callback may remove the widget from the scene. This reference keeps it alive until the
    // call returns.
    const RefPtr<Widget> self(this);
    if (const TouchFn fn = touch)
        fn(this, phase);
}

void Widget::sendEvent(int number) {
    const RefPtr<Widget> self(this);
    if (const EventFn fn = event)
        fn(this, number);
}

void Widget::releaseUpEvent() {}

RefPtr<Widget> Widget::createEmpty() const {
    return emptyWidget<Widget>("Widget");
}

RefPtr<Widget> Widget::clone() const {
    // Both this call and copyProperties() are virtual, so a subclass supplies its own class and
    // adds its own values.
    const RefPtr<Widget> copy = createEmpty();
    copy->copyProperties(*this);
    copyChildren(*this, *copy);
    return copy;
}

void Widget::copyProperties(const Widget& from) {
    copyNode(from, *this);
    setEnabled(from.enabled());
    setBright(from.bright());
    // Gives the copy a listener of its own if touches are on. A touch in progress isn't copied.
    setTouchEnabled(from.touchEnabled());
    setPassTouches(from.passTouches());
}

} // namespace engine
