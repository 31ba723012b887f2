#pragma once

#include "engine/core/JsonFwd.h"

// Include RapidJSON only through this file. With it, a missing member or one of the wrong type throws
// std::logic_error("rapidjson exception"). Code that reads JSON from outside must catch that.

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

namespace engine {

// The deepest nesting that is accepted. Writing and copying values is recursive and could overflow the stack, so deeper
// documents are rejected when parsed.
constexpr int deepestJson = 100;
// The number of open objects and arrays in the document that this thread is parsing.
inline thread_local int openJsonLevels = 0;

} // namespace engine

// RapidJSON's parser callbacks, changed to count the levels. Returning false ends the parsing with an error.
namespace rapidjson {

template <>
inline bool Document::StartObject() {
    engine::openJsonLevels = stack_.Empty() ? 1 : engine::openJsonLevels + 1;
    new (stack_.template Push<ValueType>()) ValueType(kObjectType);
    return engine::openJsonLevels <= engine::deepestJson;
}

template <>
inline bool Document::StartArray() {
    engine::openJsonLevels = stack_.Empty() ? 1 : engine::openJsonLevels + 1;
    new (stack_.template Push<ValueType>()) ValueType(kArrayType);
    return engine::openJsonLevels <= engine::deepestJson;
}

template <>
inline bool Document::EndObject(SizeType memberCount) {
    --engine::openJsonLevels;
    ValueType::Member* members = stack_.template Pop<ValueType::Member>(memberCount);
    stack_.template Top<ValueType>()->SetObjectRaw(members, memberCount, GetAllocator());
    return true;
}

template <>
inline bool Document::EndArray(SizeType elementCount) {
    --engine::openJsonLevels;
    ValueType* elements = stack_.template Pop<ValueType>(elementCount);
    stack_.template Top<ValueType>()->SetArrayRaw(elements, elementCount, GetAllocator());
    return true;
}

} // namespace rapidjson
