#pragma once

#include "engine/core/Json.h"

#include <memory>
#include <vector>

// Reads the members of the backend's JSON responses. A missing member keeps its default value. Throws if a member has
// the wrong type or the value isn't an object; ZvJsonUtils ignores both.

template <typename T>
void readMember(const rapidjson::Value& json, const char* key, T& out) {
    if (const auto member = json.FindMember(key); member != json.MemberEnd())
        out = member->value.Get<T>();
}

// Like readMember(), but null counts as missing.
template <typename T>
void readMemberOrNull(const rapidjson::Value& json, const char* key, T& out) {
    if (const auto member = json.FindMember(key); member != json.MemberEnd() && !member->value.IsNull())
        out = member->value.Get<T>();
}

// Reads an array of numbers. Null counts as missing.
template <typename T>
void readMemberOrNull(const rapidjson::Value& json, const char* key, std::vector<T>& out) {
    const auto member = json.FindMember(key);
    if (member == json.MemberEnd() || member->value.IsNull())
        return;
    for (const rapidjson::Value& element : member->value.GetArray())
        out.push_back(element.Get<T>());
}

// Reads an array of records. Elements that aren't objects are skipped.
template <typename Record>
void readRecords(const rapidjson::Value& json, const char* key, std::vector<std::shared_ptr<Record>>& out) {
    const auto member = json.FindMember(key);
    if (member == json.MemberEnd())
        return;
    for (const rapidjson::Value& element : member->value.GetArray()) {
        if (element.IsObject())
            out.push_back(Record::createFromJsonObject(element));
    }
}
