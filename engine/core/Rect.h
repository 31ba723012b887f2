#pragma once

#include "engine/core/Size.h"
#include "engine/core/Vec2.h"

namespace engine {

// A rectangle, given by its lower left corner and its size.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr Vec2 origin() const { return {x, y}; }
    constexpr Size size() const { return {width, height}; }
    constexpr float right() const { return x + width; }
    constexpr float top() const { return y + height; }
    constexpr Vec2 center() const { return {x + width / 2, y + height / 2}; }
    // Points on the edges are inside.
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
    // Rectangles that only touch do not intersect.
    constexpr bool intersects(const Rect& o) const {
        return x < o.right() && o.x < right() && y < o.top() && o.y < top();
    }
    constexpr bool operator==(const Rect&) const = default;
};

} // namespace engine
