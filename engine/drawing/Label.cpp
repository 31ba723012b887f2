#include "engine/drawing/Label.h"

#include "engine/actions/ActionRunner.h"
#include "engine/drawing/GlyphAtlas.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/TextLayout.h"

#include <GLES2/gl2.h>

namespace engine {

namespace {

constexpr float largestLetter = 500; // in pixels

// Determines the colour of a letter's quad. PICTURE is for emojis, which have colours of their own.
enum class ELayer : uint8_t { SHADOW, EDGE, TEXT, PICTURE };

// One letter. `place` is in the label's coordinates.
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
    // Pixels per unit for which the quads were created, or 0 if they are outdated.
    Vec2 scale;
    Vec2 lastWanted;
    Vec2 lastPlace;
    // Whether it was in the same place in the last two frames that moved decorations.
    bool isAtRest = false;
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
    drawn->scale = {};
}
void Label::setShadow(const Shadow& shadow) {
    drop = shadow;
    drawn->scale = {};
}
void Label::setAlign(EAlign align) {
    horizontal = align;
    drawn->scale = {};
}
void Label::setVerticalAlign(EVerticalAlign align) {
    vertical = align;
    drawn->scale = {};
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
    drawn->scale = {};
    const Size natural = drawn->layout.size;
    Node::setSize({box.width > 0 ? box.width : natural.width, box.height > 0 && !grows ? box.height : natural.height});
}

// Chooses the letters' resolution, in pixels per unit. Usually it's that of the screen. While the text grows or
// shrinks, it keeps its letters, since an animation would otherwise need new ones in each frame.
Vec2 Label::chooseScale() {
    const Renderer& renderer = Renderer::instance();
    const Vec2 wanted = renderer.pixelsPerNodeUnit();
    const Vec2 old = drawn->scale;
    const Vec2 before = std::exchange(drawn->lastWanted, wanted);
    const auto isNear = [&](Vec2 other, float share) {
        return std::abs(wanted.x - other.x) <= share * wanted.x && std::abs(wanted.y - other.y) <= share * wanted.y;
    };
    if (isNear(old, 0.01f))
        return old;
    if (isNear(before, 0.001f) && (old.y <= 0 || !ActionRunner::instance().hasSkippedDecorations()))
        return wanted;
    // The text is growing or shrinking. Replace its letters only if they are far too small or too large.
    if (old.y > 0 && wanted.y < 2 * old.y && wanted.y > old.y / 4)
        return old;
    const Vec2 usual = renderer.pixelsPerUnit();
    return wanted.y < usual.y ? usual : wanted;
}

void Label::build(Vec2 scale) {
    GlyphAtlas& atlas = GlyphAtlas::instance();
    const TextLayout& layout = drawn->layout;
    const Size natural = layout.size;
    const float room = size().height - natural.height;
    const float top = size().height - (vertical == EVerticalAlign::TOP      ? 0
                                       : vertical == EVerticalAlign::CENTER ? room / 2
                                                                            : room);
    // Larger letters wouldn't fit into the atlas, so they are stretched.
    const float most = largestLetter / std::max(pointSize, 1.f);
    const Vec2 unit{std::min(scale.x, most), std::min(scale.y, most)};
    const Vec2 pixelSize = unit * pointSize;
    const int edgePixels = edge.width > 0 ? std::max(1, static_cast<int>(std::lround(edge.width * unit.y))) : 0;

    // Try again if the atlas was full and has been cleared meanwhile, since the first letters are lost then.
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
                // Place letters on whole pixels, relative to the label.
                const Vec2 pen{std::round((placed.pen.x + left) * unit.x), std::round((placed.pen.y + top) * unit.y)};
                const Vec2 corner = pen + glyph.offset;
                drawn->quads.push_back({glyph.page.get(),
                                        {corner.x / unit.x + offset.x, corner.y / unit.y + offset.y,
                                         glyph.size.width / unit.x, glyph.size.height / unit.y},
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
        // If the second attempt fails too, the atlas is too small for the text. Draw nothing rather than wrong letters.
        drawn->quads.clear();
    }
    drawn->scale = scale;
}

void Label::draw() {
    Renderer& renderer = Renderer::instance();
    if (!renderer.isDrawing() || renderer.tint.a == 0 || text.empty())
        return;
    const Vec2 scale = chooseScale();
    if (scale.x <= 0 || scale.y <= 0)
        return;
    if (scale != drawn->scale || drawn->generation != GlyphAtlas::instance().generation())
        build(scale);

    const Color own = renderer.tint;
    const auto faded = [&](Color c) { return premultiplied({c.r, c.g, c.b, static_cast<uint8_t>(c.a * own.a / 255)}); };
    const std::array colors{faded(drop.color), faded(edge.color), premultiplied(own), faded(Color::white)};
    Transform map = renderer.transform;
    const Vec2 corner{map.tx, map.ty};
    const bool isSamePlace = std::exchange(drawn->lastPlace, corner) == corner;
    if (!isSamePlace || !ActionRunner::instance().hasSkippedDecorations())
        drawn->isAtRest = isSamePlace;
    if (drawn->isAtRest && map.b == 0 && map.c == 0) {
        // Align a text at rest with whole pixels, for sharp edges. Don't align a moving one, since it would tremble.
        const Vec2 unit = renderer.pixelsPerUnit();
        map.tx = std::round(map.tx * unit.x) / unit.x;
        map.ty = std::round(map.ty * unit.y) / unit.y;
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
