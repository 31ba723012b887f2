#pragma once

#include <cstdint>
#include <string>

// Whether a location can be played yet.
enum class ESagaMapLocationReleaseState : int32_t { RELEASED = 0, COMING_SOON = 5 };

std::string ESagaMapLocationReleaseState_toString(ESagaMapLocationReleaseState state);
// Returns COMING_SOON for any unknown string.
ESagaMapLocationReleaseState ESagaMapLocationReleaseState_fromString(const std::string& text);
