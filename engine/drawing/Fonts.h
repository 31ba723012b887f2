#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

class FontFace;

// What is measured and drawn as one: a letter, or a whole word of a script whose letters join.
struct TextPiece {
    std::string text;
    const FontFace* face = nullptr;
    float advance = 0;   // in ems
    char32_t letter = 0; // 0 for a word
    bool rightToLeft = false;
    const char* script = "Latn"; // how its letters join, by its four-letter code
};

// The fonts that stand in for one font path: the first that has a letter draws it. Measures are in ems, that is for a
// font size of 1. Main thread only.
class Font {
public:
    // An empty or unknown path gives the default font. It lives as long as the process.
    static const Font& of(const std::string& path);

    float ascent() const;
    float lineHeight() const;

    // Cuts a text into its pieces. Spaces and line ends are pieces of their own; invalid UTF-8 shows a substitute.
    void cut(std::string_view text, std::vector<const TextPiece*>& pieces) const;
    // What lies between the two beyond their advances.
    float kerning(const TextPiece& left, const TextPiece& right) const;

private:
    // The first file is drawn larger and lower, see FontFace.
    explicit Font(std::vector<std::string> files, float scale = 1, float drop = 0);
    static const Font& ofAmounts();
    // All in this font, and of valid UTF-8.
    void cutLetters(std::string_view text, std::vector<const TextPiece*>& pieces) const;
    const FontFace* faceAt(size_t place) const;
    const TextPiece* piece(std::string_view text, char32_t first, bool isLetter) const;
    const FontFace* faceFor(char32_t letter) const;

    std::vector<std::string> files;
    // Each is opened when the ones before it lack a letter.
    mutable std::vector<const FontFace*> faces;
    const FontFace* main;
    // Draws an amount at the beginning of a text; null where the font does so itself.
    const Font* amounts = nullptr;
    mutable std::unordered_map<std::string, std::unique_ptr<TextPiece>> pieces;
    mutable std::unordered_map<char32_t, const TextPiece*> letters;
    mutable std::unordered_map<uint64_t, float> kernings;
};

} // namespace engine
