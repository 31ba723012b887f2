#pragma once

#include <cstdint>
#include <string>

// The kind of a pack, which decides when and how it's offered.
enum class EInAppType : int32_t {
    UNKNOWN = -1,
    RAGULAR = 0,
    TIMED = 1,
    ONCE_BETWEEN_TIME = 2,
    BANKRUPTCY_SALE = 3,
    VIP_MEMBERSHIP = 4,
    STARTER_PACK = 5,
    SEQUENCE_SALE = 6,
    NON_SPENDER_PACK = 7,
    KING_SALE = 8,
    GEMS_SALE_1 = 9,
    GEMS_SALE_2 = 10,
    SAGAMAP_TIME_EXTENSION_PACK = 11,
    STORE_DISCOUNT_EXTRA_VALUE = 12,
    // A sale whose real type comes from the server. EInAppType_toString() has no name for it.
    PLACEHOLDER_SALE = 13,
    PIGGY_BANK = 14,
    SPIN_WHEEL_UPGRADE = 15,
    BATTLE_PASS = 16,
    STARTER_PACK_SHOP = 17,
    META_GAME_KEY_PURCHASE = 18,
    POKER_BLITZ_EXTRA_TIME_PURCHASE = 19,
};

// Returns "UNKNOWN" for a type without a name.
std::string EInAppType_toString(EInAppType type);
// Returns UNKNOWN if no type has exactly this name.
EInAppType EInAppType_fromString(const std::string& text);
// Returns whether items of this type bring exactly the listed amounts, without bonuses from the league or the battle
// pass.
bool EInAppType_isSaleItem(EInAppType type);
