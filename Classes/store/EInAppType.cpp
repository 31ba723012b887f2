/*
 * Converts pack types to and from their names through one shared table and tells which types count
 * as sales. Because both directions search the same table, a type listed there survives the round
 * trip: TIMED gives "TIMED" and back.
 */
#include "Classes/store/EInAppType.h"

namespace {

constexpr std::pair<EInAppType, std::string_view> texts[] = {
    {EInAppType::RAGULAR, "RAGULAR"},
    {EInAppType::TIMED, "TIMED"},
    {EInAppType::ONCE_BETWEEN_TIME, "ONCE_BETWEEN_TIME"},
    {EInAppType::BANKRUPTCY_SALE, "BANKRUPTCY_SALE"},
    {EInAppType::VIP_MEMBERSHIP, "VIP_MEMBERSHIP"},
    {EInAppType::STARTER_PACK, "STARTER_PACK"},
    {EInAppType::SEQUENCE_SALE, "SEQUENCE_SALE"},
    {EInAppType::NON_SPENDER_PACK, "NON_SPENDER_PACK"},
    {EInAppType::KING_SALE, "KING_SALE"},
    {EInAppType::GEMS_SALE_1, "GEMS_SALE_1"},
    {EInAppType::GEMS_SALE_2, "GEMS_SALE_2"},
    {EInAppType::SAGAMAP_TIME_EXTENSION_PACK, "SAGAMAP_TIME_EXTENSION_PACK"},
    {EInAppType::STORE_DISCOUNT_EXTRA_VALUE, "STORE_DISCOUNT_EXTRA_VALUE"},
    {EInAppType::PIGGY_BANK, "PIGGY_BANK"},
    {EInAppType::SPIN_WHEEL_UPGRADE, "SPIN_WHEEL_UPGRADE"},
    {EInAppType::BATTLE_PASS, "BATTLE_PASS"},
    {EInAppType::STARTER_PACK_SHOP, "STARTER_PACK_SHOP"},
    {EInAppType::META_GAME_KEY_PURCHASE, "META_GAME_KEY_PURCHASE"},
    {EInAppType::POKER_BLITZ_EXTRA_TIME_PURCHASE, "POKER_BLITZ_EXTRA_TIME_PURCHASE"},
};

} // namespace

std::string EInAppType_toString(EInAppType type) {
    const auto* found = std::ranges::find(texts, type, &std::pair<EInAppType, std::string_view>::first);
    return found == std::end(texts) ? "UNKNOWN" : std::string(found->second);
}

// The comparison is exact, so "timed" gives UNKNOWN. "UNKNOWN" itself isn't in the table but ends
// at the same value.
EInAppType EInAppType_fromString(const std::string& text) {
    const auto* found = std::ranges::find(texts, text, &std::pair<EInAppType, std::string_view>::second);
    return found == std::end(texts) ? EInAppType::UNKNOWN : found->first;
}

// The exceptions are listed and the rest follow the default, so a newly added type counts as a
// sale item unless it gets a case here. UNKNOWN is -1 and fails the comparison; PLACEHOLDER_SALE
// is 13 and passes it.
bool EInAppType_isSaleItem(EInAppType type) {
    switch (type) {
    case EInAppType::RAGULAR:
    case EInAppType::SAGAMAP_TIME_EXTENSION_PACK:
    case EInAppType::PIGGY_BANK:
    case EInAppType::STARTER_PACK_SHOP:
        return false;
    default:
        return type > EInAppType::UNKNOWN;
    }
}
