#pragma once

#include <stdexcept>

// RapidJSON's names without its code, for headers.

[[noreturn]] inline void rapidjsonAssertionFailed() {
    throw std::logic_error("rapidjson exception");
}

#define RAPIDJSON_HAS_STDSTRING 1
#define RAPIDJSON_ASSERT(x) (static_cast<bool>(x) ? (void)0 : rapidjsonAssertionFailed())
// The other way of reading calls itself for each level, so a text of brackets alone would end the app.
#define RAPIDJSON_PARSE_DEFAULT_FLAGS rapidjson::kParseIterativeFlag

#include <rapidjson/fwd.h>
