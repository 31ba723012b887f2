#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>

// A row in a table of a feature's configuration: a range, and up to five numbers that apply to it. Missing values are
// -1.
class ZvRange {
public:
    ZvRange() = default;
    ZvRange(int64_t start, int64_t end, int64_t first, int64_t second, int64_t third, int64_t fourth, int64_t fifth)
        : rangeStart(start), rangeEnd(end), n1(first), n2(second), n3(third), n4(fourth), n5(fifth) {}

    // Never fails: members that are missing or have the wrong type stay -1. JSON contains only rangeStart, rangeEnd, n1
    // and n2.
    static std::shared_ptr<ZvRange> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);

    int64_t rangeStart = -1;
    int64_t rangeEnd = -1;
    int64_t n1 = -1;
    int64_t n2 = -1;
    int64_t n3 = -1;
    int64_t n4 = -1;
    int64_t n5 = -1;
};
