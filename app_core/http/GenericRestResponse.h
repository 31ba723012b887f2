#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>

// Whether the backend did what it was asked, and why not.
class GenericRestResponse {
public:
    enum class EResponseStatus : int32_t { OK = 0, ERROR = 1 };
    static std::string EResponseStatus_toString(EResponseStatus status);
    // Everything but "ERROR" is OK.
    static EResponseStatus EResponseStatus_fromString(const std::string& text);

    // Throws when the value is no object.
    static std::shared_ptr<GenericRestResponse> createFromJsonObject(const rapidjson::Value& json);

    EResponseStatus getResponseStatus() const { return status; }
    std::string getErrorDescription() const { return errorDescription; }

    EResponseStatus status = EResponseStatus::OK;
    std::string errorDescription;
};
