#pragma once

#include "engine/core/Json.h"

#include <string>

// Returns the JSON text without spaces and line breaks.
inline std::string toJsonText(const rapidjson::Value& value) {
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
    value.Accept(writer);
    return {buffer.GetString(), buffer.GetSize()};
}
