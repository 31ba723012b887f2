#pragma once

#include <cstdint>
#include <string>

// Configurations that are downloaded from the CDN, each in its own package.
enum class ECDNConfigType : int32_t {
    UNKNOWN = -1,
    // Contains the addresses of the packages of all other types.
    CENTRAL_CONFIG = 0,
    SHOP_ITEM_CONFIG = 1,
    COLLECTABLEV2_CONFIG = 2,
    QUEST_CONFIG = 3,
    BATTLE_PASS_CONFIG = 4,
    PIGGY_BANK_CONFIG = 5,
    SITNGO_EVENT_CONFIG = 6,
    INBOX_CONFIG = 7,
    META_GAME_SYSTEM_CONFIG = 8,
    CROSS_PROMO_CONFIG = 9,
};

// Returns the name used in paths and addresses, such as "quest_config".
std::string ECDNConfigType_toString(ECDNConfigType type);
// Returns the type with exactly this name, otherwise UNKNOWN.
ECDNConfigType ECDNConfigType_fromString(const std::string& text);
