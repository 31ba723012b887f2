#pragma once

#include "engine/core/Rect.h"
#include "engine/drawing/Texture.h"

#include <unordered_map>
#include <vector>

namespace engine {

struct TextPiece;

// Where a piece of text lies in the atlas. Places and sizes in pixels.
struct Glyph {
    RefPtr<Texture> page; // null for one that shows nothing
    Rect texture;         // 0..1, the top row first
    Vec2 offset;          // from the pen to the lower left corner
    Size size;
    bool colored = false;
};

// The pictures of all letters that were drawn lately, on a few large textures, so that many texts go in one draw call.
class GlyphAtlas {
public:
    static GlyphAtlas& instance();

    // The size of an em in pixels, across and up.
    const Glyph& glyph(const TextPiece& piece, Vec2 pixelSize, int outline);
    // Counts up whenever everything was thrown away, since the pages were full.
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
    // The row that is being filled on the last page.
    int rowX = 0, rowY = 0, rowHeight = 0;
    int rounds = 0;
};

} // namespace engine
