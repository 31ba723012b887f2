#include "engine/drawing/Fonts.h"

#include "engine/drawing/FontFace.h"
#include "engine/files/Files.h"

#include <utf8.h>

namespace engine {

namespace {

// Maps the app's font paths to files that Debian installs. The first row is for all other paths.
struct Row {
    const char* path;
    const char* file;
    bool bold;
    // Whether amounts, such as "$1,234", are drawn in amountFile instead, which is easier to read from a distance.
    bool amounts = false;
};
constexpr Row table[] = {
    {"", "truetype/lato/Lato-Bold.ttf", true},
    {"csd_resources/fonts/Roboto-Regular.ttf", "truetype/lato/Lato-Medium.ttf", false},
    {"csd_resources/fonts/Roboto-Medium.ttf", "truetype/lato/Lato-Heavy.ttf", true, true},
    {"csd_resources/fonts/Roboto-Bold.ttf", "truetype/lato/Lato-Heavy.ttf", true, true},
    {"csd_resources/fonts/Arimo-Bold.ttf", "truetype/lato/Lato-Bold.ttf", true},
    {"csd_resources/fonts/NotoSans-Regular-hindi.ttf", "truetype/noto/NotoSans-Bold.ttf", true},
    {"csd_resources/fonts/Oswald-Medium.ttf", "opentype/league-spartan/LeagueSpartan-SemiBold.otf", true},
    {"csd_resources/fonts/Oswald-Heavy.ttf", "opentype/league-spartan/LeagueSpartan-ExtraBold.otf", true},
    {"csd_resources/fonts/StencilStd.ttf", "opentype/bebas-neue/BebasNeue-Bold.otf", true},
    {"csd_resources/fonts/BebasNeueBold.ttf", "opentype/bebas-neue/BebasNeue-Bold.otf", true},
};

// Font for amounts. Its digits are a third taller than those of the other fonts but narrow, so that they take the same
// width. The drop centres them vertically on the letters next to them.
constexpr const char* amountFile = "opentype/bebas-neue/BebasNeue-Bold.otf";
constexpr float amountScale = 1.4f;
constexpr float amountDrop = 0.11f;

// Fonts for letters that the chosen font lacks, in this order. "%s" is the weight.
constexpr const char* fallbacks[] = {
    "truetype/noto/NotoSans-%s.ttf",         "truetype/noto/NotoSansDevanagari-%s.ttf",
    "truetype/noto/NotoSansArabic-%s.ttf",   "truetype/noto/NotoSansBengali-%s.ttf",
    "truetype/noto/NotoSansTamil-%s.ttf",    "truetype/noto/NotoSansTelugu-%s.ttf",
    "truetype/noto/NotoSansGujarati-%s.ttf", "truetype/noto/NotoSansGurmukhi-%s.ttf",
    "truetype/noto/NotoSansKannada-%s.ttf",  "truetype/noto/NotoSansMalayalam-%s.ttf",
    "truetype/noto/NotoSansHebrew-%s.ttf",   "truetype/noto/NotoSansThai-%s.ttf",
    "truetype/noto/NotoSansSymbols-%s.ttf",  "truetype/noto/NotoSansSymbols2-Regular.ttf",
    "truetype/dejavu/DejaVuSans.ttf",        "truetype/noto/NotoColorEmoji.ttf",
};

constexpr char32_t substitute = 0xfffd;

// Scripts whose letters join, stack or change their order, so that words must be drawn as a whole.
struct Script {
    char32_t first, last;
    const char* code;
    bool rightToLeft = false;
};
constexpr Script joiningScripts[] = {
    {0x590, 0x5ff, "Hebr", true},   {0x600, 0x8ff, "Arab", true},   {0x900, 0x97f, "Deva"},
    {0x980, 0x9ff, "Beng"},         {0xa00, 0xa7f, "Guru"},         {0xa80, 0xaff, "Gujr"},
    {0xb00, 0xb7f, "Orya"},         {0xb80, 0xbff, "Taml"},         {0xc00, 0xc7f, "Telu"},
    {0xc80, 0xcff, "Knda"},         {0xd00, 0xd7f, "Mlym"},         {0xd80, 0xdff, "Sinh"},
    {0xe00, 0xe7f, "Thai"},         {0xe80, 0xeff, "Laoo"},         {0x1000, 0x109f, "Mymr"},
    {0x1780, 0x17ff, "Khmr"},       {0xa8e0, 0xa8ff, "Deva"},       {0xfb1d, 0xfb4f, "Hebr", true},
    {0xfb50, 0xfdff, "Arab", true}, {0xfe70, 0xfefe, "Arab", true},
};
const Script* joiningScript(char32_t c) {
    if (c < joiningScripts[0].first)
        return nullptr;
    const auto* found = std::find_if(std::begin(joiningScripts), std::end(joiningScripts),
                                     [&](const Script& s) { return c >= s.first && c <= s.last; });
    return found == std::end(joiningScripts) ? nullptr : found;
}
// Returns true for emojis. Older symbols are also drawn as emojis if a variation selector follows them.
bool isPicture(char32_t c) {
    return c >= 0x1f000 && c <= 0x1fbff;
}
// Returns true for characters that belong to the one before: accents, joiners, variation selectors and skin tones.
bool isAttached(char32_t c) {
    return (c >= 0x300 && c <= 0x36f) || (c >= 0x20d0 && c <= 0x20ff) || (c >= 0xfe00 && c <= 0xfe0f) ||
           (c >= 0x1f3fb && c <= 0x1f3ff) || (c >= 0xe0020 && c <= 0xe007f) || c == 0x200d;
}
bool isFlagLetter(char32_t c) {
    return c >= 0x1f1e6 && c <= 0x1f1ff;
}
// Returns true for invisible control characters, but not for a line end.
bool isSilent(char32_t c) {
    return (c < 0x20 && c != '\n') || c == 0x7f || c == 0x200b || c == 0x200e || c == 0x200f || c == 0xfeff;
}

// Returns whether a word is an amount, such as "$1,234", "+10%", "430.5K" or "01h:59m": a digit near its beginning, and
// no long group of letters, which would make it a player's name.
bool isAmount(std::string_view word) {
    constexpr size_t longestSign = 3; // bytes
    constexpr int longestUnit = 2;
    const size_t figure = word.find_first_of("0123456789");
    if (figure == std::string_view::npos || figure > longestSign)
        return false;
    int letters = 0;
    return std::ranges::all_of(word, [&letters](char c) {
        const bool isLetter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
        letters = isLetter ? letters + 1 : 0;
        return letters <= longestUnit;
    });
}

// Returns how many bytes at the beginning of a text are an amount: all of "0 / 100K" and "2.7 Lakh", but only the first
// word of "3 players left".
size_t lengthOfAmount(std::string_view text) {
    size_t length = 0;
    for (size_t start = text.find_first_not_of(' '); start < text.size();) {
        const size_t end = std::min(text.find_first_of(" \n", start), text.size());
        const std::string_view word = text.substr(start, end - start);
        if (isAmount(word))
            length = end;
        else if (length == 0 || word != "/")
            break;
        start = end + 1;
    }
    // A short last word is the amount's unit.
    constexpr size_t longestUnit = 6; // with the space before it
    const std::string_view rest = text.substr(length);
    return length > 0 && rest.size() <= longestUnit && rest.rfind(' ') == 0 ? text.size() : length;
}

// Returns the part of a text that is an amount, or an empty string. That is the beginning, such as "3" in "3 players
// left". If the text has a caption, as in "Score: 45", it's the part after the colon, provided that this contains
// nothing else.
std::string_view amountIn(std::string_view text) {
    constexpr std::string_view endOfCaption = ": ";
    const size_t caption = text.find(endOfCaption);
    if (caption == std::string_view::npos)
        return text.substr(0, lengthOfAmount(text));
    const std::string_view rest = text.substr(caption + endOfCaption.size());
    return lengthOfAmount(rest) == rest.size() ? rest : std::string_view{};
}

// Returns the font's path in the folder "fonts" of the app's package, which only phones need, or else where Debian
// installs it.
std::string pathOf(const std::string& file) {
    const std::string packaged = files::fullPath("fonts/" + file);
    return packaged.empty() ? "/usr/share/fonts/" + file : packaged;
}

std::vector<std::string> filesFor(const char* first, bool bold) {
    std::vector<std::string> files{pathOf(first)};
    for (std::string file : fallbacks) {
        const size_t weight = file.find("%s");
        if (weight != std::string::npos)
            file.replace(weight, 2, bold ? "Bold" : "Regular");
        files.push_back(pathOf(file));
    }
    return files;
}

} // namespace

const Font& Font::of(const std::string& path) {
    // Never destroyed, since pieces and labels refer to them.
    static auto& fonts = *new std::map<const Row*, std::unique_ptr<Font>>;
    const auto found =
        std::find_if(std::begin(table), std::end(table), [&](const Row& row) { return row.path == path; });
    const Row* row = found == std::end(table) ? &table[0] : found;
    std::unique_ptr<Font>& font = fonts[row];
    if (!font) {
        font.reset(new Font(filesFor(row->file, row->bold)));
        if (row->amounts)
            font->amounts = &ofAmounts();
    }
    return *font;
}

const Font& Font::ofAmounts() {
    static const auto& font = *new Font(filesFor(amountFile, true), amountScale, amountDrop);
    return font;
}

Font::Font(std::vector<std::string> names, float scale, float drop) : files(std::move(names)), main(nullptr) {
    faces.push_back(FontFace::open(files[0], scale, drop));
    for (size_t i = 0; i < files.size() && !main; ++i)
        main = faceAt(i);
}

float Font::ascent() const {
    return main ? main->ascent() : 0.9f;
}

float Font::lineHeight() const {
    return main ? main->ascent() + main->descent() : 1.2f;
}

const FontFace* Font::faceAt(size_t place) const {
    while (faces.size() <= place)
        faces.push_back(FontFace::open(files[faces.size()]));
    return faces[place];
}

const FontFace* Font::faceFor(char32_t letter) const {
    for (size_t i = 0; i < files.size(); ++i)
        if (const FontFace* face = faceAt(i); face && face->has(letter))
            return face;
    return main;
}

const TextPiece* Font::piece(std::string_view text, char32_t first, bool isLetter) const {
    std::unique_ptr<TextPiece>& known = pieces[std::string(text)];
    if (known)
        return known.get();
    known = std::make_unique<TextPiece>();
    known->text = text;
    known->letter = isLetter ? first : 0;
    if (const Script* script = joiningScript(first)) {
        known->rightToLeft = script->rightToLeft;
        known->script = script->code;
    }
    if (first == '\n')
        return known.get();

    // Emojis use the last font file. So do other symbols if the variation selector U+FE0F follows, which asks for an
    // emoji.
    if (isPicture(first) || text.find("\xef\xb8\x8f") != std::string_view::npos)
        known->face = faceAt(files.size() - 1);
    if (!known->face || !known->face->has(first))
        known->face = faceFor(first);
    if (known->face)
        known->advance = isLetter ? known->face->advanceOf(first) : known->face->widthOf(*known);
    return known.get();
}

void Font::cut(std::string_view text, std::vector<const TextPiece*>& result) const {
    std::string mended;
    if (!utf8::is_valid(text.begin(), text.end())) {
        utf8::replace_invalid(text.begin(), text.end(), std::back_inserter(mended), substitute);
        text = mended;
    }
    const std::string_view amount = amounts ? amountIn(text) : std::string_view{};
    if (amount.empty()) {
        cutLetters(text, result);
        return;
    }
    const auto before = static_cast<size_t>(amount.data() - text.data());
    cutLetters(text.substr(0, before), result);
    amounts->cutLetters(amount, result);
    cutLetters(text.substr(before + amount.size()), result);
}

void Font::cutLetters(std::string_view text, std::vector<const TextPiece*>& result) const {
    const char* at = text.data();
    const char* const end = at + text.size();
    while (at != end) {
        const char* const start = at;
        const char32_t first = utf8::unchecked::next(at);
        if (isSilent(first))
            continue;
        const char* last = at;
        const auto follows = [&](auto belongs) {
            if (at == end)
                return false;
            const char* next = at;
            if (!belongs(static_cast<char32_t>(utf8::unchecked::next(next))))
                return false;
            last = at = next;
            return true;
        };
        const Script* script = joiningScript(first);
        if (script) {
            // The zero-width non-joiner (U+200C) is a part of the word too.
            while (follows([&](char32_t c) {
                const Script* next = joiningScript(c);
                return (next && next->code == script->code) || isAttached(c) || c == 0x200c;
            })) {
            }
        } else {
            if (isFlagLetter(first))
                follows(isFlagLetter);
            // After a zero-width joiner (U+200D), the next character belongs to this piece, whatever it is.
            for (bool joined = false; follows([&](char32_t c) {
                     const bool belongs = joined || isAttached(c);
                     joined = c == 0x200d;
                     return belongs;
                 });) {
            }
        }

        const std::string_view part(start, static_cast<size_t>(last - start));
        const bool isLetter = !script && part.size() == static_cast<size_t>(utf8::internal::sequence_length(start));
        if (!isLetter) {
            result.push_back(piece(part, first, false));
            continue;
        }
        const TextPiece*& letter = letters[first];
        if (!letter)
            letter = piece(part, first, true);
        result.push_back(letter);
    }
}

} // namespace engine
