#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

enum class EDirection : uint8_t { NONE, VERTICAL, HORIZONTAL, BOTH };

// A window onto a larger content. children(), adding, removing and look-ups mean the content of inner(), which itself
// is not among the children. A drag over 10 units takes the touch away from a tile, which gets cancelled.
class ScrollView : public Widget {
public:
    enum EEvent : int { SCROLLING = 0, SCROLL_ENDED = 1 };

    static RefPtr<ScrollView> create();
    bool init() override;

    EDirection direction() const { return way; }
    virtual void setDirection(EDirection direction);
    // Never smaller than the view itself. Setting it shows the start: top or left.
    Size innerSize() const;
    void setInnerSize(Size size);
    // The same, but the content stays as far from its start as it was, if it is still that long.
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

    // 0 = top or left, 100 = bottom or right.
    void scrollTo(float percent, float seconds = 0, bool eased = true);
    float scrollPercent() const;
    // Moved by a finger, by its own swing or by scrollTo.
    bool isScrolling() const;
    void stopScrolling();
    // Whenever the content moved, other than by a setter.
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

    // Before the content is measured: whoever lays it out late does it now.
    virtual void layOutContent() {}
    void scrollToPosition(Vec2 position, float seconds, bool eased);
    // The finger that scrolled was lifted; the speed is in units a second.
    virtual void onReleased(Vec2 speed);
    // The content moved, other than by a setter, and came to rest. The base versions send the events.
    virtual void onScrolled();
    virtual void onScrollEnded();
    // Whether the last finger on the view scrolled it, and so did not mean what lies below it.
    bool fingerScrolled() const;

private:
    struct Motion;

    bool follow(Touch* finger);
    void drag(Touch* finger);
    void letGo(bool lifted);
    void moveContent(Vec2 position);
    // Where the content may rest: its lowest position; the highest is 0, 0.
    Vec2 lowest() const;
    Vec2 start() const;
    Vec2 held(Vec2 position) const;
    void drawBars();

    RefPtr<Node> content;
    // Lies over the content and sees each finger first, without taking it away.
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
