#pragma once

#include "engine/input/TouchListener.h"
#include "engine/nodes/Node.h"

namespace engine {

class Touch;

enum class ETouchPhase : uint8_t { BEGAN, MOVED, ENDED, CANCELLED };

// Base class of everything that a player can tap. There is one callback of each kind: a new one replaces the old.
// Callbacks report only what the player does, not values that are set by code.
class Widget : public Node {
public:
    using TouchFn = std::function<void(Widget* sender, ETouchPhase phase)>;
    using ClickFn = std::function<void(Widget* sender)>;
    // The event is an EEvent of the widget's class.
    using EventFn = std::function<void(Widget* sender, int event)>;

    static RefPtr<Widget> create();
    bool init() override;

    // Whether the widget can be used. If false, it ignores touches, whatever touchEnabled() returns. Its look doesn't
    // change, see setBright.
    bool enabled() const { return isOn; }
    virtual void setEnabled(bool enabled);
    // Whether the widget looks usable. Doesn't affect touches.
    bool bright() const { return isBright; }
    virtual void setBright(bool bright);
    // Whether the widget takes part in touches at all. Off for texts, images and plain widgets, until onTouch or
    // onClick sets a callback.
    bool touchEnabled() const { return hearsTouches; }
    virtual void setTouchEnabled(bool enabled);
    // If true, nodes below this widget, such as a scroll view, receive its touches too.
    bool passTouches() const { return passes; }
    void setPassTouches(bool pass);

    // Sets the callback for touches. Their phase is CANCELLED also if the finger is lifted outside of the widget.
    void onTouch(TouchFn fn);
    void onClick(ClickFn fn);
    void onEvent(EventFn fn);
    bool hasClick() const { return static_cast<bool>(click); }
    Vec2 touchStartPosition() const { return touchStart; }
    Vec2 touchEndPosition() const { return touchEnd; }
    // Whether a finger is pressing the widget.
    bool highlighted() const { return isHeld; }

    // Returns a copy of the widget and its descendants, with the same names and tags. Each copy has the class that
    // scene files use for its type. Callbacks and the game's own components aren't copied.
    RefPtr<Widget> clone() const;
    virtual void copyProperties(const Widget& from);

    // Called when a finger was lifted on the widget, before the callbacks.
    virtual void releaseUpEvent();
    // Ends the current touch, if any, with the phase CANCELLED.
    void cancelTouch();

    void onExit() override;

    Widget();

protected:
    ~Widget() override;
    // Creates an empty widget of the same class, for clone().
    virtual RefPtr<Widget> createEmpty() const;
    // Called when highlighted() has changed, so that the look can follow.
    virtual void onHeldChanged(bool) {}
    // Called when the player tapped the widget, between releaseUpEvent and the callbacks.
    virtual void onTapped() {}
    void sendEvent(int event);
    // Returns all widgets whose current touch is by this finger.
    static std::vector<RefPtr<Widget>> heldBy(int finger);
    // Returns whether a touch at this point of the scene is on the widget.
    virtual bool hits(Vec2 worldPoint) const;
    // Called for each phase of a touch, before the callbacks. The phase is ENDED also if the finger is lifted outside.
    virtual void onFinger(ETouchPhase, Vec2) {}
    // Called when a finger touches the screen outside of the widget.
    virtual void onMissed() {}

private:
    friend class ScrollView;

    void listen();
    bool fingerDown(Touch* finger);
    void fingerMoved(Touch* finger);
    void fingerUp(Touch* finger);
    void setFinger(int finger);
    void setHeld(bool held);
    void tell(ETouchPhase phase);

    TouchFn touch;
    ClickFn click;
    EventFn event;
    RefPtr<TouchListener> listener;
    Vec2 touchStart;
    Vec2 touchMove;
    Vec2 touchEnd;
    int holdingFinger = -1;
    bool isOn = true;
    bool isBright = true;
    bool isHeld = false;
    bool hearsTouches = false;
    bool passes = false;
};

} // namespace engine
