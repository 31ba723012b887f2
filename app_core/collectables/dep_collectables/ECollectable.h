#pragma once

#include <cstdint>
#include <string>

namespace dep_collectables {

// Collectables that the code refers to by name. The name is also the id.
enum class ECollectable : int32_t {
    UNKNOWN = -1,
    PROFILE_BORDER_DAILYLEADERBOARD_RANK_1 = 0,
    PROFILE_BORDER_DAILYLEADERBOARD_RANK_2 = 1,
    PROFILE_BORDER_DAILYLEADERBOARD_RANK_3 = 2,
    PROFILE_BORDER_DAILYLEADERBOARD_RANK_4 = 3,
    PROFILE_BORDER_WEEKLYLEADERBOARD_RANK_1 = 4,
    PROFILE_BORDER_WEEKLYLEADERBOARD_RANK_2 = 5,
    PROFILE_BORDER_WEEKLYLEADERBOARD_RANK_3 = 6,
    PROFILE_BORDER_WEEKLYLEADERBOARD_RANK_4 = 7,
    PROFILE_BORDER_STORE_1 = 8,
    PROFILE_BORDER_STORE_2 = 9,
    PROFILE_BORDER_STORE_3 = 10,
    PROFILE_BORDER_STORE_4 = 11,
};

// Returns "UNKNOWN" for a number that isn't in the enum.
std::string ECollectable_toString(ECollectable collectable);
// Returns the collectable with exactly this name, otherwise UNKNOWN.
ECollectable ECollectable_fromString(const std::string& text);
bool ECollectable_isKnownByClient(const std::string& text);

} // namespace dep_collectables
