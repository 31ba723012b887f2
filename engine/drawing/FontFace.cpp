#include "engine/drawing/FontFace.h"

#include "engine/core/Log.h"
#include "engine/drawing/Fonts.h"

#include <SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

namespace engine {

namespace {

// The font size for measuring, in pixels. It's so large that whole pixels are accurate to half a percent of an em.
constexpr int measuringSize = 200;

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// A rectangle in a picture, in pixels from the picture's top left.
struct Box {
    int left = 0, top = 0, right = 0, bottom = 0;
    bool empty() const { return right <= left; }
};

const uint8_t* pixelAt(const SDL_Surface& surface, int x, int y) {
    return static_cast<const uint8_t*>(surface.pixels) + static_cast<ptrdiff_t>(y) * surface.pitch + x * 4;
}

Box inkOf(const SDL_Surface& surface) {
    Box box{surface.w, surface.h, 0, 0};
    for (int y = 0; y < surface.h; ++y)
        for (int x = 0; x < surface.w; ++x)
            if (pixelAt(surface, x, y)[3]) {
                box.left = std::min(box.left, x);
                box.right = std::max(box.right, x + 1);
                box.top = std::min(box.top, y);
                box.bottom = std::max(box.bottom, y + 1);
            }
    return box;
}

Pixels copied(const SDL_Surface& surface, const Box& box) {
    Pixels pixels;
    pixels.width = box.right - box.left;
    pixels.height = box.bottom - box.top;
    for (int y = box.top; y < box.bottom; ++y)
        pixels.data.insert(pixels.data.end(), pixelAt(surface, box.left, y), pixelAt(surface, box.right, y));
    return pixels;
}

// Returns the mean colour in the box, weighted by alpha.
std::array<uint8_t, 4> mean(const Pixels& pixels, const Box& box) {
    std::array<unsigned, 4> sum{};
    for (int y = box.top; y < box.bottom; ++y)
        for (int x = box.left; x < box.right; ++x) {
            const uint8_t* pixel = &pixels.data[static_cast<size_t>((y * pixels.width + x) * 4)];
            for (size_t i = 0; i < 3; ++i)
                sum[i] += pixel[i] * pixel[3];
            sum[3] += pixel[3];
        }
    std::array<uint8_t, 4> result{};
    for (size_t i = 0; i < 3; ++i)
        result[i] = static_cast<uint8_t>(sum[3] ? sum[i] / sum[3] : 0);
    result[3] = static_cast<uint8_t>(sum[3] / static_cast<unsigned>((box.right - box.left) * (box.bottom - box.top)));
    return result;
}

// Returns a smaller copy of the picture. Each new pixel is the mean of those that it covers.
Pixels shrunk(const Pixels& from, Vec2 factor) {
    Pixels to;
    to.width = std::max(1, static_cast<int>(std::lround(static_cast<float>(from.width) * factor.x)));
    to.height = std::max(1, static_cast<int>(std::lround(static_cast<float>(from.height) * factor.y)));
    to.data.resize(static_cast<size_t>(to.width * to.height * 4));
    for (int y = 0; y < to.height; ++y)
        for (int x = 0; x < to.width; ++x) {
            const int left = x * from.width / to.width, right = std::max(left + 1, (x + 1) * from.width / to.width);
            const int top = y * from.height / to.height, bottom = std::max(top + 1, (y + 1) * from.height / to.height);
            std::ranges::copy(mean(from, {.left = left, .top = top, .right = right, .bottom = bottom}),
                              &to.data[static_cast<size_t>((y * to.width + x) * 4)]);
        }
    return to;
}

// Maps the file into memory. If the library had only the path, it would read from the file for each letter. Reading all
// of it would take longer than a frame for emojis, which are 11 MB.
TTF_Font* openFont(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return nullptr;
    const auto size = static_cast<size_t>(std::max<off_t>(0, ::lseek(file, 0, SEEK_END)));
    const void* content = ::mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
    ::close(file);
    if (content == MAP_FAILED)
        return nullptr;
    return TTF_OpenFontRW(SDL_RWFromConstMem(content, static_cast<int>(size)), 1, measuringSize);
}

void setScript(TTF_Font* font, const TextPiece& piece) {
    TTF_SetFontDirection(font, piece.rightToLeft ? TTF_DIRECTION_RTL : TTF_DIRECTION_LTR);
    TTF_SetFontScriptName(font, piece.script);
}

} // namespace

const FontFace* FontFace::open(const std::string& file, float scale, float drop) {
    static auto& faces = *new std::map<std::tuple<std::string, float, float>, std::unique_ptr<FontFace>>;
    const auto known = faces.find({file, scale, drop});
    if (known != faces.end())
        return known->second.get();

    if (!TTF_WasInit())
        TTF_Init();
    std::unique_ptr<FontFace>& face = faces[{file, scale, drop}];
    TTF_Font* font = openFont(file);
    if (!font) {
        warn("the font %s is not installed", file.c_str());
        return nullptr;
    }
    face.reset(new FontFace);
    face->path = file;
    face->measured = font;
    face->scale = scale;
    face->drop = drop;
    TTF_SetFontHinting(font, TTF_HINTING_NONE);
    face->measuredSize = measuringSize;
    if (file.find("Emoji") != std::string::npos) {
        face->strike = 109;
        face->measuredSize = 109;
    }
    // Half of the gap between lines is added above each line, half below.
    const auto above = static_cast<float>(TTF_FontAscent(font)), below = static_cast<float>(-TTF_FontDescent(font));
    const float gap = std::max(0.f, static_cast<float>(TTF_FontLineSkip(font)) - above - below) / 2;
    face->up = (above + gap) / face->measuredSize;
    face->down = (below + gap) / face->measuredSize;
    return face.get();
}

bool FontFace::has(char32_t letter) const {
    return TTF_GlyphIsProvided32(measured, letter) != 0;
}

float FontFace::advanceOf(char32_t letter) const {
    int advance = 0;
    TTF_GlyphMetrics32(measured, letter, nullptr, nullptr, nullptr, nullptr, &advance);
    return scale * static_cast<float>(advance) / measuredSize;
}

float FontFace::widthOf(const TextPiece& piece) const {
    setScript(measured, piece);
    int width = 0;
    TTF_SizeUTF8(measured, piece.text.c_str(), &width, nullptr);
    return scale * static_cast<float>(width) / measuredSize;
}

float FontFace::kerning(const TextPiece& left, const TextPiece& right) {
    const FontFace* face = left.face;
    if (!left.letter || !right.letter || !face || face != right.face || face->isColored())
        return 0;
    const auto [known, isNew] = face->kernings.try_emplace(uint64_t{left.letter} << 32 | right.letter);
    if (!isNew)
        return known->second;

    // Measure the pair between two letters H. Their straight sides ensure that only the pair itself affects the width.
    const auto width = [face](const std::string& middle) { return face->widthOf({.text = "H" + middle + "H"}); };
    const auto alone = [&](const TextPiece& letter) {
        const auto [place, isUnknown] = face->widths.try_emplace(letter.letter);
        return isUnknown ? place->second = width(letter.text) : place->second;
    };
    const float value = width(left.text + right.text) - alone(left) - alone(right) + alone({});
    return known->second = std::abs(value) < 0.3f ? value : 0;
}

FontFace::Image FontFace::draw(const TextPiece& piece, Vec2 pixelSize, int outline) const {
    if (isColored() && outline > 0)
        return {};
    if (!drawn) {
        drawn = openFont(path);
        TTF_SetFontHinting(drawn, TTF_HINTING_LIGHT);
    }
    if (!isColored()) {
        // Font sizes are whole numbers, so use a size of 1 and set the exact size through the resolution.
        const auto resolution = [](float size) { return static_cast<unsigned>(std::max(1L, std::lround(size * 72))); };
        TTF_SetFontSizeDPI(drawn, 1, resolution(pixelSize.x * scale), resolution(pixelSize.y * scale));
    }
    setScript(drawn, piece);

    const auto render = [&](int edge) {
        TTF_SetFontOutline(drawn, edge);
        return Surface(TTF_RenderUTF8_Blended(drawn, piece.text.c_str(), {255, 255, 255, 255}));
    };
    const Surface plain = render(0);
    Box ink = plain ? inkOf(*plain) : Box{};
    if (ink.empty())
        return {};

    Image image;
    const int base = TTF_FontAscent(drawn);
    int left = ink.left, below = base - ink.bottom;
    if (piece.letter && !isColored()) {
        int minX = 0, maxY = 0;
        TTF_GlyphMetrics32(drawn, piece.letter, &minX, nullptr, nullptr, &maxY, nullptr);
        left = minX;
        below = maxY - (ink.bottom - ink.top);
    }
    if (outline > 0) {
        const Surface edge = render(outline);
        const Box edgeInk = edge ? inkOf(*edge) : Box{};
        if (edgeInk.empty())
            return {};
        // The outline makes the letter larger by the same width on all sides, so move it by that width.
        left -= ((edgeInk.right - edgeInk.left) - (ink.right - ink.left)) / 2;
        below -= ((edgeInk.bottom - edgeInk.top) - (ink.bottom - ink.top)) / 2;
        image.pixels = copied(*edge, edgeInk);
    } else {
        image.pixels = copied(*plain, ink);
    }
    // SDL renders text with blue as the first channel.
    for (size_t i = 0; i < image.pixels.data.size(); i += 4)
        std::swap(image.pixels.data[i], image.pixels.data[i + 2]);

    image.offset = {static_cast<float>(left), static_cast<float>(below) - drop * pixelSize.y};
    if (isColored()) {
        const Vec2 factor = pixelSize / static_cast<float>(strike);
        image.pixels = shrunk(image.pixels, factor);
        image.offset = {image.offset.x * factor.x, image.offset.y * factor.y};
    }
    return image;
}

} // namespace engine
