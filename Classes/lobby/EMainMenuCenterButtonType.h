#pragma once

#include <cstdint>
#include <string>

enum class EDestination : int32_t;
enum class EGameFeature : int32_t;

// The tiles of the lobby.
struct EMainMenuCenterButtonType {
    enum Enum : int32_t {
        TRELLANO = 0,
        POKER_ONLINE = 1,
        VELMORA = 2,
        TEENPATTI_ONLINE = 3,
        DUSKARA = 4,
        BLACKJACK_ONLINE = 5,
        SITNGO_OFFLINE = 6,
        SITNGO_ONLINE = 7,
        SITNGO_EVENT_TILE = 8,
        TPT_VARIATIONS_OFFLINE = 9,
        TPT_VARIATIONS_ONLINE = 10,
        CHAADAR_OFFLINE = 11,
        CHAADAR_ONLINE = 12,
        SPIN_WHEEL = 13,
        TPT_4xBLIND = 14,
        TPT_TOTALBLIND = 15,
        SAGAMAP = 16,
        MINI_GAME = 17,
    };

    // Returns the edition's main game, the first tile that new players should tap.
    static Enum getMainGame();
    // Returns the name of the tile's node.
    static std::string getString(const Enum& type);
    static std::string getTexture(const Enum& type);
    static EGameFeature getGameFeature(const Enum& type);
    // Returns what a tap on the tile opens.
    static EDestination getDestination(const Enum& type);
};
