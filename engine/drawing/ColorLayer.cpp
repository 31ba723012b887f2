/*
 * Draws the node's area as a single quad without a texture, in the renderer's current tint and
 * transform.
 */
#include "engine/drawing/ColorLayer.h"

#include "engine/drawing/Renderer.h"

#include <GLES2/gl2.h>

namespace engine {

RefPtr<ColorLayer> ColorLayer::create(Color color, Size size) {
    auto layer = make<ColorLayer>();
    if (!layer->init())
        return nullptr;
    layer->setColor(color);
    layer->setOpacity(color.a);
    // A zero size means that none was given, so the layer keeps the one from init().
    if (size != Size{})
        layer->setSize(size);
    return layer;
}

void ColorLayer::draw() {
    Renderer& renderer = Renderer::instance();
    if (renderer.tint.a == 0)
        return;
    // The blend factor GL_ONE expects colours already multiplied by alpha.
    const Color color = premultiplied(renderer.tint);
    std::array<Vertex, 4> vertices;
    for (size_t i = 0; i < vertices.size(); ++i) {
        // Gives the corners in the order lower left, lower right, upper left, upper right.
        const Vec2 point = renderer.transform.apply(Vec2{i % 2 ? size().width : 0, i / 2 ? size().height : 0});
        vertices[i] = {point.x, point.y, 0, 0, color};
    }
    renderer.draw(nullptr, nullptr, GL_ONE, GL_ONE_MINUS_SRC_ALPHA, vertices, quadIndices);
}

} // namespace engine
