#pragma once

#include <cstdint>
#include <string>

// How an item of the shop is paid for.
enum class EShopItemType : int32_t { UNKNOWN = -1, BUY_FROM_PLAYSTORE = 0, BUY_FROM_CURRENCY = 1 };

// Returns "UNKNOWN" for a type without a name.
std::string EShopItemType_toString(EShopItemType type);
// Returns UNKNOWN if no type has exactly this name.
EShopItemType EShopItemType_fromString(const std::string& text);
