#pragma once

#include "engine/core/Size.h"
#include "engine/core/Vec2.h"
#include "engine/drawing/Fonts.h"

namespace engine {

// Text that is divided into lines, with the position of each piece.
struct TextLayout {
    struct Placed {
        const TextPiece* piece;
        // Start of the piece on its baseline, relative to the upper left corner of the text, y up.
        Vec2 pen;
        int line;
    };
    std::vector<Placed> pieces;
    std::vector<float> lineWidths;
    Size size;

    // Breaks lines that are wider than `width` at a space, or within a word if it's too long. A width of 0 means no
    // limit.
    void layOut(const Font& font, float fontSize, std::string_view text, float width);

private:
    void placeLine(const Font& font, float fontSize, size_t first, size_t last);

    std::vector<const TextPiece*> cut;
};

} // namespace engine
