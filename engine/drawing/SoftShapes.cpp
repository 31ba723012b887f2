#include "engine/drawing/SoftShapes.h"

#include "engine/drawing/Pixels.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/SliceSprite.h"

namespace engine {

namespace {

constexpr int diameter = 64;

// Returns a white disc with a soft edge.
Pixels disc() {
    Pixels pixels;
    pixels.width = pixels.height = diameter;
    for (int y = 0; y < diameter; ++y)
        for (int x = 0; x < diameter; ++x) {
            constexpr float radius = diameter / 2.f;
            const float distance =
                std::hypot(static_cast<float>(x) + 0.5f - radius, static_cast<float>(y) + 0.5f - radius);
            const float covered = std::clamp((radius - distance) / 4, 0.f, 1.f);
            pixels.data.insert(pixels.data.end(), {255, 255, 255, static_cast<uint8_t>(covered * 255)});
        }
    return pixels;
}

} // namespace

void drawPill(const Rect& rect, Color color) {
    static const auto& sprite = *new RefPtr<SliceSprite>([] {
        auto made = SliceSprite::create();
        made->setTexture(Texture::create(disc()));
        constexpr int border = diameter / 2 - 1;
        made->setSlice({border, border, 2, 2});
        made->setAnchor({0, 0});
        return made;
    }());
    // Draw the bar at the disc's own height and scale it, since a SliceSprite doesn't change the size of the round
    // ends.
    const float thickness = std::min(rect.width, rect.height);
    if (thickness <= 0 || color.a == 0)
        return;
    const float scale = thickness / diameter;
    sprite->setSize({rect.width / scale, rect.height / scale});
    sprite->setScale(scale);
    sprite->setPosition(rect.origin());
    sprite->setColor(color);
    sprite->setOpacity(color.a);
    Renderer::instance().drawPart(sprite);
}

} // namespace engine
