#pragma once

#include "engine/core/Size.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// Picture in memory. The rows start at the top, and the colours aren't premultiplied. Can be loaded on any thread.
struct Pixels {
    enum class EFormat : uint8_t { RGBA, RGB, GREY };

    EFormat format = EFormat::RGBA;
    int width = 0;
    int height = 0;
    std::vector<uint8_t> data;

    bool empty() const { return data.empty(); }
    int channels() const { return format == EFormat::RGBA ? 4 : format == EFormat::RGB ? 3 : 1; }

    // Reads a PNG or JPEG file. Returns an empty picture if it's missing or unreadable.
    static Pixels load(const std::string& path);
    // Returns the size of a PNG or JPEG file without decoding the picture, or an empty size for other files.
    static Size sizeOf(const std::string& path);
    bool savePng(const std::string& path) const;
};

} // namespace engine
