#pragma once

#include "engine/core/Vec2.h"
#include "engine/drawing/Pixels.h"

#include <SDL_ttf.h>
#include <string>

namespace engine {

struct TextPiece;

// One installed font file.
class FontFace {
public:
    // Null when it is not installed, which is logged once. A scale makes it larger than the size that is asked for, and
    // a drop, in ems, lowers it.
    static const FontFace* open(const std::string& file, float scale = 1, float drop = 0);

    bool has(char32_t letter) const;
    // In ems.
    float ascent() const { return up; }
    float descent() const { return down; }
    float widthOf(const TextPiece& piece) const;
    float advanceOf(char32_t letter) const;
    // Draws its own colours.
    bool isColored() const { return strike > 0; }

    // What a piece looks like at that size of an em, cut to its ink. The offset goes from the pen on the base line to
    // the lower left corner, in pixels, y up.
    struct Image {
        Pixels pixels;
        Vec2 offset;
    };
    Image draw(const TextPiece& piece, Vec2 pixelSize, int outline) const;

private:
    FontFace() = default;

    std::string path;
    // One stays at the size at which everything is measured, the other changes its size for drawing.
    TTF_Font* measured = nullptr;
    mutable TTF_Font* drawn = nullptr;
    float measuredSize = 0;
    float scale = 1;
    float drop = 0;
    float up = 0;
    float down = 0;
    int strike = 0; // the only size of a font that is made of pictures
};

} // namespace engine
