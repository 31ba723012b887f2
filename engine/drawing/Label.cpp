#include "engine/drawing/Label.h"

#include "engine/drawing/GlyphAtlas.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/TextLayout.h"

#include <GLES2/gl2.h>

namespace engine {

namespace {

// Which colour a letter's quad gets.
enum class ELayer : uint8_t { SHADOW, EDGE, TEXT, PICTURE };

// Lower left corner and size of a quad, in the label's space.
struct Quad {
    Texture* page;
    Rect place;
    Rect texture;
    ELayer layer;
};

} // namespace

struct Label::Drawn {
    TextLayout layout;
    std::vector<Quad> quads;
    // For what the quads were made; 0 = not at all.
    float scale = 0;
    float lastWanted = 0;
    int generation = 0;
};

Label::Label() : drawn(std::make_unique<Drawn>()) {
    setAnchor({0.5f, 0.5f});
}
Label::~Label() = default;

RefPtr<Label> Label::create(const std::string& text, const std::string& font, float fontSize) {
    auto label = make<Label>();
    if (!label->init())
        return nullptr;
    label->text = text;
    label->fontPath = font;
    label->pointSize = fontSize;
    label->changed();
    return label;
}

void Label::setString(const std::string& string) {
    if (text == string)
        return;
    text = string;
    changed();
}
void Label::setFont(const std::string& path) {
    fontPath = path;
    changed();
}
void Label::setFontSize(float size) {
    pointSize = std::max(size, 0.f);
    changed();
}
void Label::setOutline(const Outline& outline) {
    edge = outline;
    drawn->scale = 0;
}
void Label::setShadow(const Shadow& shadow) {
    drop = shadow;
    drawn->scale = 0;
}
void Label::setAlign(EAlign align) {
    horizontal = align;
    drawn->scale = 0;
}
void Label::setVerticalAlign(EVerticalAlign align) {
    vertical = align;
    drawn->scale = 0;
}
void Label::setDimensions(Size size) {
    if (box == size)
        return;
    box = size;
    changed();
}
void Label::setWrap(bool wrap) {
    wraps = wrap;
    changed();
}
void Label::setMaxWidth(float width) {
    widest = width;
    changed();
}
void Label::setGrowHeight(bool grow) {
    grows = grow;
    changed();
}

void Label::setSize(Size) {}

void Label::copyText(const Label& from) {
    text = from.text;
    fontPath = from.fontPath;
    pointSize = from.pointSize;
    edge = from.edge;
    drop = from.drop;
    horizontal = from.horizontal;
    vertical = from.vertical;
    box = from.box;
    wraps = from.wraps;
    widest = from.widest;
    grows = from.grows;
    changed();
}

Size Label::renderedSize() const {
    return drawn->layout.size;
}

float Label::baseLine() const {
    const Font& font = Font::of(fontPath);
    return (font.lineHeight() - font.ascent()) * pointSize;
}

void Label::changed() {
    const float width = !wraps ? 0 : box.width > 0 ? box.width : widest;
    drawn->layout.layOut(Font::of(fontPath), pointSize, text, width);
    drawn->scale = 0;
    const Size natural = drawn->layout.size;
    Node::setSize({box.width > 0 ? box.width : natural.width, box.height > 0 && !grows ? box.height : natural.height});
}

// Letters are as sharp as the screen allows. While a text grows or shrinks it keeps its letters, so that an animation
// does not draw them anew for each frame; once it rests they fit again.
float Label::chooseScale() {
    const Renderer& renderer = Renderer::instance();
    const Transform& t = renderer.transform;
    const float unit = renderer.pixelsPerUnit();
    const float wanted = std::max(std::hypot(t.a, t.b), std::hypot(t.c, t.d)) * unit;
    const bool rests = std::abs(wanted - drawn->lastWanted) < 0.001f * unit;
    drawn->lastWanted = wanted;
    if (wanted <= 0)
        return 0;
    const float ratio = drawn->scale > 0 ? wanted / drawn->scale : 0;
    if (ratio > 0.99f && ratio < 1.01f)
        return drawn->scale;
    if (rests)
        return wanted;
    return ratio > 0.25f && ratio < 2 ? drawn->scale : std::max(wanted, unit);
}

void Label::build(float scale) {
    GlyphAtlas& atlas = GlyphAtlas::instance();
    const TextLayout& layout = drawn->layout;
    const Size natural = layout.size;
    const float room = size().height - natural.height;
    const float top = size().height - (vertical == EVerticalAlign::TOP      ? 0
                                       : vertical == EVerticalAlign::CENTER ? room / 2
                                                                            : room);
    const float pixelSize = std::min(pointSize * scale, 500.f);
    const float unit = pointSize > 0 ? pixelSize / pointSize : 1;
    const int edgePixels = edge.width > 0 ? std::max(1, static_cast<int>(std::lround(edge.width * unit))) : 0;

    // Once more when the atlas ran full on the way and threw the first letters away.
    for (int attempt = 0; attempt < 2; ++attempt) {
        drawn->quads.clear();
        drawn->generation = atlas.generation();
        const auto add = [&](ELayer layer, int outline, Vec2 offset) {
            for (const TextLayout::Placed& placed : layout.pieces) {
                const Glyph& glyph = atlas.glyph(*placed.piece, pixelSize, outline);
                if (!glyph.page)
                    continue;
                const float lineRoom = size().width - layout.lineWidths[static_cast<size_t>(placed.line)];
                const float left = horizontal == EAlign::LEFT     ? 0
                                   : horizontal == EAlign::CENTER ? lineRoom / 2
                                                                  : lineRoom;
                // Letters stand on whole pixels, as far as the label does.
                const Vec2 pen{std::round((placed.pen.x + left) * unit), std::round((placed.pen.y + top) * unit)};
                const Vec2 corner = (pen + glyph.offset) / unit + offset;
                drawn->quads.push_back({glyph.page.get(),
                                        {corner.x, corner.y, glyph.size.width / unit, glyph.size.height / unit},
                                        glyph.texture,
                                        layer == ELayer::TEXT && glyph.colored ? ELayer::PICTURE : layer});
            }
        };
        if (drop.color.a > 0)
            add(ELayer::SHADOW, edgePixels, drop.offset);
        if (edgePixels > 0)
            add(ELayer::EDGE, edgePixels, {});
        add(ELayer::TEXT, 0, {});
        if (drawn->generation == atlas.generation())
            break;
    }
    drawn->scale = scale;
}

void Label::draw() {
    Renderer& renderer = Renderer::instance();
    if (!renderer.isDrawing() || renderer.tint.a == 0 || text.empty())
        return;
    const float scale = chooseScale();
    if (scale <= 0)
        return;
    if (scale != drawn->scale || drawn->generation != GlyphAtlas::instance().generation())
        build(scale);

    const Color own = renderer.tint;
    const auto faded = [&](Color c) { return premultiplied({c.r, c.g, c.b, static_cast<uint8_t>(c.a * own.a / 255)}); };
    const std::array colors{faded(drop.color), faded(edge.color), premultiplied(own), faded(Color::white)};
    Transform map = renderer.transform;
    if (map.b == 0 && map.c == 0) {
        // An unturned text starts on a whole pixel, else all its edges would be soft.
        const float unit = renderer.pixelsPerUnit();
        map.tx = std::round(map.tx * unit) / unit;
        map.ty = std::round(map.ty * unit) / unit;
    }
    for (const Quad& quad : drawn->quads) {
        std::array<Vertex, 4> vertices;
        const Color color = colors[static_cast<size_t>(quad.layer)];
        for (size_t i = 0; i < vertices.size(); ++i) {
            const bool right = i % 2, upper = i / 2;
            const Vec2 point =
                map.apply(Vec2{right ? quad.place.right() : quad.place.x, upper ? quad.place.top() : quad.place.y});
            vertices[i] = {point.x, point.y, right ? quad.texture.right() : quad.texture.x,
                           upper ? quad.texture.y : quad.texture.top(), color};
        }
        renderer.draw(quad.page, nullptr, GL_ONE, GL_ONE_MINUS_SRC_ALPHA, vertices, quadIndices);
    }
}

} // namespace engine
