#pragma once

#include <cstdint>
#include <string>

// The names of the device's own fonts. The game never uses it.
class SystemFontsHelper {
public:
    enum class ESysFont : int32_t { MEDIUM = 0, BOLD = 1, SERIF = 2 };

    static std::string getFontName(ESysFont font);
};
