#include "engine/widgets/ScrollView.h"

#include "engine/core/Core.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/SoftShapes.h"
#include "engine/input/Touch.h"
#include "engine/input/TouchEvent.h"
#include "engine/widgets/EmptyWidget.h"
#include "engine/widgets/Slider.h"

#include <map>

namespace engine {

namespace {

// In units. A finger that moves further in the direction of the list is scrolling, not tapping.
constexpr float dragDistance = 15;
// A finger that moves further in any direction isn't tapping. Taps often slip, so this distance is longer.
constexpr float swipeDistance = 40;
// While the content moves faster than this, in units per second, the player can't aim at anything in it. If it stops
// abruptly at its end, they need this many seconds to aim.
constexpr float fastestToAim = 100;
constexpr float aimSeconds = 0.2f;

// If the content is pulled beyond its end, it moves at `stretch` times the finger's speed, and returns within
// `returnSeconds`.
constexpr float stretch = 0.4f;
constexpr float returnSeconds = 0.25f;

// Momentum after the finger was lifted. In each second, the speed is divided by e to the power of `friction`. The other
// two are in units per second: the speed starts with no more than `fastest`, and the content stops below `slowest`.
constexpr float friction = 4;
constexpr float slowest = 20;
constexpr float fastest = 6000;

// The momentum depends on the finger's movement during this time.
constexpr float speedSeconds = 0.08f;

// Time for which the scroll bar stays visible after the last movement, and in which it then fades.
constexpr float barSeconds = 0.6f, barFadeSeconds = 0.3f;

// The scroll view that a finger is scrolling. If scroll views are nested, the first one that reacts keeps the finger.
struct Taken {
    int finger;
    const ScrollView* by;
};
std::vector<Taken>& takenFingers() {
    static auto& all = *new std::vector<Taken>;
    return all;
}

bool isIn(const Node* above, const Node* node) {
    while (node && node != above)
        node = node->parent();
    return node;
}

} // namespace

struct ScrollView::Motion {
    std::map<int, Vec2> fingers; // all that are on the view, with the place from which their movement counts
    int finger = -1;             // the one that scrolls, or else the latest
    bool dragging = false;
    bool dragged = false; // whether the last finger scrolled
    bool caught = false;  // the finger stopped a scroll, whose end must still be reported
    Vec2 lastPlace;
    // The finger's latest movement, for the momentum.
    Vec2 recent;
    float recentSeconds = 0;

    Vec2 speed;
    float glideSpeed = 0; // how fast the content last moved after the player had flung it

    // The animated scroll to a position, if `gliding` is set.
    bool gliding = false, eased = true;
    Vec2 from, to;
    float time = 0, duration = 0;

    float sinceMove = barSeconds + barFadeSeconds;
};

ScrollView::ScrollView() : motion(std::make_unique<Motion>()) {}
ScrollView::~ScrollView() = default;

RefPtr<ScrollView> ScrollView::create() {
    return makeAndInit<ScrollView>();
}

bool ScrollView::init() {
    if (!Widget::init())
        return false;
    content = Node::create();
    content->setCascadeOpacity(true);
    content->setCascadeColor(true);
    Node::addChild(content, 0);

    glass = Node::create();
    Node::addChild(glass, std::numeric_limits<int>::max());
    const auto watcher = TouchListener::create();
    watcher->onBegan = [this](Touch* finger, TouchEvent* began) {
        // A finger that stops the flung content, or lands on it while another one scrolls, presses nothing. If the game
        // scrolls it, taps count.
        const bool canAim = !motion->dragging && (motion->glideSpeed <= fastestToAim || motion->sinceMove > aimSeconds);
        const bool follows = follow(finger);
        if (follows && !canAim)
            began->stop();
        return follows;
    };
    watcher->onMoved = [this](Touch* finger, TouchEvent*) { drag(finger); };
    watcher->onEnded = [this](Touch* finger, TouchEvent*) {
        motion->fingers.erase(finger->id());
        if (finger->id() == motion->finger)
            letGo(true);
    };
    watcher->onCancelled = [this](Touch* finger, TouchEvent*) {
        motion->fingers.erase(finger->id());
        if (finger->id() == motion->finger)
            letGo(false);
    };
    glass->addTouchListener(watcher);

    setTouchEnabled(true);
    startUpdates();
    return true;
}

void ScrollView::setDirection(EDirection direction) {
    way = direction;
}

// Size and position of the content

Size ScrollView::innerSize() const {
    return content->size();
}

void ScrollView::setInnerSize(Size size) {
    content->setSize({std::max(size.width, this->size().width), std::max(size.height, this->size().height)});
    stopScrolling();
    content->setPosition(start());
}

void ScrollView::resizeInner(Size size) {
    const Vec2 before = start();
    content->setSize({std::max(size.width, this->size().width), std::max(size.height, this->size().height)});
    const Vec2 shift = start() - before;
    const Vec2 at = content->position() + shift;
    content->setPosition(isScrolling() ? at : held(at));
    // An animated scroll still ends at the same part of the content, if that exists.
    motion->from += shift;
    motion->to = held(motion->to + shift);
}

void ScrollView::setSize(Size size) {
    Widget::setSize(size);
    if (content)
        resizeInner(innerSize());
}

Vec2 ScrollView::lowest() const {
    return {size().width - innerSize().width, size().height - innerSize().height};
}

bool ScrollView::canScroll() const {
    return (way != EDirection::HORIZONTAL && lowest().y < 0) || (way != EDirection::VERTICAL && lowest().x < 0);
}

Vec2 ScrollView::start() const {
    return {0, lowest().y};
}

Vec2 ScrollView::held(Vec2 position) const {
    const Vec2 low = lowest();
    return {std::clamp(position.x, std::min(low.x, 0.f), 0.f), std::clamp(position.y, std::min(low.y, 0.f), 0.f)};
}

Vec2 ScrollView::innerPosition() const {
    return content->position();
}

void ScrollView::setInnerPosition(Vec2 position) {
    stopScrolling();
    content->setPosition(position);
}

void ScrollView::setClipping(bool clipping) {
    clips = clipping;
}

void ScrollView::scrollTo(float percent, float seconds, bool eased) {
    layOutContent();
    const float share = std::clamp(percent, 0.f, 100.f) / 100;
    const Vec2 low = lowest();
    Vec2 goal = content->position();
    if (way != EDirection::HORIZONTAL)
        goal.y = low.y * (1 - share);
    if (way != EDirection::VERTICAL)
        goal.x = low.x * share;
    if (seconds > 0)
        scrollToPosition(goal, seconds, eased);
    else
        setInnerPosition(goal);
}

void ScrollView::scrollToPosition(Vec2 position, float seconds, bool eased) {
    stopScrolling();
    motion->gliding = true;
    motion->eased = eased;
    motion->from = content->position();
    motion->to = position;
    motion->time = 0;
    motion->duration = seconds;
}

float ScrollView::scrollPercent() const {
    const Vec2 low = lowest();
    const Vec2 at = content->position();
    if (way == EDirection::HORIZONTAL)
        return low.x < 0 ? at.x / low.x * 100 : 0;
    return low.y < 0 ? (1 - at.y / low.y) * 100 : 0;
}

bool ScrollView::isScrolling() const {
    return motion->dragging || motion->gliding || motion->speed != Vec2{};
}

void ScrollView::stopScrolling() {
    motion->gliding = false;
    motion->speed = {};
    motion->glideSpeed = 0;
}

void ScrollView::onScroll(std::function<void(ScrollView*)> fn) {
    scrolled = std::move(fn);
}

void ScrollView::moveContent(Vec2 position) {
    if (position == content->position())
        return;
    const RefPtr<ScrollView> self(this);
    content->setPosition(position);
    motion->sinceMove = 0;
    onScrolled();
    if (const auto fn = scrolled)
        fn(this);
}

void ScrollView::onScrolled() {
    sendEvent(SCROLLING);
}
void ScrollView::onScrollEnded() {
    sendEvent(SCROLL_ENDED);
}

// Touches

bool ScrollView::follow(Touch* finger) {
    if (way == EDirection::NONE || !enabled() || !touchEnabled() || !hits(finger->location()))
        return false;
    motion->fingers[finger->id()] = finger->location();
    if (motion->dragging)
        return true;
    motion->caught = motion->caught || isScrolling();
    stopScrolling();
    motion->finger = finger->id();
    motion->dragging = motion->dragged = false;
    motion->lastPlace = finger->location();
    motion->recent = {};
    motion->recentSeconds = 0;
    return true;
}

void ScrollView::drag(Touch* finger) {
    const auto own = motion->fingers.find(finger->id());
    if (own == motion->fingers.end())
        return;
    // Several fingers may rest on the view. The first that moves scrolls it, and what the others do meanwhile doesn't
    // count.
    if (motion->dragging && finger->id() != motion->finger) {
        own->second = finger->location();
        return;
    }
    if (!motion->dragging) {
        const Vec2 moved = finger->location() - own->second;
        const bool along = way == EDirection::VERTICAL     ? std::abs(moved.y) >= std::abs(moved.x)
                           : way == EDirection::HORIZONTAL ? std::abs(moved.x) >= std::abs(moved.y)
                                                           : true;
        if (!along && moved.length() > swipeDistance)
            for (const RefPtr<Widget>& widget : heldBy(finger->id()))
                if (isIn(this, widget) && !as<Slider>(widget.get()))
                    widget->cancelTouch();
        if (moved.length() <= (canScroll() ? dragDistance : swipeDistance) || !along)
            return;
        auto& taken = takenFingers();
        if (std::any_of(taken.begin(), taken.end(), [&](const Taken& t) { return t.finger == finger->id(); })) {
            motion->fingers.erase(finger->id());
            letGo(false);
            return;
        }
        taken.push_back({finger->id(), this});
        // Two fingers that fling the content together aren't lifted together. The second one keeps the momentum.
        motion->recent = motion->speed * speedSeconds;
        motion->recentSeconds = motion->speed == Vec2{} ? 0 : speedSeconds;
        stopScrolling();
        motion->finger = finger->id();
        motion->dragging = motion->dragged = true;
        motion->lastPlace = finger->location();
        for (const auto& [resting, from] : std::map(motion->fingers))
            for (const RefPtr<Widget>& widget : heldBy(resting))
                if (isIn(content, widget))
                    widget->cancelTouch();
        return;
    }

    Vec2 step = toLocal(finger->location()) - toLocal(motion->lastPlace);
    motion->lastPlace = finger->location();
    if (way == EDirection::VERTICAL)
        step.x = 0;
    if (way == EDirection::HORIZONTAL)
        step.y = 0;
    motion->recent += step;
    const Vec2 at = content->position();
    const Vec2 over = at + step - held(at + step);
    moveContent(at + Vec2{over.x == 0 ? step.x : step.x * stretch, over.y == 0 ? step.y : step.y * stretch});
}

void ScrollView::letGo(bool lifted) {
    std::erase_if(takenFingers(), [&](const Taken& t) { return t.by == this; });
    const bool moved = motion->dragging || motion->caught;
    // If the game has scrolled the content meanwhile, it stays where the finger has left it.
    if (motion->dragging)
        stopScrolling();
    motion->finger = -1;
    motion->dragging = motion->caught = false;
    if (!moved)
        return;
    const float seconds = std::max(motion->recentSeconds, 1.f / 60);
    Vec2 speed = lifted ? motion->recent / seconds : Vec2{};
    if (speed.length() > fastest)
        speed = speed * (fastest / speed.length());
    onReleased(speed);
}

void ScrollView::onReleased(Vec2 speed) {
    const Vec2 at = content->position();
    if (held(at) != at)
        scrollToPosition(held(at), returnSeconds, true);
    else
        // After a slow movement, the content stops at once.
        motion->speed = speed.length() < slowest ? Vec2{} : speed;
    if (!isScrolling())
        onScrollEnded();
}

bool ScrollView::fingerScrolled() const {
    return motion->dragged;
}

// Updates

void ScrollView::onEnter() {
    Widget::onEnter();
    startUpdates();
}

void ScrollView::onExit() {
    std::erase_if(takenFingers(), [&](const Taken& t) { return t.by == this; });
    motion->fingers.clear();
    motion->finger = -1;
    motion->dragging = false;
    Widget::onExit();
}

void ScrollView::update(float dt) {
    Widget::update(dt);
    Motion& m = *motion;
    m.sinceMove += dt;
    if (m.dragging) {
        m.recentSeconds += dt;
        if (m.recentSeconds > speedSeconds) {
            const float kept = speedSeconds / m.recentSeconds;
            m.recent = m.recent * kept;
            m.recentSeconds *= kept;
        }
        return;
    }
    if (!isScrolling())
        return;

    const RefPtr<ScrollView> self(this);
    if (m.gliding) {
        m.time += dt;
        float share = std::min(m.time / m.duration, 1.f);
        if (m.time >= m.duration)
            m.gliding = false;
        if (m.eased)
            share = 1 - std::pow(1 - share, 3.f);
        moveContent(m.gliding ? m.from + (m.to - m.from) * share : m.to);
    } else {
        m.glideSpeed = m.speed.length();
        const Vec2 at = content->position() + m.speed * dt;
        m.speed = m.speed * std::exp(-friction * dt);
        const Vec2 end = held(at);
        if (end.x != at.x)
            m.speed.x = 0;
        if (end.y != at.y)
            m.speed.y = 0;
        if (m.speed.length() < slowest)
            m.speed = {};
        moveContent(end);
    }
    if (!isScrolling())
        onScrollEnded();
}

// Children

const std::vector<RefPtr<Node>>& ScrollView::children() const {
    return content ? content->children() : Widget::children();
}

void ScrollView::addChild(const RefPtr<Node>& child) {
    addChild(child, child ? child->z() : 0);
}

void ScrollView::addChild(const RefPtr<Node>& child, int z) {
    if (child == content || child == glass)
        Widget::addChild(child, z);
    else
        content->addChild(child, z);
}

void ScrollView::removeChild(Node* child, bool cleanup) {
    content->removeChild(child, cleanup);
}

void ScrollView::removeAllChildren() {
    content->removeAllChildren();
}

// Drawing

bool ScrollView::cutsOff(Vec2 worldPoint) const {
    return clips && !Rect{0, 0, size().width, size().height}.contains(toLocal(worldPoint));
}

void ScrollView::visit() {
    if (!visible())
        return;
    Renderer& renderer = Renderer::instance();
    const Transform above = renderer.transform;
    const Color tintAbove = renderer.tint;
    const Transform own = above * toParentTransform();
    if (clips) {
        renderer.transform = own;
        renderer.pushClipInNode({0, 0, size().width, size().height});
        renderer.transform = above;
    }
    Widget::visit();
    if (clips)
        renderer.popClip();

    renderer.transform = own;
    renderer.tint = tintAbove;
    drawBars();
    renderer.transform = above;
}

void ScrollView::drawBars() {
    const float visibleShare = 1 - (motion->sinceMove - barSeconds) / barFadeSeconds;
    if (!showsBar || visibleShare <= 0)
        return;
    Color color = barColor;
    color.a = static_cast<uint8_t>(std::min(visibleShare, 1.f) * barOpacity * opacity() / 255);
    const Size view = size(), whole = innerSize();
    const Vec2 at = content->position();
    // The bar shows which part of the content is visible. It gets shorter while the content is pulled beyond its end.
    const auto bar = [&](float length, float wholeLength, float hidden) {
        const float from = std::clamp(hidden / wholeLength * length, 0.f, length - barWidth);
        const float to = std::clamp((hidden + length) / wholeLength * length, from + barWidth, length);
        return std::pair{from, to - from};
    };
    if (way != EDirection::HORIZONTAL && whole.height > view.height) {
        const auto [from, length] = bar(view.height, whole.height, -at.y);
        drawPill({view.width - barWidth - 2, from, barWidth, length}, color);
    }
    if (way != EDirection::VERTICAL && whole.width > view.width) {
        const auto [from, length] = bar(view.width, whole.width, -at.x);
        drawPill({from, 2, length, barWidth}, color);
    }
}

void ScrollView::setScrollBar(bool shows) {
    showsBar = shows;
}
void ScrollView::setScrollBarWidth(float width) {
    barWidth = width;
}
void ScrollView::setScrollBarColor(Color color) {
    barColor = color;
}
void ScrollView::setScrollBarOpacity(uint8_t opacity) {
    barOpacity = opacity;
}

RefPtr<Widget> ScrollView::createEmpty() const {
    return emptyWidget<ScrollView>("ScrollView");
}

void ScrollView::copyProperties(const Widget& from) {
    Widget::copyProperties(from);
    const auto* other = as<const ScrollView>(&from);
    if (!other)
        return;
    setDirection(other->way);
    setInnerSize(other->innerSize());
    setClipping(other->clips);
    showsBar = other->showsBar;
    barColor = other->barColor;
    barWidth = other->barWidth;
    barOpacity = other->barOpacity;
}

} // namespace engine
