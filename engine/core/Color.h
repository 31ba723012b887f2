#pragma once

#include <cstdint>

namespace engine {

// Red, green, blue and opacity, 8 bits each. Not premultiplied.
struct Color {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;
    uint8_t a = 255;

    constexpr bool operator==(const Color&) const = default;

    static const Color white;
    static const Color black;
};

inline constexpr Color Color::white{255, 255, 255, 255};
inline constexpr Color Color::black{0, 0, 0, 255};

} // namespace engine
