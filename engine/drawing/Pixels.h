#pragma once

#include "engine/core/Size.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// A picture in memory, rows from the top, straight alpha. Any thread may load one.
struct Pixels {
    enum class EFormat : uint8_t { RGBA, RGB, GREY };

    EFormat format = EFormat::RGBA;
    int width = 0;
    int height = 0;
    std::vector<uint8_t> data;

    bool empty() const { return data.empty(); }
    int channels() const { return format == EFormat::RGBA ? 4 : format == EFormat::RGB ? 3 : 1; }

    // Empty when the file is missing or unreadable.
    static Pixels load(const std::string& path);
    // Only its width and height, which a PNG or a JPEG tells without being unpacked; empty for anything else.
    static Size sizeOf(const std::string& path);
    bool savePng(const std::string& path) const;
};

} // namespace engine
