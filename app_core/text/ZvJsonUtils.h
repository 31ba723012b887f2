#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// Copies a member of a JSON object to a variable. If the member is missing or has another type, the variable keeps its
// value. Never throws.
//
// A wrong type is logged with the beginning of the object. A missing member isn't, since most are optional, and null
// counts as missing.
//
// Lists and maps are appended to, never cleared. Lists and maps of floats accept only numbers with a fraction or an
// exponent: 1.0, but not 1.
class ZvJsonUtils {
public:
    // Calls one of the functions below, and also logs the member if it's missing.
    template <typename T>
    static bool extractRequired(bool (*extract)(const rapidjson::Value&, T&, const std::string&),
                                const rapidjson::Value& json, T& out, const std::string& key) {
        const bool isRead = extract(json, out, key);
        if (!isRead)
            logIfMissing(json, key);
        return isRead;
    }

    // Returns true if the member was read.
    static bool extractInt64FromJson(const rapidjson::Value& json, int64_t& out, const std::string& key);
    static bool extractInt32FromJson(const rapidjson::Value& json, int32_t& out, const std::string& key);
    static bool extractFloatFromJson(const rapidjson::Value& json, float& out, const std::string& key);
    static bool extractBoolFromJson(const rapidjson::Value& json, bool& out, const std::string& key);
    static bool extractStringFromJson(const rapidjson::Value& json, std::string& out, const std::string& key);

    // These functions skip elements of another type. They then return false, except extractStringVectorFromJson(),
    // which still returns true.
    static bool extractInt64VectorFromJson(const rapidjson::Value& json, std::vector<int64_t>& out,
                                           const std::string& key);
    static bool extractInt32VectorFromJson(const rapidjson::Value& json, std::vector<int32_t>& out,
                                           const std::string& key);
    static bool extractFloatVectorFromJson(const rapidjson::Value& json, std::vector<float>& out,
                                           const std::string& key);
    static bool extractStringVectorFromJson(const rapidjson::Value& json, std::vector<std::string>& out,
                                            const std::string& key);

    // These functions skip members of another type, and then return false.
    static bool extractStringMapFromJson(const rapidjson::Value& json, std::map<std::string, std::string>& out,
                                         const std::string& key);
    static bool extractInt32MapFromJson(const rapidjson::Value& json, std::map<std::string, int32_t>& out,
                                        const std::string& key);
    static bool extractInt64MapFromJson(const rapidjson::Value& json, std::map<std::string, int64_t>& out,
                                        const std::string& key);
    static bool extractFloatMapFromJson(const rapidjson::Value& json, std::map<std::string, float>& out,
                                        const std::string& key);
    static bool extractBoolMapFromJson(const rapidjson::Value& json, std::map<std::string, bool>& out,
                                       const std::string& key);

    // These return true for any object, even if it doesn't have the member.
    static bool extractMapOfStringToInt32VectorFromJson(const rapidjson::Value& json,
                                                        std::map<std::string, std::vector<int32_t>>& out,
                                                        const std::string& key);
    static bool extractMapOfStringToInt64VectorFromJson(const rapidjson::Value& json,
                                                        std::map<std::string, std::vector<int64_t>>& out,
                                                        const std::string& key);
    static bool extractMapOfStringToFloatVectorFromJson(const rapidjson::Value& json,
                                                        std::map<std::string, std::vector<float>>& out,
                                                        const std::string& key);

private:
    static void logIfMissing(const rapidjson::Value& json, const std::string& key);
};
