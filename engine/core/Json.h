#pragma once

#include <stdexcept>

// The only way to RapidJSON. A wrong member type or a missing member throws std::logic_error("rapidjson exception")
// everywhere, so a reader of foreign JSON catches that once, close by.

[[noreturn]] inline void rapidjsonAssertionFailed() {
    throw std::logic_error("rapidjson exception");
}

#define RAPIDJSON_HAS_STDSTRING 1
#define RAPIDJSON_ASSERT(x) (static_cast<bool>(x) ? (void)0 : rapidjsonAssertionFailed())

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>
