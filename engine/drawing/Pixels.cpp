#include "engine/drawing/Pixels.h"

#include "engine/core/Core.h"
#include "engine/files/Files.h"

#include <SDL_image.h>
#include <png.h>
#include <zlib.h>

namespace engine {

namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// In pixels. Larger pictures are refused, since they are damaged or not made for a phone.
constexpr int longestSide = 8192;

bool isGrey(const SDL_Palette* palette) {
    return palette && std::all_of(palette->colors, palette->colors + palette->ncolors,
                                  [](const SDL_Color& c) { return c.r == c.g && c.g == c.b && c.a == 255; });
}

constexpr std::string_view pngSignature = "\x89PNG\r\n\x1a\n";

bool holds(const std::vector<uint8_t>& bytes, size_t at, std::string_view part) {
    return at + part.size() <= bytes.size() && std::memcmp(bytes.data() + at, part.data(), part.size()) == 0;
}

// Reads a big-endian number.
uint32_t numberAt(const std::vector<uint8_t>& bytes, size_t at) {
    return uint32_t{bytes[at]} << 24 | uint32_t{bytes[at + 1]} << 16 | uint32_t{bytes[at + 2]} << 8 | bytes[at + 3];
}

// Returns whether a PNG has all of its chunks, each of which has a length, a name of four letters, its content and a
// checksum of both. The library doesn't notice the end of a file and may hang if one is truncated.
bool isWhole(const std::vector<uint8_t>& png) {
    constexpr size_t frame = 12;
    for (size_t at = pngSignature.size(); at + frame <= png.size();) {
        const size_t length = numberAt(png, at);
        const size_t next = at + frame + length;
        if (next > png.size() || crc32(0, &png[at + 4], static_cast<uInt>(length + 4)) != numberAt(png, next - 4))
            return false;
        if (holds(png, at + 4, "IEND"))
            return true;
        at = next;
    }
    return false;
}

using Sides = std::pair<uint32_t, uint32_t>;

Sides sidesOfPng(const std::vector<uint8_t>& bytes) {
    // The first chunk has 13 bytes of content, which start with the width and height.
    constexpr std::string_view firstChunk("\0\0\0\x0dIHDR", 8);
    if (!holds(bytes, pngSignature.size(), firstChunk) || !isWhole(bytes))
        return {};
    return {numberAt(bytes, 16), numberAt(bytes, 20)};
}

// Returns whether the marker of a JPEG's end follows. If it's missing, the library would only fill the rest of the
// picture with grey.
bool hasEnd(const std::vector<uint8_t>& jpeg, size_t from) {
    constexpr std::array<uint8_t, 2> end{0xff, 0xd9};
    const auto begin = jpeg.begin() + static_cast<std::ptrdiff_t>(from);
    return std::find_end(begin, jpeg.end(), end.begin(), end.end()) != jpeg.end();
}

// A JPEG consists of segments, which start with a marker and a length, of two bytes each. In the segment that describes
// the picture, one more byte follows, then the height and the width. More bytes 0xff may precede a marker.
Sides sidesOfJpeg(const std::vector<uint8_t>& bytes) {
    const auto pairAt = [&](size_t at) { return uint32_t{bytes[at]} << 8 | bytes[at + 1]; };
    if (!holds(bytes, 0, "\xff\xd8"))
        return {};
    for (size_t at = 2; at + 9 <= bytes.size() && bytes[at] == 0xff; at += 2 + pairAt(at + 2)) {
        while (at + 10 <= bytes.size() && bytes[at + 1] == 0xff)
            ++at;
        const uint8_t name = bytes[at + 1];
        const bool isFrame = name >= 0xc0 && name <= 0xcf && name != 0xc4 && name != 0xc8 && name != 0xcc;
        if (isFrame)
            return hasEnd(bytes, at) ? Sides{pairAt(at + 7), pairAt(at + 5)} : Sides{};
    }
    return {};
}

// Returns zeros for files that are neither PNG nor JPEG, and for damaged ones.
Sides sidesOf(const std::vector<uint8_t>& bytes) {
    return holds(bytes, 0, pngSignature) ? sidesOfPng(bytes) : sidesOfJpeg(bytes);
}

} // namespace

Pixels Pixels::load(const std::string& path) {
    const std::vector<uint8_t> bytes = files::readBytes(path);
    // Refuse a picture that is too large before it's decoded, since a small file can need gigabytes of memory. So
    // refuse other formats too, whose size isn't known yet.
    const auto [width, height] = sidesOf(bytes);
    if (width == 0 || height == 0 || width > longestSide || height > longestSide)
        return {};
    static std::once_flag once;
    std::call_once(once, [] {
        IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
        // Surfaces of the same format share its description, which SDL frees with the last of them, even if another
        // thread is reading it. These references keep the descriptions forever.
        for (const Uint32 format : {SDL_PIXELFORMAT_RGBA32, SDL_PIXELFORMAT_RGB24})
            SDL_AllocFormat(format);
    });
    Surface surface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1));
    if (!surface || surface->w <= 0 || surface->h <= 0 || surface->w > longestSide || surface->h > longestSide)
        return {};

    Pixels pixels;
    pixels.width = surface->w;
    pixels.height = surface->h;
    Uint32 key = 0;
    const bool transparent = surface->format->Amask != 0 || SDL_GetColorKey(surface.get(), &key) == 0;
    if (!transparent && isGrey(surface->format->palette))
        pixels.format = EFormat::GREY;
    else if (!transparent && !surface->format->palette)
        pixels.format = EFormat::RGB;
    const Uint32 wanted = pixels.format == EFormat::RGBA ? SDL_PIXELFORMAT_RGBA32 : SDL_PIXELFORMAT_RGB24;
    // Convert the picture only if necessary, since that takes as long as reading the file.
    if (surface->format->format != wanted)
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), wanted, 0));
    if (!surface)
        return {};

    // Copy each row separately, since rows may be padded. A grey picture has three equal channels here, of which one is
    // enough.
    const auto channels = static_cast<size_t>(pixels.channels());
    const size_t columns = static_cast<size_t>(pixels.width);
    pixels.data.reserve(columns * static_cast<size_t>(pixels.height) * channels);
    for (int y = 0; y < pixels.height; ++y) {
        const auto* row = static_cast<const uint8_t*>(surface->pixels) + static_cast<ptrdiff_t>(y) * surface->pitch;
        if (pixels.format == EFormat::GREY)
            for (size_t x = 0; x < columns; ++x)
                pixels.data.push_back(row[x * 3]);
        else
            pixels.data.insert(pixels.data.end(), row, row + columns * channels);
    }
    return pixels;
}

Size Pixels::sizeOf(const std::string& path) {
    const std::vector<uint8_t> bytes = files::readBytes(path);
    const auto [width, height] = sidesOf(bytes);
    if (width == 0 || height == 0 || width > longestSide || height > longestSide)
        return {};
    return {static_cast<float>(width), static_cast<float>(height)};
}

bool Pixels::savePng(const std::string& path) const {
    if (empty())
        return false;
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = format == EFormat::RGBA  ? PNG_FORMAT_RGBA
                   : format == EFormat::RGB ? PNG_FORMAT_RGB
                                            : PNG_FORMAT_GRAY;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string file(size, '\0');
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, data.data(), 0, nullptr))
        return false;
    file.resize(size);
    return files::writeText(path, file);
}

} // namespace engine
