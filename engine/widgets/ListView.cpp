/*
 * Arranges the children of a scroll view in a column or a row. Changes to the children, gap,
 * direction or size only set `layoutDue`, and the next update() or visit() does the layout, so
 * many changes cost one pass. layOutContent() also compares the items with `laidLengths`, which
 * finds items that were resized without a call to the list.
 */
#include "engine/widgets/ListView.h"

#include "engine/widgets/EmptyWidget.h"

namespace engine {

RefPtr<ListView> ListView::create() {
    return makeAndInit<ListView>();
}

void ListView::push(const RefPtr<Widget>& item) {
    addChild(item);
}

void ListView::addChild(const RefPtr<Node>& child, int z) {
    ScrollView::addChild(child, z);
    layoutDue = true;
}

void ListView::insert(const RefPtr<Widget>& item, int index) {
    if (!item || item->parent())
        return;
    // Items are shown in the order in which they were added, so remove the later ones and add them again.
    const std::vector<RefPtr<Node>> before = children();
    // A negative index inserts at the front, and one beyond the end appends.
    const size_t first = static_cast<size_t>(std::clamp(index, 0, count()));
    // `before` is a copy, so it stays intact while children() shrinks, and it keeps the removed
    // items alive. With items A, B, C and index 1, B and C are taken out and added again after the
    // new item: A, new, B, C.
    for (size_t i = first; i < before.size(); ++i)
        removeChild(before[i], false);
    push(item);
    for (size_t i = first; i < before.size(); ++i)
        addChild(before[i]);
}

void ListView::remove(int index) {
    removeChild(item(index));
}

void ListView::removeChild(Node* child, bool cleanup) {
    ScrollView::removeChild(child, cleanup);
    layoutDue = true;
}

Widget* ListView::item(int index) const {
    return index < 0 || index >= count() ? nullptr : as<Widget>(children()[static_cast<size_t>(index)].get());
}

int ListView::count() const {
    return static_cast<int>(children().size());
}

void ListView::setMargin(float margin) {
    gap = margin;
    layoutDue = true;
}

void ListView::setDirection(EDirection direction) {
    ScrollView::setDirection(direction);
    layoutDue = true;
}

void ListView::setSize(Size size) {
    ScrollView::setSize(size);
    layoutDue = true;
}

// A mirrored item has a negative scale but still takes up room, hence the absolute value.
float ListView::lengthOf(const Node& item) const {
    return direction() == EDirection::HORIZONTAL ? item.size().width * std::abs(item.scaleX())
                                                 : item.size().height * std::abs(item.scaleY());
}

void ListView::layoutNow() {
    layoutDue = false;
    laidLengths.clear();
    float needed = 0;
    for (const RefPtr<Node>& child : children()) {
        laidLengths.push_back(lengthOf(*child));
        // The gap is added only once something precedes the item. Lengths 30, 20 and 50 with a gap
        // of 10 need 30, then 60, then 120.
        needed += laidLengths.back() + (needed > 0 ? gap : 0);
    }
    const bool across = direction() == EDirection::HORIZONTAL;
    resizeInner(across ? Size{needed, size().height} : Size{size().width, needed});

    // Start at the top or left, and centre the items on the other axis.
    const Size room = innerSize();
    float reached = 0;
    for (const RefPtr<Node>& child : children()) {
        const float length = lengthOf(*child);
        const Vec2 anchor = child->anchor();
        // The y axis points up, so a column is measured down from the top. In a room 120 high,
        // items of 30 and 20 with a gap of 10 have their centres at 105 and 70.
        const Vec2 center{across ? reached + length / 2 : room.width / 2,
                          across ? room.height / 2 : room.height - reached - length / 2};
        // A position refers to the anchor, so it is shifted from the centre. An anchor of 0.5
        // needs no shift; anchor 0 on an item 100 wide gives -50.
        const Vec2 fromCenter{(anchor.x - 0.5f) * child->size().width * child->scaleX(),
                              (anchor.y - 0.5f) * child->size().height * child->scaleY()};
        child->setPosition(center + fromCenter);
        reached += length + gap;
    }
}

void ListView::layOutContent() {
    // Items may change their size after they were added, for example when a text is set.
    const auto& items = children();
    // This is also false if the number of items has changed. Lengths can be compared exactly,
    // because an unchanged size and scale give the same result again.
    const bool fits = std::equal(items.begin(), items.end(), laidLengths.begin(), laidLengths.end(),
                                 [this](const auto& item, float length) { return lengthOf(*item) == length; });
    if (layoutDue || !fits)
        layoutNow();
}

void ListView::update(float dt) {
    layOutContent();
    ScrollView::update(dt);
}

void ListView::visit() {
    // Catches changes made since the last update(), so they are drawn in their new places.
    layOutContent();
    ScrollView::visit();
}

RefPtr<Widget> ListView::createEmpty() const {
    return emptyWidget<ListView>("ListView");
}

void ListView::copyProperties(const Widget& from) {
    ScrollView::copyProperties(from);
    if (const auto* other = as<const ListView>(&from))
        setMargin(other->gap);
}

} // namespace engine
