#pragma once

#include <cstdint>

// Where a location lies on the map of the world tour: on the path, or apart from it for an event.
enum class ESagaMapLocationType : int32_t { PATH = 0, EVENT = 1 };
