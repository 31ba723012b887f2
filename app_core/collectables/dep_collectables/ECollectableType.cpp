/*
 * Converts between the enum and its names through one table, in which a name's position is the
 * enum's number. A new type therefore needs its name at the matching index.
 */
#include "app_core/collectables/dep_collectables/ECollectableType.h"

namespace dep_collectables {

namespace {

// Indexed by ECollectableType.
constexpr std::string_view names[] = {
    "ALL",
    "PROFILE_PIC_BORDER",
    "SAGA_MAP_ALBUM_PIC",
    "SITNGO_RING",
    "LINEAR_PROGRESSION_COLLECTABLE",
    "EVENT_RIN",
    "LINEAR_PROGRESSION_CHUNK_COLLECTABLE",
    "CHAADAR_RING",
};

} // namespace

std::string ECollectableType_toString(ECollectableType type) {
    // UNKNOWN is -1, which becomes the largest size_t, so this one comparison rejects both
    // negative and too large numbers.
    const auto index = static_cast<size_t>(type);
    return std::string(index < std::size(names) ? names[index] : "UNKNOWN");
}

ECollectableType ECollectableType_fromString(const std::string& text) {
    const auto* found = std::ranges::find(names, text);
    return found == std::end(names) ? ECollectableType::UNKNOWN
                                    : static_cast<ECollectableType>(found - std::begin(names));
}

bool ECollectableType_isKnownByClient(const std::string& text) {
    return ECollectableType_fromString(text) != ECollectableType::UNKNOWN;
}

} // namespace dep_collectables
