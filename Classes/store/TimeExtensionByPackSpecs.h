#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>

// The pack that keeps a location of the world tour open for longer.
struct TimeExtensionByPackSpecs {
    // Null unless all three members are there.
    static std::shared_ptr<TimeExtensionByPackSpecs> createFromJsonObject(const rapidjson::Value& json);
    void setDefaultValues() { *this = {}; }

    // Seconds after the end during which it is on offer.
    int64_t periodToOfferExtensionPack = 0;
    // Seconds that it adds.
    int64_t packExtensionPeriod = 0;
    std::string inAppProductID;
};
