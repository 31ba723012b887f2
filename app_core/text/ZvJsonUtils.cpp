#include "app_core/text/ZvJsonUtils.h"

namespace {

// A Reader checks whether a JSON value has type T, and reads it.
template <typename T>
struct Reader;

template <>
struct Reader<int32_t> {
    static bool fits(const rapidjson::Value& value) { return value.IsInt(); }
    static int32_t read(const rapidjson::Value& value) { return value.GetInt(); }
};

template <>
struct Reader<int64_t> {
    static bool fits(const rapidjson::Value& value) { return value.IsInt64(); }
    static int64_t read(const rapidjson::Value& value) { return value.GetInt64(); }
};

template <>
struct Reader<float> {
    static bool fits(const rapidjson::Value& value) { return value.IsFloat(); }
    static float read(const rapidjson::Value& value) { return static_cast<float>(value.GetDouble()); }
};

template <>
struct Reader<bool> {
    static bool fits(const rapidjson::Value& value) { return value.IsBool(); }
    static bool read(const rapidjson::Value& value) { return value.GetBool(); }
};

// Strings end at the first null character.
template <>
struct Reader<std::string> {
    static bool fits(const rapidjson::Value& value) { return value.IsString(); }
    static std::string read(const rapidjson::Value& value) { return value.GetString(); }
};

const rapidjson::Value* memberOf(const rapidjson::Value& json, const std::string& key) {
    if (!json.IsObject())
        return nullptr;
    const auto member = json.FindMember(key);
    return member == json.MemberEnd() ? nullptr : &member->value;
}

template <typename T>
bool extractValue(const rapidjson::Value& json, T& out, const std::string& key) {
    const rapidjson::Value* member = memberOf(json, key);
    if (!member || !Reader<T>::fits(*member))
        return false;
    out = Reader<T>::read(*member);
    return true;
}

template <typename T>
bool appendElements(const rapidjson::Value& array, std::vector<T>& out) {
    bool complete = true;
    for (const rapidjson::Value& element : array.GetArray()) {
        if (Reader<T>::fits(element))
            out.push_back(Reader<T>::read(element));
        else
            complete = false;
    }
    return complete;
}

template <typename T>
bool extractVector(const rapidjson::Value& json, std::vector<T>& out, const std::string& key) {
    const rapidjson::Value* member = memberOf(json, key);
    return member && member->IsArray() && appendElements(*member, out);
}

template <typename T>
bool extractMap(const rapidjson::Value& json, std::map<std::string, T>& out, const std::string& key) {
    const rapidjson::Value* member = memberOf(json, key);
    if (!member || !member->IsObject())
        return false;
    bool complete = true;
    for (const auto& [name, value] : member->GetObject()) {
        if (Reader<T>::fits(value))
            out[name.GetString()] = Reader<T>::read(value);
        else
            complete = false;
    }
    return complete;
}

template <typename T>
bool extractMapOfVectors(const rapidjson::Value& json, std::map<std::string, std::vector<T>>& out,
                         const std::string& key) {
    if (!json.IsObject())
        return false;
    const rapidjson::Value* member = memberOf(json, key);
    if (!member || !member->IsObject())
        return true;
    for (const auto& [name, value] : member->GetObject()) {
        if (!value.IsArray())
            continue;
        std::vector<T> elements;
        appendElements(value, elements);
        out[name.GetString()] = std::move(elements);
    }
    return true;
}

} // namespace

bool ZvJsonUtils::extractInt64FromJson(const rapidjson::Value& json, int64_t& out, const std::string& key) {
    return extractValue(json, out, key);
}

bool ZvJsonUtils::extractInt32FromJson(const rapidjson::Value& json, int32_t& out, const std::string& key) {
    return extractValue(json, out, key);
}

// Unlike lists and maps of floats, this accepts any number.
bool ZvJsonUtils::extractFloatFromJson(const rapidjson::Value& json, float& out, const std::string& key) {
    const rapidjson::Value* member = memberOf(json, key);
    if (!member || !member->IsNumber())
        return false;
    out = static_cast<float>(member->GetDouble());
    return true;
}

bool ZvJsonUtils::extractBoolFromJson(const rapidjson::Value& json, bool& out, const std::string& key) {
    return extractValue(json, out, key);
}

bool ZvJsonUtils::extractStringFromJson(const rapidjson::Value& json, std::string& out, const std::string& key) {
    return extractValue(json, out, key);
}

bool ZvJsonUtils::extractInt64VectorFromJson(const rapidjson::Value& json, std::vector<int64_t>& out,
                                             const std::string& key) {
    return extractVector(json, out, key);
}

bool ZvJsonUtils::extractInt32VectorFromJson(const rapidjson::Value& json, std::vector<int32_t>& out,
                                             const std::string& key) {
    return extractVector(json, out, key);
}

bool ZvJsonUtils::extractFloatVectorFromJson(const rapidjson::Value& json, std::vector<float>& out,
                                             const std::string& key) {
    return extractVector(json, out, key);
}

bool ZvJsonUtils::extractStringVectorFromJson(const rapidjson::Value& json, std::vector<std::string>& out,
                                              const std::string& key) {
    const rapidjson::Value* member = memberOf(json, key);
    if (!member || !member->IsArray())
        return false;
    appendElements(*member, out);
    return true;
}

bool ZvJsonUtils::extractStringMapFromJson(const rapidjson::Value& json, std::map<std::string, std::string>& out,
                                           const std::string& key) {
    return extractMap(json, out, key);
}

bool ZvJsonUtils::extractInt32MapFromJson(const rapidjson::Value& json, std::map<std::string, int32_t>& out,
                                          const std::string& key) {
    return extractMap(json, out, key);
}

bool ZvJsonUtils::extractInt64MapFromJson(const rapidjson::Value& json, std::map<std::string, int64_t>& out,
                                          const std::string& key) {
    return extractMap(json, out, key);
}

bool ZvJsonUtils::extractFloatMapFromJson(const rapidjson::Value& json, std::map<std::string, float>& out,
                                          const std::string& key) {
    return extractMap(json, out, key);
}

bool ZvJsonUtils::extractBoolMapFromJson(const rapidjson::Value& json, std::map<std::string, bool>& out,
                                         const std::string& key) {
    return extractMap(json, out, key);
}

bool ZvJsonUtils::extractMapOfStringToInt32VectorFromJson(const rapidjson::Value& json,
                                                          std::map<std::string, std::vector<int32_t>>& out,
                                                          const std::string& key) {
    return extractMapOfVectors(json, out, key);
}

bool ZvJsonUtils::extractMapOfStringToInt64VectorFromJson(const rapidjson::Value& json,
                                                          std::map<std::string, std::vector<int64_t>>& out,
                                                          const std::string& key) {
    return extractMapOfVectors(json, out, key);
}

bool ZvJsonUtils::extractMapOfStringToFloatVectorFromJson(const rapidjson::Value& json,
                                                          std::map<std::string, std::vector<float>>& out,
                                                          const std::string& key) {
    return extractMapOfVectors(json, out, key);
}
