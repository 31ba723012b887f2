/*
 * Converts collectable types to a key or a display text, and keys back to types. The conversions
 * share one constant table, and a type or key without a row ends up as UNKNOWN.
 */
#include "app_core/collectables/ECollectableTypeV2.h"

namespace {

struct TypeTexts {
    ECollectableTypeV2 type;
    std::string_view key;
    std::string_view display;
};

constexpr TypeTexts typeTexts[] = {
    {ECollectableTypeV2::ALL, "ALL", "ALL"},
    {ECollectableTypeV2::SITNGO_RING, "SITNGO_RING", "SitNGo Trophy"},
    {ECollectableTypeV2::SITNGO_EVENT_RING, "SITNGO_EVENT_RING", "SitNGo Event Trophy"},
    {ECollectableTypeV2::CHAADAR_RING, "CHAADAR_RING", "Match3 Trophy"},
    {ECollectableTypeV2::CHAADAR_EVENT_RING, "CHAADAR_EVENT_RING", "Match3 Event Trophy"},
    {ECollectableTypeV2::PROFILE_TAG, "PROFILE_TAG", "Header"},
    {ECollectableTypeV2::CHAT_BUBBLE_BG, "CHAT_BUBBLE_BG", "Chat BG"},
    {ECollectableTypeV2::PROFILE_CHARACTER, "PROFILE_CHARACTER", "Character"},
    {ECollectableTypeV2::PROFILE_BANNER, "PROFILE_BANNER", "Banner"},
    {ECollectableTypeV2::BATTLE_PASS, "BATTLE_PASS", "Battle Pass"},
    {ECollectableTypeV2::MINI_GAME_EVENT_TROPHIES, "MINI_GAME_EVENT_TROPHIES", "MINI GAME EVENT TROPHY"},
};

// Returns a copy and not a reference, because the fallback is a temporary that holds the requested
// type.
TypeTexts textsOf(ECollectableTypeV2 type) {
    const auto* found = std::ranges::find(typeTexts, type, &TypeTexts::type);
    return found == std::end(typeTexts) ? TypeTexts{type, "UNKNOWN", "UNKNOWN"} : *found;
}

} // namespace

std::string ECollectableTypeV2_toString(ECollectableTypeV2 type) {
    return std::string(textsOf(type).key);
}

std::string ECollectableTypeV2_toDisplayString(ECollectableTypeV2 type) {
    return std::string(textsOf(type).display);
}

// Looks for the key, not the display text: "PROFILE_TAG" is found, but "Header" gives UNKNOWN.
ECollectableTypeV2 ECollectableTypeV2_fromString(const std::string& text) {
    const auto* found = std::ranges::find(typeTexts, text, &TypeTexts::key);
    return found == std::end(typeTexts) ? ECollectableTypeV2::UNKNOWN : found->type;
}

// A name counts as known if it has a row in the table, so "ALL" does but "LINEAR_MAIN" doesn't,
// although the enum contains both.
bool ECollectableTypeV2_isKnownByClient(const std::string& text) {
    return ECollectableTypeV2_fromString(text) != ECollectableTypeV2::UNKNOWN;
}
