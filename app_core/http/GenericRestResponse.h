#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>

// Tells whether the backend has done what was requested, and if not, why.
class GenericRestResponse {
public:
    enum class EResponseStatus : int32_t { OK = 0, ERROR = 1 };
    static std::string EResponseStatus_toString(EResponseStatus status);
    // Returns OK for every string except "ERROR".
    static EResponseStatus EResponseStatus_fromString(const std::string& text);

    // Throws if the value isn't an object.
    static std::shared_ptr<GenericRestResponse> createFromJsonObject(const rapidjson::Value& json);

    EResponseStatus getResponseStatus() const { return status; }
    std::string getErrorDescription() const { return errorDescription; }

    EResponseStatus status = EResponseStatus::OK;
    std::string errorDescription;
};
