/*
 * Computes where a node appears and draws the tree. Changes to the shape or z only mark the cached
 * transform or the parent's drawing order as outdated, and both are rebuilt when next asked for.
 * visit() goes down the tree, combines each node's transform and tint with those that the renderer
 * holds from above, and restores them at the end.
 */
#include "engine/nodes/Node.h"

#include "engine/core/Core.h"
#include "engine/drawing/Renderer.h"
#include "engine/nodes/NodeExtras.h"
#include "engine/nodes/NodeHandle.h"

#include <numbers>

namespace engine {

namespace {

constexpr float toRadians = std::numbers::pi_v<float> / 180;

} // namespace

RefPtr<Node> Node::create() {
    return makeAndInit<Node>();
}

bool Node::init() {
    return true;
}

void Node::destroy() const noexcept {
    // Callbacks during the destruction may hold the node in a temporary RefPtr. Without this reference, its release
    // would destroy the node a second time.
    retain();
    if (isMainThread())
        delete this;
    else
        onMainThread([this] { delete this; });
}

Node::Extras& Node::more() {
    if (!extras)
        extras = std::make_unique<Extras>();
    return *extras;
}

void Node::setName(std::string name) {
    nodeName = std::move(name);
}

// Position and shape

void Node::setPosition(Vec2 position) {
    // Otherwise the next resize of the parent would overwrite this position.
    followsParent = false;
    place = position;
    transformChanged();
}

void Node::setNormalizedPosition(Vec2 share) {
    more().share = share;
    followsParent = true;
    if (parentNode)
        follow(parentNode->size());
}

Vec2 Node::normalizedPosition() const {
    // setNormalizedPosition creates the extras before it sets the flag, so they exist whenever it
    // is true.
    return followsParent ? extras->share : Vec2{};
}

// A share of {0.5, 1} in a parent of 800 x 600 gives {400, 600}. Sets the place directly, because
// setPosition would end the following.
void Node::follow(Size parentSize) {
    place = {extras->share.x * parentSize.width, extras->share.y * parentSize.height};
    transformChanged();
}

void Node::setSize(Size size) {
    if (extent == size)
        return;
    extent = size;
    transformChanged();
    for (const auto& child : childNodes) {
        if (child->followsParent)
            child->follow(size);
    }
}

void Node::setAnchor(Vec2 anchor) {
    anchorPoint = anchor;
    transformChanged();
}

void Node::setScale(float scale) {
    setScale(scale, scale);
}

void Node::setScale(float x, float y) {
    scaling = {x, y};
    transformChanged();
}

void Node::setRotation(float degrees) {
    turn = degrees;
    transformChanged();
}

void Node::setSkewX(float degrees) {
    skewing.x = degrees;
    transformChanged();
}

void Node::setSkewY(float degrees) {
    skewing.y = degrees;
    transformChanged();
}

// Only this node's own transform is cached. worldTransform() multiplies the chain anew each time,
// so a moved parent needn't invalidate its descendants.
const Transform& Node::toParentTransform() const {
    if (!transformDirty)
        return localTransform;
    transformDirty = false;

    Transform& t = localTransform;
    t = {scaling.x, 0, 0, scaling.y, 0, 0};
    if (turn != 0) {
        const float c = std::cos(turn * toRadians);
        const float s = std::sin(turn * toRadians);
        t = Transform{c, -s, s, c, 0, 0} * t;
    }
    if (skewing != Vec2{})
        t = t * Transform{1, std::tan(skewing.y * toRadians), std::tan(skewing.x * toRadians), 1, 0, 0};

    // Shift the node so that its anchor stays in place when the node is rotated or scaled.
    const Vec2 pivot{anchorPoint.x * extent.width, anchorPoint.y * extent.height};
    // t has no translation yet, so t.apply(pivot) is where the anchor would land. With size 100 x
    // 50, anchor {0.5, 0.5}, scale 2 and place {300, 200}, the pivot {50, 25} lands at {100, 50}.
    // The shift {200, 150} brings it to {300, 200}.
    const Vec2 shift = place + (ignoresAnchorPoint ? pivot : Vec2{}) - t.apply(pivot);
    t.tx = shift.x;
    t.ty = shift.y;
    return t;
}

Transform Node::worldTransform() const {
    Transform t = toParentTransform();
    for (const Node* above = parentNode; above; above = above->parentNode)
        t = above->toParentTransform() * t;
    return t;
}

Vec2 Node::toWorld(Vec2 point) const {
    return worldTransform().apply(point);
}

Vec2 Node::toLocal(Vec2 point) const {
    return worldTransform().inverse().apply(point);
}

Rect Node::boundingBox() const {
    return toParentTransform().apply(Rect{0, 0, extent.width, extent.height});
}

// Appearance

void Node::setZ(int z) {
    order = z;
    // The parent holds the sorted list, so it is the one that must sort again.
    if (parentNode)
        parentNode->orderDirty = true;
}

void Node::setVisible(bool visible) {
    shown = visible;
}

void Node::setOpacity(uint8_t opacity) {
    tint.a = opacity;
}

void Node::setColor(Color color) {
    tint = {color.r, color.g, color.b, tint.a};
}

void Node::setCascadeOpacity(bool cascade) {
    cascadesOpacity = cascade;
}

void Node::setCascadeColor(bool cascade) {
    cascadesColor = cascade;
}

const std::vector<Node*>& Node::drawingOrder() const {
    if (orderDirty) {
        orderDirty = false;
        sortedChildren.clear();
        for (const auto& child : childNodes)
            sortedChildren.push_back(child.get());
        const auto below = [](const Node* a, const Node* b) { return a->order < b->order; };
        // The sort must be stable: children with the same z keep the order in which they were
        // added, so the later one is drawn on top. The check spares a list that is already in
        // order the buffer that stable_sort may allocate.
        if (!std::is_sorted(sortedChildren.begin(), sortedChildren.end(), below))
            std::stable_sort(sortedChildren.begin(), sortedChildren.end(), below);
    }
    return sortedChildren;
}

void Node::visit() {
    if (!shown)
        return;
    Renderer& renderer = Renderer::instance();
    const Transform transformAbove = renderer.transform;
    const Color tintAbove = renderer.tint;
    renderer.transform = transformAbove * toParentTransform();
    const Color own = multiplied(tintAbove, tint);
    // Without cascading, the children start from white and 255, so tints from further above end
    // here too.
    Color passedOn = cascadesColor ? own : Color::white;
    passedOn.a = cascadesOpacity ? own.a : 255;

    // Children with a negative z are drawn behind the node itself. A child that was removed meanwhile is null. The
    // RefPtr keeps a child alive that removes itself while it is drawn.
    const std::vector<Node*>& sorted = drawingOrder();
    // Drawing a child may change the list. The loops therefore use an index and check the size
    // again at each step, as iterators could become invalid.
    const auto visitChild = [&](size_t index) {
        const RefPtr<Node> child = sorted[index];
        if (child && renderer.enter(child.get())) {
            child->visit();
            renderer.leave();
        }
    };
    size_t i = 0;
    renderer.tint = passedOn;
    // Null entries are skipped here rather than ending the loop, or the remaining children with a
    // negative z would be drawn in front of the node.
    for (; i < sorted.size() && (!sorted[i] || sorted[i]->order < 0); ++i)
        visitChild(i);
    renderer.tint = own;
    draw();
    renderer.tint = passedOn;
    for (; i < sorted.size(); ++i)
        visitChild(i);
    renderer.transform = transformAbove;
    renderer.tint = tintAbove;
}

// Handles

NodeHandle::NodeHandle(Node* node) {
    if (!node)
        return;
    // The first handle creates the cell and later ones share it, so a change to the cell is seen
    // through all handles of the node.
    auto& self = node->more().self;
    if (!self)
        self = std::make_shared<Node*>(node);
    cell = self;
}

} // namespace engine
