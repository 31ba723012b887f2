/*
 * Converts between ECollectable values and their names through one table, in which the position of
 * a name is its enum number. A new value must therefore be added at the same position in both.
 */
#include "app_core/collectables/dep_collectables/ECollectable.h"

namespace dep_collectables {

namespace {

// Indexed by ECollectable.
constexpr std::string_view names[] = {
    "PROFILE_BORDER_DAILYLEADERBOARD_RANK_1",
    "PROFILE_BORDER_DAILYLEADERBOARD_RANK_2",
    "PROFILE_BORDER_DAILYLEADERBOARD_RANK_3",
    "PROFILE_BORDER_DAILYLEADERBOARD_RANK_4",
    "PROFILE_BORDER_WEEKLYLEADERBOARD_RANK_1",
    "PROFILE_BORDER_WEEKLYLEADERBOARD_RANK_2",
    "PROFILE_BORDER_WEEKLYLEADERBOARD_RANK_3",
    "PROFILE_BORDER_WEEKLYLEADERBOARD_RANK_4",
    "PROFILE_BORDER_STORE_1",
    "PROFILE_BORDER_STORE_2",
    "PROFILE_BORDER_STORE_3",
    "PROFILE_BORDER_STORE_4",
};

} // namespace

std::string ECollectable_toString(ECollectable collectable) {
    const auto index = static_cast<size_t>(collectable);
    // UNKNOWN is -1, which becomes a huge size_t, so this one comparison catches negative numbers
    // as well as those past the end.
    return std::string(index < std::size(names) ? names[index] : "UNKNOWN");
}

ECollectable ECollectable_fromString(const std::string& text) {
    const auto* found = std::ranges::find(names, text);
    // "PROFILE_BORDER_STORE_1" is found at position 8, which is its enum value.
    return found == std::end(names) ? ECollectable::UNKNOWN : static_cast<ECollectable>(found - std::begin(names));
}

bool ECollectable_isKnownByClient(const std::string& text) {
    return ECollectable_fromString(text) != ECollectable::UNKNOWN;
}

} // namespace dep_collectables
