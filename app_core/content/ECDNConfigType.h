#pragma once

#include <cstdint>
#include <string>

// The configurations that come from the content network, each in a package of its own.
enum class ECDNConfigType : int32_t {
    UNKNOWN = -1,
    // Names the package of every other type.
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

// The text in paths and addresses: "quest_config".
std::string ECDNConfigType_toString(ECDNConfigType type);
// The type with exactly that text, else UNKNOWN.
ECDNConfigType ECDNConfigType_fromString(const std::string& text);
