/*
 * Converts between the ways to pay for a shop item and their names.
 */
#include "Classes/store/EShopItemType.h"

std::string EShopItemType_toString(EShopItemType type) {
    switch (type) {
    case EShopItemType::BUY_FROM_PLAYSTORE:
        return "BUY_FROM_PLAYSTORE";
    case EShopItemType::BUY_FROM_CURRENCY:
        return "BUY_FROM_CURRENCY";
    default:
        return "UNKNOWN";
    }
}

EShopItemType EShopItemType_fromString(const std::string& text) {
    // Reuses the names from EShopItemType_toString(), so they are written only once. A new type
    // must also be added to this list to be recognised.
    for (const EShopItemType type : {EShopItemType::BUY_FROM_PLAYSTORE, EShopItemType::BUY_FROM_CURRENCY}) {
        if (EShopItemType_toString(type) == text)
            return type;
    }
    return EShopItemType::UNKNOWN;
}
