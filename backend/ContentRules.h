#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <string>

namespace backend {

// The rules by which the content's JSON texts are published. backend/content/README.md explains them to authors.
struct ContentRules {
    // The current time, in seconds since 1970.
    int64_t now = 0;
    int32_t edition = 0;
    // Some events and offers take turns. This is the number of the one whose turn it is, counted from 1. If 0, the date
    // decides.
    int32_t turn = 0;
    // The backend's address, such as "http://127.0.0.1:18080".
    std::string backend;

    void apply(rapidjson::Document& text) const;
    // Adds `more` to the text: objects get the members that they lack, and lists get all elements at their end. Other
    // values of the text stay.
    static void join(rapidjson::Document& text, const rapidjson::Document& more);
};

} // namespace backend
