/*
 * Turns each shape into coloured triangles when it's added, kept in one list in the node's own
 * coordinates. Rectangles go through polygon, and borders through line. Drawing walks the list in
 * the order of the calls, so later shapes cover earlier ones, and applies the current transform
 * and tint each time.
 */
#include "engine/drawing/Shapes.h"

#include "engine/drawing/Renderer.h"

#include <GLES2/gl2.h>

namespace engine {

namespace {

// Positive if the path a, b, c turns left, zero if it's straight: (0, 0), (1, 0), (1, 1) gives 1.
float turnAt(Vec2 a, Vec2 b, Vec2 c) {
    return (b.x - a.x) * (c.y - b.y) - (b.y - a.y) * (c.x - b.x);
}

} // namespace

RefPtr<Shapes> Shapes::create() {
    return makeAndInit<Shapes>();
}

void Shapes::polygon(const std::vector<Vec2>& points, Color fill, float border, Color borderColor) {
    // Splits the polygon into triangles by ear clipping, which also works for concave ones.
    std::vector<Vec2> rest = points;
    float area = 0;
    for (size_t i = 0; i < rest.size(); ++i) {
        const Vec2 a = rest[i], b = rest[(i + 1) % rest.size()];
        area += a.x * b.y - b.x * a.y;
    }
    // The sum is twice the signed area, negative for clockwise corners. The ear test needs them
    // counterclockwise, where a positive turn means a convex corner.
    if (area < 0)
        std::reverse(rest.begin(), rest.end());
    while (fill.a > 0 && rest.size() >= 3) {
        // If no corner qualifies, the first one is cut off anyway, so each round removes a point
        // and the loop ends.
        size_t ear = 0;
        for (size_t i = 0; i < rest.size(); ++i) {
            const Vec2 a = rest[(i + rest.size() - 1) % rest.size()], b = rest[i], c = rest[(i + 1) % rest.size()];
            // A corner is blocked if it's straight or bends inwards, or if another point lies in
            // or on its triangle. Points equal to one of its corners don't count.
            const bool blocked = turnAt(a, b, c) <= 0 || std::any_of(rest.begin(), rest.end(), [&](Vec2 p) {
                                     return p != a && p != b && p != c && turnAt(a, b, p) >= 0 &&
                                            turnAt(b, c, p) >= 0 && turnAt(c, a, p) >= 0;
                                 });
            if (!blocked) {
                ear = i;
                break;
            }
        }
        triangles.push_back(
            {rest[(ear + rest.size() - 1) % rest.size()], rest[ear], rest[(ear + 1) % rest.size()], fill});
        rest.erase(rest.begin() + static_cast<ptrdiff_t>(ear));
    }

    if (border > 0 && borderColor.a > 0)
        for (size_t i = 0; i < points.size(); ++i)
            line(points[i], points[(i + 1) % points.size()], border, borderColor);
}

void Shapes::rectangle(const Rect& rect, Color fill, float border, Color borderColor) {
    polygon({{rect.x, rect.y}, {rect.right(), rect.y}, {rect.right(), rect.top()}, {rect.x, rect.top()}}, fill, border,
            borderColor);
}

void Shapes::line(Vec2 from, Vec2 to, float width, Color color) {
    const float length = from.distance(to);
    // Without a length there's no direction, and the division below would be by zero.
    if (length <= 0)
        return;
    // Extend the line by half its width at each end, so that the sides of a border meet.
    const Vec2 along = (to - from) * (width / 2 / length);
    // From (0, 0) to (10, 0) with width 4, along is (2, 0) and side is (0, 2), so the bar covers x
    // from -2 to 12 and y from -2 to 2.
    const Vec2 side{-along.y, along.x};
    const Vec2 a = from - along, b = to + along;
    triangles.push_back({a - side, b - side, a + side, color});
    triangles.push_back({a + side, b - side, b + side, color});
}

void Shapes::circle(Vec2 center, float radius, Color fill) {
    // A radius of 5 gives 12 slices, 40 gives 40 and 200 gives 64.
    const int steps = std::clamp(static_cast<int>(radius), 12, 64);
    const auto at = [&](int step) {
        const float angle = 6.2831853f * static_cast<float>(step) / static_cast<float>(steps);
        return center + Vec2{std::cos(angle), std::sin(angle)} * radius;
    };
    for (int i = 0; i < steps; ++i)
        triangles.push_back({center, at(i), at(i + 1), fill});
}

void Shapes::clear() {
    triangles.clear();
}

void Shapes::draw() {
    Renderer& renderer = Renderer::instance();
    constexpr std::array<uint16_t, 3> indices{0, 1, 2};
    for (const Triangle& triangle : triangles) {
        // Tint first, then premultiply, so that the node's opacity also scales the colour
        // channels. GL_ONE as the source factor below relies on it.
        const Color color = premultiplied(multiplied(renderer.tint, triangle.color));
        std::array<Vertex, 3> vertices;
        const std::array places{triangle.a, triangle.b, triangle.c};
        for (size_t i = 0; i < places.size(); ++i) {
            const Vec2 point = renderer.transform.apply(places[i]);
            vertices[i] = {point.x, point.y, 0, 0, color};
        }
        renderer.draw(nullptr, nullptr, GL_ONE, GL_ONE_MINUS_SRC_ALPHA, vertices, indices);
    }
}

} // namespace engine
