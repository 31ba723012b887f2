#include "engine/drawing/Sprite.h"

#include "engine/drawing/Renderer.h"
#include "engine/drawing/Textures.h"

#include <GLES2/gl2.h>

namespace engine {

namespace {

// If a picture is drawn below this fraction of its own size, it needs smaller versions to look smooth.
constexpr float smallScale = 0.6f;

} // namespace

Sprite::Sprite() : blendSource(GL_ONE), blendDestination(GL_ONE_MINUS_SRC_ALPHA) {
    setAnchor({0.5f, 0.5f});
}

RefPtr<Sprite> Sprite::create() {
    return makeAndInit<Sprite>();
}

RefPtr<Sprite> Sprite::create(const std::string& path) {
    auto sprite = make<Sprite>();
    return sprite->initWithFile(path) ? sprite : nullptr;
}

RefPtr<Sprite> Sprite::create(const RefPtr<Texture>& texture) {
    auto sprite = make<Sprite>();
    if (!texture || !sprite->init())
        return nullptr;
    sprite->setTexture(texture);
    return sprite;
}

bool Sprite::init() {
    return Node::init();
}

bool Sprite::initWithFile(const std::string& file) {
    return init() && setImage(file);
}

bool Sprite::setImage(const std::string& file) {
    const RefPtr<Texture> loaded = textures().load(file);
    if (!loaded)
        return false;
    path = file;
    setTexture(loaded);
    return true;
}

bool Sprite::setImageOrBox(const std::string& file, Size boxSize) {
    if (setImage(file))
        return true;
    if (picture)
        return false;
    path = file;
    placeholder = true;
    setTextureRect({0, 0, boxSize.width, boxSize.height});
    return false;
}

void Sprite::setTexture(const RefPtr<Texture>& texture) {
    if (!texture)
        return;
    picture = texture;
    placeholder = false;
    setTextureRect({0, 0, picture->size().width, picture->size().height});
}

void Sprite::setBlend(uint32_t source, uint32_t destination) {
    blendSource = source;
    blendDestination = destination;
}

void Sprite::setProgram(const RefPtr<Program>& program) {
    shaders = program;
}

void Sprite::setFlippedX(bool flipped) {
    if (flipX == flipped)
        return;
    flipX = flipped;
    std::swap(quad[0].texture, quad[1].texture);
    std::swap(quad[2].texture, quad[3].texture);
}

void Sprite::copyPicture(const Sprite& from) {
    path = from.path;
    picture = from.picture;
    placeholder = from.placeholder;
    shaders = from.shaders;
    blendSource = from.blendSource;
    blendDestination = from.blendDestination;
    flipX = from.flipX;
    if (picture || placeholder)
        setTextureRect(from.shownPart);
}

void Sprite::setTextureRect(const Rect& rect) {
    shownPart = rect;
    setVertexRect(rect);
    setTextureCoords(rect);
    setBatchNode(nullptr);
}

void Sprite::setVertexRect(const Rect& rect) {
    Node::setSize(rect.size());
}

void Sprite::setTextureCoords(const Rect& rect) {
    if (!picture)
        return;
    const Size whole = picture->size();
    float left = rect.x / whole.width, right = rect.right() / whole.width;
    // The rect is counted from the picture's top, so `y` is its upper edge and top() its lower one.
    const float top = rect.y / whole.height, bottom = rect.top() / whole.height;
    if (flipX)
        std::swap(left, right);
    quad[0].texture = {left, bottom};
    quad[1].texture = {right, bottom};
    quad[2].texture = {left, top};
    quad[3].texture = {right, top};
}

void Sprite::setBatchNode(Node*) {
    const Size area = size();
    quad[0].position = {0, 0};
    quad[1].position = {area.width, 0};
    quad[2].position = {0, area.height};
    quad[3].position = {area.width, area.height};
}

void Sprite::setSize(Size wanted) {
    const Size before = size();
    if (wanted == before)
        return;
    Node::setSize(wanted);

    // Scale the existing corners, so that changes by a derived class are kept.
    if (before.width <= 0 || before.height <= 0) {
        Sprite::setBatchNode(nullptr);
        return;
    }
    for (Corner& corner : quad)
        corner.position = {corner.position.x * wanted.width / before.width,
                           corner.position.y * wanted.height / before.height};
}

void Sprite::draw() {
    if (!picture && !placeholder)
        return;
    const Renderer& renderer = Renderer::instance();
    if (picture && renderer.isDrawing()) {
        const float stretched = size().width / std::max(shownPart.width, 1.f);
        const float scale = renderer.pixelsPerNodeUnit().x;
        if (scale * stretched < smallScale && scale > 0)
            picture->smoothWhenSmall();
    }
    if (renderer.transform.b == 0 && renderer.transform.c == 0)
        drawCorners(quad, quadIndices);
    else
        drawSoft();
}

// Fades out the outermost pixel of a rotated picture, whose edges would be jagged otherwise.
void Sprite::drawSoft() {
    const Vec2 unit = Renderer::instance().pixelsPerNodeUnit();
    const float width = (quad[1].position - quad[0].position).length() * unit.x;
    const float height = (quad[2].position - quad[0].position).length() * unit.y;
    if (width < 4 || height < 4) {
        drawCorners(quad, quadIndices);
        return;
    }

    // The quad, half a pixel smaller, and around it a transparent one that is half a pixel larger.
    std::array<Corner, 8> corners;
    const float across = 0.5f / width, along = 0.5f / height;
    for (size_t i = 0; i < 4; ++i) {
        const Corner& besides = quad[i ^ 1];
        const Corner& beyond = quad[i ^ 2];
        const auto inwards = [&](Vec2 at, Vec2 beside, Vec2 above) {
            return (beside - at) * across + (above - at) * along;
        };
        const Vec2 step = inwards(quad[i].position, besides.position, beyond.position);
        const Vec2 texel = inwards(quad[i].texture, besides.texture, beyond.texture);
        corners[i] = {quad[i].position + step, quad[i].texture + texel, quad[i].color};
        corners[i + 4] = {quad[i].position - step, quad[i].texture, {255, 255, 255, 0}};
    }
    static constexpr std::array<uint16_t, 30> indices{0, 1, 2, 2, 1, 3, 0, 4, 1, 1, 4, 5, 1, 5, 3,
                                                      3, 5, 7, 3, 7, 2, 2, 7, 6, 2, 6, 0, 0, 6, 4};
    drawCorners(corners, indices);
}

void Sprite::drawCorners(std::span<const Corner> corners, std::span<const uint16_t> indices) {
    Renderer& renderer = Renderer::instance();
    if (renderer.tint.a == 0)
        return;
    const Color own = placeholder ? multiplied(renderer.tint, missingColor) : renderer.tint;
    std::array<Vertex, 64> vertices;
    const size_t count = std::min(corners.size(), vertices.size());
    for (size_t i = 0; i < count; ++i) {
        const Vec2 point = renderer.transform.apply(corners[i].position);
        const Color color = corners[i].color == Color::white ? own : multiplied(own, corners[i].color);
        vertices[i] = {point.x, point.y, corners[i].texture.x, corners[i].texture.y, premultiplied(color)};
    }
    renderer.draw(picture.get(), shaders.get(), blendSource, blendDestination, std::span(vertices).first(count),
                  indices);
}

} // namespace engine
