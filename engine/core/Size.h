#pragma once

namespace engine {

// Width and height, usually in design units, which are scaled to the screen.
struct Size {
    float width = 0;
    float height = 0;

    constexpr Size operator*(float f) const { return {width * f, height * f}; }
    constexpr bool operator==(const Size&) const = default;
};

} // namespace engine
