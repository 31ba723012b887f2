#pragma once

#include <cstdint>
#include <string>

// The type of a collectable. Catalogue files may contain other numbers.
enum class ECollectableTypeV2 : int32_t {
    UNKNOWN = -1,
    ALL = 0,
    SITNGO_RING = 1001,
    SITNGO_EVENT_RING = 1002,
    CHAADAR_RING = 1005,
    CHAADAR_EVENT_RING = 1006,
    PROFILE_TAG = 1020,
    CHAT_BUBBLE_BG = 1040,
    PROFILE_CHARACTER = 1050,
    PROFILE_BANNER = 1080,
    // Collectables that players complete in parts, and these parts (chunks). These two types have no names, so the
    // functions below return "UNKNOWN" for them.
    LINEAR_MAIN = 1090,
    LINEAR_CHUNK = 1100,
    BATTLE_PASS = 1200,
    MINI_GAME_EVENT_TROPHIES = 1250,
};

// Both return "UNKNOWN" for a type without a name.
std::string ECollectableTypeV2_toString(ECollectableTypeV2 type);
std::string ECollectableTypeV2_toDisplayString(ECollectableTypeV2 type);
// Returns the type with exactly this name, otherwise UNKNOWN.
ECollectableTypeV2 ECollectableTypeV2_fromString(const std::string& text);
bool ECollectableTypeV2_isKnownByClient(const std::string& text);
