/*
 * Draws a part of a sprite by computing new corners and passing them to the sprite's
 * drawCorners(). The geometry is computed anew in each draw(), in fractions of the sprite's size
 * with y up, and cornerAt() turns these fractions into positions and texture points. The sprite is
 * not added as a child, so draw() has to apply its colour and opacity.
 */
#include "engine/drawing/FillSprite.h"

#include "engine/drawing/Renderer.h"

namespace engine {

FillSprite::FillSprite() {
    setAnchor({0.5f, 0.5f});
}

RefPtr<FillSprite> FillSprite::create(const RefPtr<Sprite>& sprite, EKind kind) {
    auto fill = makeAndInit<FillSprite>();
    fill->setKind(kind);
    fill->setSprite(sprite);
    return fill;
}

void FillSprite::setSprite(const RefPtr<Sprite>& sprite) {
    // The size is taken over once, here. Without a sprite, the node keeps its previous size.
    source = sprite;
    if (source)
        setSize(source->size());
}

void FillSprite::setPercent(float percent) {
    share = std::clamp(percent, 0.f, 100.f);
}
void FillSprite::setKind(EKind kind) {
    shape = kind;
}
void FillSprite::setMidpoint(Vec2 point) {
    // drawRing() needs a midpoint inside the unit square, or else its rays could get negative
    // lengths.
    middle = {std::clamp(point.x, 0.f, 1.f), std::clamp(point.y, 0.f, 1.f)};
}
void FillSprite::setGrowth(Vec2 directions) {
    growth = directions;
}
void FillSprite::setReversed(bool isReversed) {
    reversed = isReversed;
}

void FillSprite::copyFill(const FillSprite& from) {
    // Makes a new sprite, so that the two nodes don't share one. If the other node has none, this
    // one keeps its own.
    if (from.source) {
        const auto sprite = Sprite::create();
        sprite->copyPicture(*from.source);
        setSprite(sprite);
    }
    shape = from.shape;
    share = from.share;
    middle = from.middle;
    growth = from.growth;
    reversed = from.reversed;
}

Corner FillSprite::cornerAt(Vec2 at) const {
    const std::array<Corner, 4>& quad = source->corners();
    const auto between = [&](auto part) {
        // Interpolates along the bottom and top edges by x, then between the results by y. This
        // relies on the order lower left, lower right, upper left, upper right.
        const Vec2 low = part(quad[0]) * (1 - at.x) + part(quad[1]) * at.x;
        const Vec2 high = part(quad[2]) * (1 - at.x) + part(quad[3]) * at.x;
        return low * (1 - at.y) + high * at.y;
    };
    Corner corner;
    corner.position = between([](const Corner& c) { return c.position; });
    corner.texture = between([](const Corner& c) { return c.texture; });
    return corner;
}

void FillSprite::draw() {
    if (!source || share <= 0)
        return;
    Renderer& renderer = Renderer::instance();
    const Color above = renderer.tint;
    Color own = source->color();
    own.a = source->opacity();
    renderer.tint = multiplied(above, own);
    if (shape == EKind::RING)
        drawRing();
    else
        drawBar();
    renderer.tint = above;
}

// Draws a fan of triangles around the midpoint, clockwise from the top, with a vertex in each corner that it passes.
void FillSprite::drawRing() {
    constexpr float circle = 6.2831853f;
    const float end = share / 100 * circle;
    // Returns where a ray from the midpoint leaves the unit square. The angle is clockwise from the top.
    const auto edge = [&](float angle) {
        const Vec2 way{reversed ? -std::sin(angle) : std::sin(angle), std::cos(angle)};
        // The distance to the side that the ray approaches. A ray parallel to that side gets a
        // huge distance, so that the other axis decides.
        const float x = way.x > 1e-6f ? (1 - middle.x) / way.x : way.x < -1e-6f ? -middle.x / way.x : 1e9f;
        const float y = way.y > 1e-6f ? (1 - middle.y) / way.y : way.y < -1e-6f ? -middle.y / way.y : 1e9f;
        return middle + way * std::min(x, y);
    };
    std::array<float, 4> passed;
    constexpr std::array squareCorners{Vec2{1, 1}, Vec2{1, 0}, Vec2{0, 0}, Vec2{0, 1}};
    for (size_t i = 0; i < passed.size(); ++i) {
        const Vec2 way = squareCorners[i] - middle;
        // Uses the same angles as edge(), mirrored if reversed. With a centred midpoint, the
        // corners are at 45, 135, 225 and 315 degrees.
        const float angle = std::atan2(reversed ? -way.x : way.x, way.y);
        passed[i] = angle < 0 ? angle + circle : angle;
    }
    std::sort(passed.begin(), passed.end());

    // At most the midpoint, the start, four corners and the end, which make five triangles. For 25
    // percent around the centre, the vertices are (0.5, 0.5), (0.5, 1), (1, 1) and (1, 0.5).
    std::array<Corner, 7> corners;
    size_t used = 0;
    corners[used++] = cornerAt(middle);
    corners[used++] = cornerAt(edge(0));
    for (const float angle : passed)
        if (angle < end)
            corners[used++] = cornerAt(edge(angle));
    corners[used++] = cornerAt(edge(end));
    std::array<uint16_t, 15> indices;
    size_t indexCount = 0;
    for (size_t i = 2; i < used; ++i)
        for (const size_t corner : {size_t{0}, i - 1, i})
            indices[indexCount++] = static_cast<uint16_t>(corner);
    source->drawCorners(std::span(corners).first(used), std::span(indices).first(indexCount));
}

void FillSprite::drawBar() {
    const float part = share / 100;
    // The bar grows from its start to both sides in proportion to the room there. At 40 percent, a
    // start of 0 gives 0 to 0.4, 0.5 gives 0.3 to 0.7, and 1 gives 0.6 to 1. Without growth, an
    // axis is shown in full.
    const auto range = [&](float start, float grows) {
        return grows > 0 ? std::pair{start * (1 - part), start * (1 - part) + part} : std::pair{0.f, 1.f};
    };
    const auto [left, right] = range(middle.x, growth.x);
    const auto [bottom, top] = range(middle.y, growth.y);
    const std::array corners{cornerAt({left, bottom}), cornerAt({right, bottom}), cornerAt({left, top}),
                             cornerAt({right, top})};
    source->drawCorners(corners, quadIndices);
}

} // namespace engine
