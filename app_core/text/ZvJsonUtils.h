#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// Copies one typed member of a JSON object into a variable of the caller, who has put the default there. A member that
// is missing or of another type leaves it alone. Never throws, never logs.
//
// Containers are appended to, never cleared. Float lists and float maps take only numbers written with a fraction or
// an exponent: 1.0, not 1.
class ZvJsonUtils {
public:
    // True when the member was read.
    static bool extractInt64FromJson(const rapidjson::Value& json, int64_t& out, const std::string& key);
    static bool extractInt32FromJson(const rapidjson::Value& json, int32_t& out, const std::string& key);
    static bool extractFloatFromJson(const rapidjson::Value& json, float& out, const std::string& key);
    static bool extractBoolFromJson(const rapidjson::Value& json, bool& out, const std::string& key);
    static bool extractStringFromJson(const rapidjson::Value& json, std::string& out, const std::string& key);

    // Elements of another type are skipped, and then the result is false; for texts it stays true.
    static bool extractInt64VectorFromJson(const rapidjson::Value& json, std::vector<int64_t>& out,
                                           const std::string& key);
    static bool extractInt32VectorFromJson(const rapidjson::Value& json, std::vector<int32_t>& out,
                                           const std::string& key);
    static bool extractFloatVectorFromJson(const rapidjson::Value& json, std::vector<float>& out,
                                           const std::string& key);
    static bool extractStringVectorFromJson(const rapidjson::Value& json, std::vector<std::string>& out,
                                            const std::string& key);

    // Members of another type are skipped, and then the result is false.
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

    // True for any object, also without such a member.
    static bool extractMapOfStringToInt32VectorFromJson(const rapidjson::Value& json,
                                                        std::map<std::string, std::vector<int32_t>>& out,
                                                        const std::string& key);
    static bool extractMapOfStringToInt64VectorFromJson(const rapidjson::Value& json,
                                                        std::map<std::string, std::vector<int64_t>>& out,
                                                        const std::string& key);
    static bool extractMapOfStringToFloatVectorFromJson(const rapidjson::Value& json,
                                                        std::map<std::string, std::vector<float>>& out,
                                                        const std::string& key);
};
