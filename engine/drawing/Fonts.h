#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

class FontFace;

// Part of a text that is measured and drawn as a unit: a letter with its accents, or a whole word in a script whose
// letters join.
struct TextPiece {
    std::string text;
    const FontFace* face = nullptr;
    float advance = 0;   // in ems
    char32_t letter = 0; // 0 if the piece has several
    bool rightToLeft = false;
    const char* script = "Latn"; // four-letter code of the script, which determines how letters join
};

// Font files for one font path. Each letter is drawn by the first file that has it. Measures are in ems, that is, for a
// font size of 1. Main thread only.
class Font {
public:
    // Returns the default font for an empty or unknown path. Fonts are never destroyed.
    static const Font& of(const std::string& path);

    float ascent() const;
    float lineHeight() const;

    // Splits a text and appends its pieces to the list. Spaces and line ends are separate pieces. Invalid UTF-8 is
    // replaced by U+FFFD.
    void cut(std::string_view text, std::vector<const TextPiece*>& pieces) const;

private:
    // `scale` and `drop` are for the first file, see FontFace::open.
    explicit Font(std::vector<std::string> files, float scale = 1, float drop = 0);
    static const Font& ofAmounts();
    // Like cut(), but needs valid UTF-8 and doesn't use the font for amounts.
    void cutLetters(std::string_view text, std::vector<const TextPiece*>& pieces) const;
    const FontFace* faceAt(size_t place) const;
    const TextPiece* piece(std::string_view text, char32_t first, bool isLetter) const;
    const FontFace* faceFor(char32_t letter) const;

    std::vector<std::string> files;
    // One for each file. A file is opened only if the files before it lack a letter.
    mutable std::vector<const FontFace*> faces;
    const FontFace* main;
    // The font in which amounts such as "$1,234" are drawn instead. Null if they are drawn in this one.
    const Font* amounts = nullptr;
    mutable std::unordered_map<std::string, std::unique_ptr<TextPiece>> pieces;
    mutable std::unordered_map<char32_t, const TextPiece*> letters;
};

} // namespace engine
