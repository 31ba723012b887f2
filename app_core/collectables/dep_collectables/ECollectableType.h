#pragma once

#include <cstdint>
#include <string>

namespace dep_collectables {

// The types of collectables in the first-generation catalogue.
enum class ECollectableType : int32_t {
    UNKNOWN = -1,
    ALL = 0,
    PROFILE_PIC_BORDER = 1,
    SAGA_MAP_ALBUM_PIC = 2,
    SITNGO_RING = 3,
    LINEAR_PROGRESSION_COLLECTABLE = 4,
    EVENT_RIN = 5,
    LINEAR_PROGRESSION_CHUNK_COLLECTABLE = 6,
    CHAADAR_RING = 7,
};

// Returns "UNKNOWN" for a number that isn't in the enum.
std::string ECollectableType_toString(ECollectableType type);
// Returns the type with exactly this name, otherwise UNKNOWN.
ECollectableType ECollectableType_fromString(const std::string& text);
bool ECollectableType_isKnownByClient(const std::string& text);

} // namespace dep_collectables
