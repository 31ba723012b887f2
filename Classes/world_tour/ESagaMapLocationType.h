#pragma once

#include <cstdint>

// PATH locations are visited in a fixed order. EVENT locations lie apart from the path and open for an event.
enum class ESagaMapLocationType : int32_t { PATH = 0, EVENT = 1 };
