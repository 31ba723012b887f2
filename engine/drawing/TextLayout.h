#pragma once

#include "engine/core/Size.h"
#include "engine/core/Vec2.h"
#include "engine/drawing/Fonts.h"

namespace engine {

// A text cut into lines, each piece with its place.
struct TextLayout {
    struct Placed {
        const TextPiece* piece;
        // Its start on the base line, from the upper left corner of the text, y up.
        Vec2 pen;
        int line;
    };
    std::vector<Placed> pieces;
    std::vector<float> lineWidths;
    Size size;

    // A width of 0 leaves the lines as they are; else they break at spaces, and a longer word within.
    void layOut(const Font& font, float fontSize, std::string_view text, float width);

private:
    void placeLine(const Font& font, float fontSize, size_t first, size_t last);

    std::vector<const TextPiece*> cut;
};

} // namespace engine
