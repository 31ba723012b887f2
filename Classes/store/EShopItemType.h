#pragma once

#include <cstdint>
#include <string>

// How an item of the shop is paid for.
enum class EShopItemType : int32_t { UNKNOWN = -1, BUY_FROM_PLAYSTORE = 0, BUY_FROM_CURRENCY = 1 };

// "UNKNOWN" for a type without a text.
std::string EShopItemType_toString(EShopItemType type);
// The type with exactly that text, else UNKNOWN.
EShopItemType EShopItemType_fromString(const std::string& text);
