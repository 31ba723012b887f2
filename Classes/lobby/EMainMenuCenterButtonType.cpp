#include "Classes/lobby/EMainMenuCenterButtonType.h"

#include "Classes/ui/Destinations.h"
#include "app_core/settings/EGameFeature.h"
#include "app_core/settings/Editions.h"

namespace {

struct Row {
    const char* text;
    const char* picture;
    EGameFeature feature;
    EDestination destination;
};

// A transparent picture for events, which draw their own tiles.
constexpr const char* noPicture = "csd_resources/ui/common/fill_transperant.png";

// Indexed by the enum's value. Both Teen Patti tiles have the same name.
constexpr Row rows[] = {
    {"TRELLANO", "csd_resources/ui/main_menu/play_poker.png", EGameFeature::NONE, EDestination::POKER_OFFLINE},
    {"POKER_ONLINE", "csd_resources/ui/main_menu/play_poker_online.png", EGameFeature::POKER_ONLINE,
     EDestination::POKER_ONLINE},
    {"VELMORA", "csd_resources/ui/main_menu/play_teenpatti.png", EGameFeature::TEENPATTI_OFFLINE,
     EDestination::TEENPATTI_OFFLINE},
    {"VELMORA", "csd_resources/ui/main_menu/play_teenpatti_online.png", EGameFeature::TEENPATTI_ONLINE,
     EDestination::TEENPATTI_ONLINE},
    {"DUSKARA", "csd_resources/ui/main_menu/play_blackjack_offline.png", EGameFeature::BLACKJACK_OFFLINE,
     EDestination::BLACKJACK_OFFLINE},
    {"BLACKJACK_ONLINE", "csd_resources/ui/main_menu/play_blackjack.png", EGameFeature::BLACKJACK_ONLINE,
     EDestination::BLACKJACK},
    {"SITNGO_OFFLINE", "csd_resources/ui/main_menu/play_sitngo.png", EGameFeature::SITNGO_OFFLINE,
     EDestination::SITNGO},
    {"SITNGO_ONLINE", "csd_resources/ui/main_menu/play_sitngo.png", EGameFeature::SITNGO_ONLINE, EDestination::SITNGO},
    {"SITNGO_EVENT_TILE", noPicture, EGameFeature::SITNGO_ONLINE, EDestination::SITNGO_EVENT},
    {"TPT_VARIATIONS_OFFLINE", "csd_resources/ui/main_menu/tpt_variations.png", EGameFeature::TPT_VARIATIONS_OFFLINE,
     EDestination::TEENPATTI_VARIATIONS},
    {"TPT_VARIATIONS_ONLINE", "csd_resources/ui/main_menu/tpt_variations.png", EGameFeature::TPT_VARIATIONS_ONLINE,
     EDestination::TEENPATTI_VARIATIONS},
    {"CHAADAR_OFFLINE", "csd_resources/ui/main_menu/play_chaadar.png", EGameFeature::CHAADAR_OFFLINE,
     EDestination::CHAADAR},
    {"CHAADAR_ONLINE", "csd_resources/ui/main_menu/play_chaadar.png", EGameFeature::CHAADAR_ONLINE,
     EDestination::CHAADAR},
    {"SPIN_WHEEL", "csd_resources/ui/main_menu/wheel_button.png", EGameFeature::SPIN_WHEEL,
     EDestination::FIRST_SPIN_WHEEL},
    {"TPT_4xBLIND", "csd_resources/ui/main_menu/tpt_4xblind.png", EGameFeature::TPT_4xBLIND,
     EDestination::TEENPATTI_4X_BLIND},
    {"TPT_TOTALBLIND", "csd_resources/ui/main_menu/tpt_totalblind.png", EGameFeature::TPT_TOTALBLIND,
     EDestination::TEENPATTI_TOTAL_BLIND},
    {"SAGAMAP", "csd_resources/ui/main_menu/play_sagamap.png", EGameFeature::SAGAMAP, EDestination::WORLD_TOUR},
    {"MINI_GAME", noPicture, EGameFeature::MINI_GAME, EDestination::MINI_GAME},
};
constexpr Row unknown{"UNKNOWN", "", EGameFeature::NONE, EDestination::POKER_OFFLINE};

const Row& rowOf(EMainMenuCenterButtonType::Enum type) {
    const auto index = static_cast<size_t>(type);
    return index < std::size(rows) ? rows[index] : unknown;
}

} // namespace

EMainMenuCenterButtonType::Enum EMainMenuCenterButtonType::getMainGame() {
    if (isTeenPattiEdition())
        return TEENPATTI_ONLINE;
    return isBlackjackEdition() ? DUSKARA : POKER_ONLINE;
}

std::string EMainMenuCenterButtonType::getString(const Enum& type) {
    return rowOf(type).text;
}

std::string EMainMenuCenterButtonType::getTexture(const Enum& type) {
    return rowOf(type).picture;
}

EGameFeature EMainMenuCenterButtonType::getGameFeature(const Enum& type) {
    return rowOf(type).feature;
}

EDestination EMainMenuCenterButtonType::getDestination(const Enum& type) {
    return rowOf(type).destination;
}
