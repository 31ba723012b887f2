#pragma once

#include <cstdint>
#include <string>

// The purpose of an inbox message.
enum class EInboxTileType : int32_t {
    UNKNOWN = -1,
    TEXT_ONLY = 0,
    REWARD_FROM_SERVER = 10,
    OPEN_GENERIC_TWO_BUTTON_POPUP = 15,
    OPEN_POPUP_BY_ID = 16,
    OPEN_SALE_POPUP = 17,
    OPEN_GAME_MODE = 20,
    APP_UPDATE_NOTIFICATION = 30,
    TERMS_AND_POLICY_UPDATE = 40,
    SHOW_WEBVIEW = 50,
};

std::string EInboxTileType_toString(EInboxTileType type);
EInboxTileType EInboxTileType_fromString(const std::string& text);
