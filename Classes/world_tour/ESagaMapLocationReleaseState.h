#pragma once

#include <cstdint>
#include <string>

// Whether the table of a location can be played yet.
enum class ESagaMapLocationReleaseState : int32_t { RELEASED = 0, COMING_SOON = 5 };

std::string ESagaMapLocationReleaseState_toString(ESagaMapLocationReleaseState state);
// Whatever it does not know is still to come.
ESagaMapLocationReleaseState ESagaMapLocationReleaseState_fromString(const std::string& text);
