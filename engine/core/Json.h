#pragma once

#include "engine/core/JsonFwd.h"

// The only way to RapidJSON. A wrong member type or a missing member throws std::logic_error("rapidjson exception")
// everywhere, so a reader of foreign JSON catches that once, close by.

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

namespace engine {

// Writing and copying a value call themselves for each level in it, so what is nested deeper counts as damaged when it
// is read.
constexpr int deepestJson = 100;
// How many objects and lists the document that this thread reads has open.
inline thread_local int openJsonLevels = 0;

} // namespace engine

// What a document does when its reader meets a bracket; false ends the reading with an error.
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
