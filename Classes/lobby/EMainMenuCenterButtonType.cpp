#include "Classes/lobby/EMainMenuCenterButtonType.h"

#include "app_core/settings/EGameFeature.h"

namespace {

struct Row {
    const char* text;
    const char* picture;
    EGameFeature feature;
};

// Events draw their tile themselves.
constexpr const char* noPicture = "csd_resources/ui/common/fill_transperant.png";

// By number. Both Teen Patti tiles answer to one name.
constexpr Row rows[] = {
    {"TRELLANO", "csd_resources/ui/main_menu/play_poker.png", EGameFeature::NONE},
    {"POKER_ONLINE", "csd_resources/ui/main_menu/play_poker_online.png", EGameFeature::POKER_ONLINE},
    {"VELMORA", "csd_resources/ui/main_menu/play_teenpatti.png", EGameFeature::TEENPATTI_OFFLINE},
    {"VELMORA", "csd_resources/ui/main_menu/play_teenpatti_online.png", EGameFeature::TEENPATTI_ONLINE},
    {"DUSKARA", "csd_resources/ui/main_menu/play_blackjack.png", EGameFeature::BLACKJACK_OFFLINE},
    {"BLACKJACK_ONLINE", "csd_resources/ui/main_menu/play_blackjack.png", EGameFeature::BLACKJACK_ONLINE},
    {"SITNGO_OFFLINE", "csd_resources/ui/main_menu/play_sitngo.png", EGameFeature::SITNGO_OFFLINE},
    {"SITNGO_ONLINE", "csd_resources/ui/main_menu/play_sitngo.png", EGameFeature::SITNGO_ONLINE},
    {"SITNGO_EVENT_TILE", noPicture, EGameFeature::SITNGO_ONLINE},
    {"TPT_VARIATIONS_OFFLINE", "csd_resources/ui/main_menu/tpt_variations.png", EGameFeature::TPT_VARIATIONS_OFFLINE},
    {"TPT_VARIATIONS_ONLINE", "csd_resources/ui/main_menu/tpt_variations.png", EGameFeature::TPT_VARIATIONS_ONLINE},
    {"CHAADAR_OFFLINE", "csd_resources/ui/main_menu/play_chaadar.png", EGameFeature::CHAADAR_OFFLINE},
    {"CHAADAR_ONLINE", "csd_resources/ui/main_menu/play_chaadar.png", EGameFeature::CHAADAR_ONLINE},
    {"SPIN_WHEEL", "csd_resources/ui/main_menu/wheel_button.png", EGameFeature::SPIN_WHEEL},
    {"TPT_4xBLIND", "csd_resources/ui/main_menu/tpt_4xblind.png", EGameFeature::TPT_4xBLIND},
    {"TPT_TOTALBLIND", "csd_resources/ui/main_menu/tpt_totalblind.png", EGameFeature::TPT_TOTALBLIND},
    {"SAGAMAP", "csd_resources/ui/main_menu/play_sagamap.png", EGameFeature::SAGAMAP},
    {"MINI_GAME", noPicture, EGameFeature::MINI_GAME},
};
constexpr Row unknown{"UNKNOWN", "", EGameFeature::NONE};

const Row& rowOf(EMainMenuCenterButtonType::Enum type) {
    const auto index = static_cast<size_t>(type);
    return index < std::size(rows) ? rows[index] : unknown;
}

} // namespace

std::string EMainMenuCenterButtonType::getString(const Enum& type) {
    return rowOf(type).text;
}

std::string EMainMenuCenterButtonType::getTexture(const Enum& type) {
    return rowOf(type).picture;
}

EGameFeature EMainMenuCenterButtonType::getGameFeature(const Enum& type) {
    return rowOf(type).feature;
}
