/*
 * Draws each piece of text into shared pages, by em size and outline, and remembers where it lies.
 * On a miss, glyph() draws the picture, lets place() reserve room on the last page and copies it
 * there. A full atlas is emptied as a whole, which loses earlier glyphs, so a caller that collects
 * several has to compare generation() before and after, as Label::build does.
 */
#include "engine/drawing/GlyphAtlas.h"

#include "engine/drawing/FontFace.h"
#include "engine/drawing/Fonts.h"
#include "engine/drawing/Renderer.h"

namespace engine {

namespace {

constexpr int pageSize = 1024;
constexpr size_t mostPages = 6;
// Empty pixels around each glyph, so that filtering doesn't mix in its neighbours.
constexpr int gap = 1;

Pixels withGap(const Pixels& image) {
    Pixels result{image.format, image.width + 2 * gap, image.height + 2 * gap, {}};
    const ptrdiff_t row = ptrdiff_t{image.width} * image.channels();
    const ptrdiff_t wideRow = ptrdiff_t{result.width} * image.channels();
    result.data.resize(static_cast<size_t>(wideRow * result.height));
    for (int y = 0; y < image.height; ++y)
        std::copy_n(image.data.begin() + y * row, row,
                    result.data.begin() + (y + gap) * wideRow + ptrdiff_t{gap} * image.channels());
    return result;
}

} // namespace

GlyphAtlas& GlyphAtlas::instance() {
    static auto& atlas = *new GlyphAtlas;
    return atlas;
}

// Flushes first, so that waiting draws can still use the old pages. The row position may stay, as
// place() resets it when there is no page.
void GlyphAtlas::clear() {
    Renderer::instance().flush();
    glyphs.clear();
    pages.clear();
    ++rounds;
}

// Reserves room for a glyph. If all pages are full, clears the whole atlas first.
bool GlyphAtlas::place(int width, int height, int& x, int& y) {
    if (width > pageSize || height > pageSize)
        return false;
    // With rowX at 1000, a glyph 40 wide would end at 1040, beyond 1024, so it starts a new row.
    if (rowX + width > pageSize) {
        rowX = 0;
        rowY += rowHeight;
        rowHeight = 0;
    }
    if (pages.empty() || rowY + height > pageSize) {
        if (pages.size() == mostPages)
            clear();
        pages.push_back(Texture::createBlank(pageSize, pageSize));
        rowX = rowY = rowHeight = 0;
    }
    x = rowX;
    y = rowY;
    rowX += width;
    rowHeight = std::max(rowHeight, height);
    return true;
}

const Glyph& GlyphAtlas::glyph(const TextPiece& piece, Vec2 pixelSize, int outline) {
    const Key key{&piece, static_cast<int>(std::lround(pixelSize.x * 64)),
                  static_cast<int>(std::lround(pixelSize.y * 64)), outline};
    const auto known = glyphs.find(key);
    if (known != glyphs.end())
        return known->second;

    Glyph glyph;
    const FontFace::Image image = piece.face ? piece.face->draw(piece, pixelSize, outline) : FontFace::Image{};
    int x = 0, y = 0;
    const int width = image.pixels.width, height = image.pixels.height;
    if (!image.pixels.empty() && place(width + 2 * gap, height + 2 * gap, x, y)) {
        glyph.page = pages.back();
        glyph.page->fill(x, y, withGap(image.pixels));
        // Use half a pixel more on each side, for smooth edges if the text is rotated or lies between pixels.
        constexpr float soft = 0.5f;
        const auto share = [](float pixels) { return pixels / pageSize; };
        // A picture 20 wide at x = 10 starts at 11, after its gap. The part from 10.5 to 31.5 is
        // used.
        glyph.texture = {share(static_cast<float>(x + gap) - soft), share(static_cast<float>(y + gap) - soft),
                         share(static_cast<float>(width) + 2 * soft), share(static_cast<float>(height) + 2 * soft)};
        glyph.offset = image.offset - Vec2{soft, soft};
        glyph.size = {static_cast<float>(width) + 2 * soft, static_cast<float>(height) + 2 * soft};
        glyph.colored = piece.face->isColored();
    }
    // Pieces without a picture are stored too, so they aren't drawn again. `known` can't be
    // reused, since place() may have emptied the map.
    return glyphs[key] = glyph;
}

} // namespace engine
