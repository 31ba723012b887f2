#pragma once

#include "engine/core/Vec2.h"
#include "engine/drawing/Pixels.h"

#include <SDL_ttf.h>
#include <string>
#include <unordered_map>

namespace engine {

struct TextPiece;

// One installed font file.
class FontFace {
public:
    // Returns null if the file isn't installed, and logs that once. Letters are drawn larger than requested by the
    // factor `scale`, and lower by `drop` ems.
    static const FontFace* open(const std::string& file, float scale = 1, float drop = 0);

    bool has(char32_t letter) const;
    // These measures are in ems, that is, for a font size of 1.
    float ascent() const { return up; }
    float descent() const { return down; }
    float widthOf(const TextPiece& piece) const;
    float advanceOf(char32_t letter) const;
    // Returns the correction of the distance between two adjacent pieces.
    static float kerning(const TextPiece& left, const TextPiece& right);
    // Whether its letters are pictures with colours of their own, such as emojis.
    bool isColored() const { return strike > 0; }

    // The picture of a piece of text, cropped to its visible pixels. The offset leads from the pen position on the
    // baseline to the picture's lower left corner, in pixels, y up. draw() takes the size of an em in pixels.
    struct Image {
        Pixels pixels;
        Vec2 offset;
    };
    Image draw(const TextPiece& piece, Vec2 pixelSize, int outline) const;

private:
    FontFace() = default;

    std::string path;
    // The same font twice: `measured` always keeps the size for measuring, and `drawn` changes its size for drawing.
    TTF_Font* measured = nullptr;
    mutable TTF_Font* drawn = nullptr;
    float measuredSize = 0;
    float scale = 1;
    float drop = 0;
    float up = 0;
    float down = 0;
    // For each pair of letters that was asked for.
    mutable std::unordered_map<uint64_t, float> kernings;
    // The width of each letter between two letters H, and for 0 that of "HH". Needed to compute the kernings.
    mutable std::unordered_map<char32_t, float> widths;
    int strike = 0; // the only size, in pixels, of a font that consists of pictures
};

} // namespace engine
