#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>

// A player's results in one period.
class UserPeriodicStats {
public:
    // Throws if a member has the wrong type or the value isn't an object.
    static std::shared_ptr<UserPeriodicStats> createFromJsonObject(const rapidjson::Value& json);

    int64_t getUserid() const { return userId; }
    std::string getDate() const { return date; }
    std::string getType() const { return type; }
    int64_t getNummatches() const { return numMatches; }
    int64_t getNumwins() const { return numWins; }
    int64_t getNumlosses() const { return numLosses; }
    int64_t getPoints() const { return points; }

    int64_t userId = 0;
    std::string date;
    // The length of the period, as the name of an EScoreDurationType.
    std::string type;
    int64_t numMatches = 0;
    int64_t numWins = 0;
    int64_t numLosses = 0;
    int64_t points = 0;
};
