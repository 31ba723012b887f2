#include "engine/drawing/TextLayout.h"

#include "engine/drawing/FontFace.h"

namespace engine {

namespace {

bool isSpace(const TextPiece& piece) {
    return piece.letter == ' ' || piece.letter == '\t';
}
// Returns true for Chinese and Japanese letters, since these texts have no spaces to break at.
bool breaksAnywhere(const TextPiece& piece) {
    return piece.letter >= 0x2e80 && piece.letter < 0xf000;
}

} // namespace

void TextLayout::layOut(const Font& font, float fontSize, std::string_view text, float width) {
    pieces.clear();
    lineWidths.clear();
    cut.clear();
    font.cut(text, cut);

    size_t first = 0;
    while (first < cut.size()) {
        // Find the end of the line: the text's own line end, or the last possible break before the line gets too wide.
        size_t last = first, next = first;
        size_t lastBreak = 0, afterBreak = 0;
        float reached = 0;
        for (;; ++last) {
            if (last == cut.size() || cut[last]->letter == '\n') {
                next = std::min(last + 1, cut.size());
                break;
            }
            const TextPiece& piece = *cut[last];
            reached += piece.advance * fontSize;
            if (last > first)
                reached += FontFace::kerning(*cut[last - 1], piece) * fontSize;
            if (isSpace(piece)) {
                lastBreak = last;
                afterBreak = last + 1;
                continue;
            }
            if (width > 0 && reached > width + 0.01f && last > first) {
                last = afterBreak > first ? lastBreak : last;
                next = afterBreak > first ? afterBreak : last;
                break;
            }
            if (breaksAnywhere(piece))
                lastBreak = afterBreak = last + 1;
        }
        placeLine(font, fontSize, first, last);
        // A line end at the end of the text adds an empty line.
        if (next == cut.size() && last < next && cut[last]->letter == '\n')
            lineWidths.push_back(0);
        first = next;
    }
    size.width = lineWidths.empty() ? 0 : *std::max_element(lineWidths.begin(), lineWidths.end());
    size.height = font.lineHeight() * fontSize * static_cast<float>(std::max<size_t>(lineWidths.size(), 1));
}

void TextLayout::placeLine(const Font& font, float fontSize, size_t first, size_t last) {
    // Reverse the order of consecutive right-to-left words, including the spaces between them.
    const auto begin = cut.begin() + static_cast<ptrdiff_t>(first), end = cut.begin() + static_cast<ptrdiff_t>(last);
    for (auto start = begin; start != end;) {
        if (!(*start)->rightToLeft) {
            ++start;
            continue;
        }
        auto stop = start + 1;
        for (auto at = stop; at != end && ((*at)->rightToLeft || isSpace(**at)); ++at)
            if ((*at)->rightToLeft)
                stop = at + 1;
        std::reverse(start, stop);
        start = stop;
    }

    const int line = static_cast<int>(lineWidths.size());
    const float base = -(static_cast<float>(line) * font.lineHeight() + font.ascent()) * fontSize;
    float x = 0;
    for (size_t i = first; i < last; ++i) {
        if (i > first)
            x += FontFace::kerning(*cut[i - 1], *cut[i]) * fontSize;
        if (!isSpace(*cut[i]))
            pieces.push_back({cut[i], {x, base}, line});
        x += cut[i]->advance * fontSize;
    }
    lineWidths.push_back(x);
}

} // namespace engine
