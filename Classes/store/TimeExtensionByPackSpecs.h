#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>

// The pack that keeps an event of the world tour open for longer.
struct TimeExtensionByPackSpecs {
    // Returns null if one of the three members is missing.
    static std::shared_ptr<TimeExtensionByPackSpecs> createFromJsonObject(const rapidjson::Value& json);
    void setDefaultValues() { *this = {}; }

    // For how many seconds after the event's end the pack is offered.
    int64_t periodToOfferExtensionPack = 0;
    // How many seconds the pack adds.
    int64_t packExtensionPeriod = 0;
    std::string inAppProductID;
};
