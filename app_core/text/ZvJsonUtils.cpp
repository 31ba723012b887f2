/*
 * Reads members of JSON objects into variables of fixed types. Most of the public functions pass
 * their arguments to a few templates, where the type of the output variable picks the Reader that
 * checks and converts the values. The templates look up the member with memberOf(), which also
 * logs a member of the wrong type, and then copy a single value or loop over a list or map. A
 * value's type is checked before it is read, because RapidJSON's getters require the matching
 * type. Nothing is kept between calls.
 */
#include "app_core/text/ZvJsonUtils.h"

#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

namespace {

constexpr size_t longestRecord = 120;

// Turns the whole record into text before cutting it, so the cost grows with the size of the
// record, not with the length of the log line.
void logMistake(const std::string& name, const char* mistake, const rapidjson::Value& record) {
    engine::log("JSON: \"%s\" %s in %s", name.c_str(), mistake,
                Utils::truncateStringToMaxLength(toJsonText(record), longestRecord, true).c_str());
}

// Logs a value of the wrong type and returns true, or returns false if it is null. For an element of a list or map, the
// name is "list[2]" or "map.name". Callers log only the first wrong element of each list or map, since writing a large
// record thousands of times would take seconds.
bool logWrongType(const rapidjson::Value& value, const std::string& name, const rapidjson::Value& record) {
    // Null counts as missing, so it isn't logged. Returning false also leaves the caller's
    // isLogged unset, so that a later element of a really wrong type is still logged.
    if (value.IsNull())
        return false;
    logMistake(name, "has the wrong type", record);
    return true;
}

// A Reader checks whether a JSON value has type T, and reads it.
template <typename T>
struct Reader;

// IsInt() also checks the range, so 3000000000 is refused instead of being cut off. 3.0 is refused
// too, since RapidJSON stores it as a double.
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

// IsFloat() refuses numbers stored as integers and doubles beyond the range of float: 1 and 1e39
// don't fit, while 0.1 does and is rounded to a float.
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

// Returns null if the member is missing or doesn't have the type that `fits` checks.
template <typename Check>
const rapidjson::Value* memberOf(const rapidjson::Value& json, const std::string& key, Check fits) {
    // FindMember() requires an object. Any other value ends here without a log entry.
    if (!json.IsObject())
        return nullptr;
    // If the key occurs more than once, this finds the first one.
    const auto member = json.FindMember(key);
    if (member == json.MemberEnd())
        return nullptr;
    // std::invoke() accepts both a static function such as Reader<T>::fits and a member function
    // such as &rapidjson::Value::IsArray. The returned pointer leads into json, so it must not be
    // used after json is changed or destroyed.
    if (std::invoke(fits, member->value))
        return &member->value;
    logWrongType(member->value, key, json);
    return nullptr;
}

// Writes to `out` only after the type has been checked, which is why a failed call leaves the
// variable's value alone.
template <typename T>
bool extractValue(const rapidjson::Value& json, T& out, const std::string& key) {
    const rapidjson::Value* member = memberOf(json, key, Reader<T>::fits);
    if (!member)
        return false;
    out = Reader<T>::read(*member);
    return true;
}

// Appends the elements that fit and skips the others. For int32_t, [1, null, "a", "b"] appends 1,
// logs only element [2] and returns false. After a skip, positions in `out` no longer match those
// in the JSON list.
template <typename T>
bool appendElements(const rapidjson::Value& array, std::vector<T>& out, const std::string& name,
                    const rapidjson::Value& record) {
    bool complete = true;
    bool isLogged = false;
    for (rapidjson::SizeType i = 0; i < array.Size(); ++i) {
        if (Reader<T>::fits(array[i])) {
            out.push_back(Reader<T>::read(array[i]));
        } else {
            // Once isLogged is true, the short circuit also saves building the element's name.
            isLogged = isLogged || logWrongType(array[i], name + "[" + std::to_string(i) + "]", record);
            complete = false;
        }
    }
    return complete;
}

// False doesn't mean that `out` is unchanged: if only some elements had the wrong type, the others
// have been appended.
template <typename T>
bool extractVector(const rapidjson::Value& json, std::vector<T>& out, const std::string& key) {
    const rapidjson::Value* member = memberOf(json, key, &rapidjson::Value::IsArray);
    return member && appendElements(*member, out, key, json);
}

// Entries are merged into `out`: a name that is already there gets the new value, and other names
// stay. If the JSON repeats a name, its last fitting value wins.
template <typename T>
bool extractMap(const rapidjson::Value& json, std::map<std::string, T>& out, const std::string& key) {
    const rapidjson::Value* member = memberOf(json, key, &rapidjson::Value::IsObject);
    if (!member)
        return false;
    bool complete = true;
    bool isLogged = false;
    for (const auto& [name, value] : member->GetObject()) {
        if (Reader<T>::fits(value)) {
            out[name.GetString()] = Reader<T>::read(value);
        } else {
            isLogged = isLogged || logWrongType(value, key + "." + name.GetString(), json);
            complete = false;
        }
    }
    return complete;
}

// Reads what it can and doesn't report skipped parts in its result. {"a": [1, 2], "b": 3} stores
// the list of "a", logs "b" and still returns true.
template <typename T>
bool extractMapOfVectors(const rapidjson::Value& json, std::map<std::string, std::vector<T>>& out,
                         const std::string& key) {
    // Needed although memberOf() checks it too: a null pointer from there can't tell a json that
    // is no object, which returns false, from a missing member, which returns true.
    if (!json.IsObject())
        return false;
    const rapidjson::Value* member = memberOf(json, key, &rapidjson::Value::IsObject);
    if (!member)
        return true;
    // Covers only values that aren't lists. Each list logs its own first wrong element in
    // appendElements().
    bool isLogged = false;
    for (const auto& [name, value] : member->GetObject()) {
        const std::string path = key + "." + name.GetString();
        if (!value.IsArray()) {
            isLogged = isLogged || logWrongType(value, path, json);
            continue;
        }
        // Collected separately and then moved in, so a list already stored under this name is
        // replaced, not extended. A list without any fitting element is stored empty.
        std::vector<T> elements;
        appendElements(value, elements, path, json);
        out[name.GetString()] = std::move(elements);
    }
    return true;
}

} // namespace

// Called after a failed read. It stays silent if the member exists with another type or has wrong
// elements, because that has been logged already. If json isn't an object, this is the only log
// entry.
void ZvJsonUtils::logIfMissing(const rapidjson::Value& json, const std::string& key) {
    // The order matters: HasMember() requires an object, and operator[] requires that the member
    // exists.
    const bool isThere = json.IsObject() && json.HasMember(key) && !json[key].IsNull();
    if (!isThere)
        logMistake(key, "is missing", json);
}

// The type of `out` selects the Reader, here and in the functions below that only forward their
// arguments.
bool ZvJsonUtils::extractInt64FromJson(const rapidjson::Value& json, int64_t& out, const std::string& key) {
    return extractValue(json, out, key);
}

bool ZvJsonUtils::extractInt32FromJson(const rapidjson::Value& json, int32_t& out, const std::string& key) {
    return extractValue(json, out, key);
}

// Unlike lists and maps of floats, this accepts any number.
bool ZvJsonUtils::extractFloatFromJson(const rapidjson::Value& json, float& out, const std::string& key) {
    // GetDouble() converts integers too, so 1 is read as 1.0f. Integers above 16777216 may be
    // rounded, since a float can't hold them all.
    const rapidjson::Value* member = memberOf(json, key, &rapidjson::Value::IsNumber);
    if (!member)
        return false;
    out = static_cast<float>(member->GetDouble());
    return true;
}

// Accepts only true and false; the numbers 0 and 1 count as a wrong type.
bool ZvJsonUtils::extractBoolFromJson(const rapidjson::Value& json, bool& out, const std::string& key) {
    return extractValue(json, out, key);
}

// Numbers aren't converted: 5 is a wrong type, "5" is read.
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

// [1, 2.5] appends only 2.5 and returns false, because 1 is stored as an integer.
bool ZvJsonUtils::extractFloatVectorFromJson(const rapidjson::Value& json, std::vector<float>& out,
                                             const std::string& key) {
    return extractVector(json, out, key);
}

bool ZvJsonUtils::extractStringVectorFromJson(const rapidjson::Value& json, std::vector<std::string>& out,
                                              const std::string& key) {
    // Doesn't use extractVector(), whose result would be false after a skipped element. Here ["a",
    // 5] appends "a", logs the 5 and returns true.
    const rapidjson::Value* member = memberOf(json, key, &rapidjson::Value::IsArray);
    if (!member)
        return false;
    appendElements(*member, out, key, json);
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

// As in lists of floats, {"a": 1, "b": 0.5} stores only "b" and returns false.
bool ZvJsonUtils::extractFloatMapFromJson(const rapidjson::Value& json, std::map<std::string, float>& out,
                                          const std::string& key) {
    return extractMap(json, out, key);
}

bool ZvJsonUtils::extractBoolMapFromJson(const rapidjson::Value& json, std::map<std::string, bool>& out,
                                         const std::string& key) {
    return extractMap(json, out, key);
}

// With extractRequired(), a missing member isn't logged for this function and the two below, since
// they return true for it.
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
