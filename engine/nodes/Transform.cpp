/*
 * Bounds a transformed rectangle by the extremes of its four corners, and inverts a transform
 * through its determinant.
 */
#include "engine/nodes/Transform.h"

namespace engine {

Rect Transform::apply(const Rect& rect) const {
    const std::array corners{apply(rect.origin()), apply(Vec2{rect.right(), rect.y}), apply(Vec2{rect.x, rect.top()}),
                             apply(Vec2{rect.right(), rect.top()})};
    Vec2 low = corners[0];
    Vec2 high = low;
    for (const Vec2 corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Transform Transform::inverse() const {
    const float determinant = a * d - b * c;
    if (determinant == 0)
        return {0, 0, 0, 0, -1e9f, -1e9f};
    // With a scale of 2 and tx = 10, the determinant is 4 and the result has a = 0.5 and tx = -5,
    // which takes 12 back to 1.
    const float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}

} // namespace engine
