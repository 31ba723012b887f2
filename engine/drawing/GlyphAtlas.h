#pragma once

#include "engine/core/Rect.h"
#include "engine/drawing/Texture.h"

#include <unordered_map>
#include <vector>

namespace engine {

struct TextPiece;

// Place of a piece of text in the atlas. Offset and size are in pixels.
struct Glyph {
    RefPtr<Texture> page; // null if nothing is visible
    Rect texture;         // 0 to 1, from the top left
    Vec2 offset;          // from the pen to the lower left corner
    Size size;
    bool colored = false;
};

// Pictures of all letters that were drawn recently. They share a few large textures, so that one draw call can show
// many texts.
class GlyphAtlas {
public:
    static GlyphAtlas& instance();

    // Returns the place of a piece. If the atlas doesn't have it yet, it's drawn there first. pixelSize is the width
    // and height of an em in pixels.
    const Glyph& glyph(const TextPiece& piece, Vec2 pixelSize, int outline);
    void clear();
    // A number that increases whenever the atlas is cleared, for example because it was full. Earlier glyphs are
    // invalid then.
    int generation() const { return rounds; }

private:
    GlyphAtlas() = default;
    bool place(int width, int height, int& x, int& y);

    struct Key {
        const TextPiece* piece;
        int width, height; // of an em, in 1/64 pixels
        int outline;
        bool operator==(const Key&) const = default;
    };
    struct Hash {
        size_t operator()(const Key& key) const {
            return std::hash<const void*>()(key.piece) ^
                   static_cast<size_t>((key.width * 31 + key.height) * 31 + key.outline) * 0x9e3779b9u;
        }
    };
    std::unordered_map<Key, Glyph, Hash> glyphs;
    std::vector<RefPtr<Texture>> pages;
    // The last page is filled in rows: the next free place in the current row, and the row's height.
    int rowX = 0, rowY = 0, rowHeight = 0;
    int rounds = 0;
};

} // namespace engine
