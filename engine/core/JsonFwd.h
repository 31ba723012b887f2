#pragma once

#include <stdexcept>

// RapidJSON's names without its code, for headers.

[[noreturn]] inline void rapidjsonAssertionFailed() {
    throw std::logic_error("rapidjson exception");
}

#define RAPIDJSON_HAS_STDSTRING 1
#define RAPIDJSON_ASSERT(x) (static_cast<bool>(x) ? (void)0 : rapidjsonAssertionFailed())

#include <rapidjson/fwd.h>
