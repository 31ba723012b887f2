/*
 * Lines up pages in the inner area of a scroll view and makes each release end at a whole page.
 * layOut() sizes the area and places the pages, and placeOf() gives the inner position that shows
 * a page. A release or scrollToPage() only starts a scroll; onScrollEnded() then derives `current`
 * from the position reached and sends TURNED. setCurrentPage() jumps at once and sends no event
 * itself.
 */
#include "engine/widgets/PageView.h"

#include "engine/drawing/Renderer.h"
#include "engine/drawing/SoftShapes.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

namespace {

// In units per second. A faster flick turns the page, however short it is.
constexpr float flickSpeed = 400;

// The distance is from centre to centre, which leaves 12 between two dots.
constexpr float dotSize = 10, dotDistance = 22;
constexpr Color dotColor{255, 255, 255, 110}, currentDotColor{255, 255, 255, 255};

} // namespace

RefPtr<PageView> PageView::create() {
    return makeAndInit<PageView>();
}

bool PageView::init() {
    if (!ScrollView::init())
        return false;
    setDirection(EDirection::HORIZONTAL);
    setScrollBar(false);
    return true;
}

void PageView::addPage(const RefPtr<Widget>& page) {
    addChild(page);
}

void PageView::addChild(const RefPtr<Node>& child, int z) {
    ScrollView::addChild(child, z);
    layOut();
}

Widget* PageView::page(int index) const {
    return index < 0 || index >= pageCount() ? nullptr : as<Widget>(children()[static_cast<size_t>(index)].get());
}

int PageView::pageCount() const {
    return static_cast<int>(children().size());
}

void PageView::setDirection(EDirection newDirection) {
    ScrollView::setDirection(newDirection);
    layOut();
}

void PageView::setSize(Size size) {
    ScrollView::setSize(size);
    // Until there is an inner node, layOut() has nothing to resize or move.
    if (inner())
        layOut();
}

// The inner area moves against the pages. With a view of 100 and three pages, a row has its places
// at x = 0, -100 and -200. A column has its first page at the top, so its places are y = -200,
// -100 and 0.
Vec2 PageView::placeOf(int index) const {
    const auto steps = static_cast<float>(index);
    if (direction() == EDirection::VERTICAL)
        return {0, size().height - innerSize().height + steps * size().height};
    return {-steps * size().width, 0};
}

void PageView::layOut() {
    // Pages may have been removed since the last layout. The inner std::max keeps the upper bound
    // at 0 without pages, since std::clamp needs ordered bounds.
    current = std::clamp(current, 0, std::max(pageCount() - 1, 0));
    const auto pages = static_cast<float>(pageCount());
    const bool down = direction() == EDirection::VERTICAL;
    const Size view = size();
    resizeInner(down ? Size{view.width, view.height * pages} : Size{view.width * pages, view.height});
    float index = 0;
    for (const RefPtr<Node>& child : children()) {
        // Only a page without a size gets the view's size. Others keep theirs and are centred in
        // their place.
        if (child->size() == Size{})
            child->setSize(view);
        const Vec2 center = down ? Vec2{view.width / 2, innerSize().height - view.height * (index + 0.5f)}
                                 : Vec2{view.width * (index + 0.5f), view.height / 2};
        child->setPosition(center + Vec2{(child->anchor().x - 0.5f) * child->size().width * child->scaleX(),
                                         (child->anchor().y - 0.5f) * child->size().height * child->scaleY()});
        ++index;
    }
    // A running scroll is left alone, as a jump to the current page would break it off.
    if (!isScrolling())
        setInnerPosition(placeOf(current));
}

void PageView::setCurrentPage(int index) {
    if (!page(index))
        return;
    current = index;
    setInnerPosition(placeOf(index));
}

void PageView::scrollToPage(int index) {
    if (page(index))
        scrollToPosition(placeOf(index), seconds, true);
}

void PageView::onReleased(Vec2 speed) {
    const bool down = direction() == EDirection::VERTICAL;
    // How far the finger has moved the content towards the next page, in pages.
    const Vec2 moved = innerPosition() - placeOf(current);
    // A row moves left towards the next page, hence the minus sign. The lower limit of 1 avoids a
    // division by zero in a view without size.
    const float share = down ? moved.y / std::max(size().height, 1.f) : -moved.x / std::max(size().width, 1.f);
    const float flick = down ? speed.y : -speed.x;
    int step = static_cast<int>(std::lround(share));
    // A drag of less than half a page turns it only if the flick is fast and in the same
    // direction. In a view 300 wide, a drag by -90 gives a share of 0.3, which rounds to 0; at a
    // speed of -600 the step is still 1. A flick back returns to the current page.
    if (step == 0 && std::abs(flick) > flickSpeed && share * flick > 0)
        step = flick > 0 ? 1 : -1;
    scrollToPosition(placeOf(std::clamp(current + step, 0, std::max(pageCount() - 1, 0))), seconds, true);
}

void PageView::onScrollEnded() {
    const bool down = direction() == EDirection::VERTICAL;
    const Vec2 moved = innerPosition() - placeOf(0);
    // Measured from the first page, so the rounded share is an index: -590 in a view 300 wide
    // gives 1.97, thus page 2.
    const float share = down ? moved.y / std::max(size().height, 1.f) : -moved.x / std::max(size().width, 1.f);
    const int reached = std::clamp(static_cast<int>(std::lround(share)), 0, std::max(pageCount() - 1, 0));
    if (reached == current)
        return;
    // Set before the event, so that a listener reads the new page from currentPage().
    current = reached;
    sendEvent(TURNED);
}

void PageView::setIndicator(bool shows) {
    dots = shows;
}
void PageView::setIndicatorPosition(Vec2 share) {
    dotsPlace = share;
}

void PageView::visit() {
    // The pages are drawn first, so the dots lie on top of them.
    ScrollView::visit();
    if (visible() && dots && pageCount() > 1)
        drawDots();
}

void PageView::drawDots() {
    Renderer& renderer = Renderer::instance();
    const Transform above = renderer.transform;
    // The dots are placed in the view's own space, so they stay put while the pages scroll. The
    // old transform is restored below for the nodes drawn next.
    renderer.transform = above * toParentTransform();
    const float width = dotDistance * static_cast<float>(pageCount() - 1);
    // Centres the row on its place. In a view 300 wide, three dots at a share of 0.5 have their
    // centres at 128, 150 and 172.
    const Vec2 first{size().width * dotsPlace.x - width / 2, size().height * dotsPlace.y};
    for (int i = 0; i < pageCount(); ++i)
        drawPill({first.x + dotDistance * static_cast<float>(i) - dotSize / 2, first.y - dotSize / 2, dotSize, dotSize},
                 i == current ? currentDotColor : dotColor);
    renderer.transform = above;
}

RefPtr<Widget> PageView::createEmpty() const {
    return emptyWidget<PageView>("PageView");
}

// `current` isn't taken over, so the copy keeps its own page index.
void PageView::copyProperties(const Widget& from) {
    ScrollView::copyProperties(from);
    if (const auto* other = as<const PageView>(&from)) {
        seconds = other->seconds;
        dots = other->dots;
        dotsPlace = other->dotsPlace;
    }
}

} // namespace engine
