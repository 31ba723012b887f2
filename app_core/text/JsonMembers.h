#pragma once

#include "engine/core/Json.h"

#include <memory>
#include <vector>

// Reading the answers of the backend: a model is a list of members. Here a member that is missing leaves the default,
// and one of the wrong type, like a value that is no object, throws; ZvJsonUtils is for models that put up with both.

template <typename T>
void readMember(const rapidjson::Value& json, const char* key, T& out) {
    if (const auto member = json.FindMember(key); member != json.MemberEnd())
        out = member->value.Get<T>();
}

// The same, but null counts as missing.
template <typename T>
void readMemberOrNull(const rapidjson::Value& json, const char* key, T& out) {
    if (const auto member = json.FindMember(key); member != json.MemberEnd() && !member->value.IsNull())
        out = member->value.Get<T>();
}

// An array of numbers, where null counts as missing.
template <typename T>
void readMemberOrNull(const rapidjson::Value& json, const char* key, std::vector<T>& out) {
    const auto member = json.FindMember(key);
    if (member == json.MemberEnd() || member->value.IsNull())
        return;
    for (const rapidjson::Value& element : member->value.GetArray())
        out.push_back(element.Get<T>());
}

// An array of records. Elements that are no objects are skipped.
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
