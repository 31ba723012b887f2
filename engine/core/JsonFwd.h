#pragma once

#include <stdexcept>

// RapidJSON's settings and forward declarations, for headers.

[[noreturn]] inline void rapidjsonAssertionFailed() {
    throw std::logic_error("rapidjson exception");
}

#define RAPIDJSON_HAS_STDSTRING 1
#define RAPIDJSON_ASSERT(x) (static_cast<bool>(x) ? (void)0 : rapidjsonAssertionFailed())
// The default parser is recursive, so a document with too many brackets would overflow the stack.
#define RAPIDJSON_PARSE_DEFAULT_FLAGS rapidjson::kParseIterativeFlag

#include <rapidjson/fwd.h>
