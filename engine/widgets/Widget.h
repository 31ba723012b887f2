#pragma once

#include "engine/input/TouchListener.h"
#include "engine/nodes/Node.h"

namespace engine {

class Touch;

enum class ETouchPhase : uint8_t { BEGAN, MOVED, ENDED, CANCELLED };

// The base of everything that a player can tap. It hears touches itself; one callback of each kind, a new one replaces
// the old. Setting a value from code never tells the callbacks: they hear what the player does.
class Widget : public Node {
public:
    using TouchFn = std::function<void(Widget* sender, ETouchPhase phase)>;
    using ClickFn = std::function<void(Widget* sender)>;
    // The event is the widget's own EEvent, as a number.
    using EventFn = std::function<void(Widget* sender, int event)>;

    static RefPtr<Widget> create();
    bool init() override;

    // Takes touches; the look stays.
    bool enabled() const { return isOn; }
    virtual void setEnabled(bool enabled);
    // The look of a widget that can be used; touches stay.
    bool bright() const { return isBright; }
    virtual void setBright(bool bright);
    // Texts, images and plain widgets hear touches from their first callback on.
    bool touchEnabled() const { return hearsTouches; }
    virtual void setTouchEnabled(bool enabled);
    // Lets a scroll view (and all others) below see the touches too.
    bool passTouches() const { return passes; }
    void setPassTouches(bool pass);

    // "Cancelled" also means lifted outside.
    void onTouch(TouchFn fn);
    void onClick(ClickFn fn);
    void onEvent(EventFn fn);
    bool hasClick() const { return static_cast<bool>(click); }
    Vec2 touchStartPosition() const { return touchStart; }
    Vec2 touchEndPosition() const { return touchEnd; }
    // Whether a finger holds it.
    bool highlighted() const { return isHeld; }

    // The subtree with names, tags and the classes that scene files use, without callbacks and without the game's
    // components.
    RefPtr<Widget> clone() const;
    virtual void copyProperties(const Widget& from);

    // A finger was lifted on it, before the callbacks.
    virtual void releaseUpEvent();
    // Takes the finger away that holds it: the callbacks hear "cancelled".
    void cancelTouch();

    void onExit() override;

    Widget();

protected:
    ~Widget() override;
    // An empty one of the same kind, for clone.
    virtual RefPtr<Widget> createEmpty() const;
    // The player pressed or let go; the look may follow.
    virtual void onHeldChanged(bool) {}
    // The player tapped it: between releaseUpEvent and the click.
    virtual void onTapped() {}
    void sendEvent(int event);
    // All widgets that a finger holds.
    static std::vector<RefPtr<Widget>> heldBy(int finger);
    // Whether a finger at that place of the scene is on the widget.
    virtual bool hits(Vec2 worldPoint) const;
    // Each step of the finger that holds it, before the callbacks.
    virtual void onFinger(ETouchPhase, Vec2) {}
    // A finger came down beside it.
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
