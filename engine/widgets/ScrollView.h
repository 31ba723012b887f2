#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

enum class EDirection : uint8_t { NONE, VERTICAL, HORIZONTAL, BOTH };

// Shows a part of a larger content, which the player can scroll. children() and the functions that add, remove and find
// nodes refer to the content, that is, to the children of inner(). If a finger moves further than 10 units, the view
// scrolls and cancels the touches of the widgets in it. A finger that stops the flung content presses nothing.
class ScrollView : public Widget {
public:
    enum EEvent : int { SCROLLING = 0, SCROLL_ENDED = 1 };

    static RefPtr<ScrollView> create();
    bool init() override;

    EDirection direction() const { return way; }
    virtual void setDirection(EDirection direction);
    // Size of the content, at least that of the view. Setting it scrolls to the start: top or left.
    Size innerSize() const;
    void setInnerSize(Size size);
    // Resizes the content and keeps the scroll position, as far as the new size allows.
    void resizeInner(Size size);
    Node* inner() const { return content; }
    Vec2 innerPosition() const;
    void setInnerPosition(Vec2 position);
    bool clipping() const { return clips; }
    void setClipping(bool clipping);

    bool scrollBar() const { return showsBar; }
    void setScrollBar(bool shown);
    void setScrollBarWidth(float width);
    void setScrollBarColor(Color color);
    void setScrollBarOpacity(uint8_t opacity);

    // 0 is the top or left end of the content, 100 the bottom or right end.
    void scrollTo(float percent, float seconds = 0, bool eased = true);
    float scrollPercent() const;
    // Returns whether the content is moved by a finger, by its momentum or by scrollTo.
    bool isScrolling() const;
    void stopScrolling();
    // Sets a function that is called whenever the content has moved. Setters such as setInnerSize don't call it.
    void onScroll(std::function<void(ScrollView*)> fn);

    const std::vector<RefPtr<Node>>& children() const override;
    void addChild(const RefPtr<Node>& child) override;
    void addChild(const RefPtr<Node>& child, int z) override;
    void removeChild(Node* child, bool cleanup = true) override;
    void removeAllChildren() override;
    void setSize(Size size) override;
    void copyProperties(const Widget& from) override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void visit() override;
    bool cutsOff(Vec2 worldPoint) const override;

    ScrollView();

protected:
    ~ScrollView() override;
    RefPtr<Widget> createEmpty() const override;

    // Called before the content is measured. Classes that postpone their layout must do it now.
    virtual void layOutContent() {}
    void scrollToPosition(Vec2 position, float seconds, bool eased);
    // Called when the finger that scrolled was lifted. The speed is in units per second.
    virtual void onReleased(Vec2 speed);
    // onScrolled() is called when the content has moved, except by a setter, and onScrollEnded() when it has come to
    // rest. The base versions call the onEvent callback.
    virtual void onScrolled();
    virtual void onScrollEnded();
    // Returns whether the last touch scrolled the view, and therefore wasn't a tap on something in it.
    bool fingerScrolled() const;

private:
    struct Motion;

    bool follow(Touch* finger);
    void drag(Touch* finger);
    void letGo(bool lifted);
    void moveContent(Vec2 position);
    // The lowest position in which the content may rest. The highest is 0, 0.
    Vec2 lowest() const;
    // Returns whether the content is larger than the view, in its direction.
    bool canScroll() const;
    Vec2 start() const;
    Vec2 held(Vec2 position) const;
    void drawBars();

    RefPtr<Node> content;
    // Invisible node in front of the content. It receives each touch first, and the widgets below receive it too.
    RefPtr<Node> glass;
    std::unique_ptr<Motion> motion;
    std::function<void(ScrollView*)> scrolled;
    EDirection way = EDirection::VERTICAL;
    Color barColor{0, 0, 0, 255};
    float barWidth = 6;
    uint8_t barOpacity = 100;
    bool clips = true;
    bool showsBar = true;
};

} // namespace engine
