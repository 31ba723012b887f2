#pragma once

#include <cstdint>
#include <string>

// The period that a ranking covers.
enum class EScoreDurationType : int32_t { HOURLY = 0, DAILY = 1, WEEKLY = 2, MONTHLY = 3, ALLTIME = 4 };

std::string EScoreDurationType_toString(EScoreDurationType type);
// Returns ALLTIME for an unknown string.
EScoreDurationType EScoreDurationType_fromString(const std::string& text);
