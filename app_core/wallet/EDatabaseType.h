#pragma once

#include <cstdint>
#include <string>

enum class EDatabaseType : int32_t {
    // The database that is packaged with the app. It's read-only.
    STATIC = 1,
    USER = 2,
};

std::string EDatabaseType_toString(EDatabaseType type);
EDatabaseType EDatabaseType_fromString(const std::string& text);
