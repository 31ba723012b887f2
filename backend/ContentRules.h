#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <string>

namespace backend {

// How the JSON texts of the content are published; backend/content/README.md tells the rules to those who write them.
struct ContentRules {
    // Seconds since 1970.
    int64_t now = 0;
    int32_t edition = 0;
    // 1 for the first of every list; 0 for the one that is on.
    int32_t turn = 0;
    // "http://127.0.0.1:18080"
    std::string backend;

    void apply(rapidjson::Document& text) const;
    // Objects by member, lists one behind the other; what the text says itself wins.
    static void join(rapidjson::Document& text, const rapidjson::Document& more);
};

} // namespace backend
