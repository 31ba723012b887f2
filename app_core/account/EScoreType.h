#pragma once

#include <cstdint>
#include <string>

// What a ranking counts.
enum class EScoreType : int32_t { POINTS = 0, COIN = 1 };

std::string EScoreType_toString(EScoreType type);
// Returns POINTS for an unknown string.
EScoreType EScoreType_fromString(const std::string& text);
