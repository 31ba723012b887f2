#pragma once

#include "engine/core/Rect.h"

namespace engine {

// Affine transform: x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // Returns the box around the transformed rectangle.
    Rect apply(const Rect& rect) const;
    // The result applies the inner transform first, then this one.
    constexpr Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // If there is no inverse (with a scale of 0), the result moves every point far off the screen.
    Transform inverse() const;
};

} // namespace engine
