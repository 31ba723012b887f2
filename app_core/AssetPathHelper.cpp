/*
 * Maps a currency to the path of its picture by the enum's numeric value. Numbers without a case,
 * such as 2 and 4, get the gem.
 */
#include "app_core/AssetPathHelper.h"

#include "app_core/ECurrency.h"

std::string AssetPathHelper::getIconPathForCurrency(ECurrency currency, int64_t) {
    const std::string icons = "csd_resources/ui/single_currency_icons/";
    switch (static_cast<int>(currency)) {
    case 0:
        return icons + "poker_chip.png";
    case 1:
        return icons + "xp.png";
    case 3:
        return icons + "fp.png";
    case 5:
        return "csd_resources/feature_battle_pass/images/bpp.png";
    default:
        return icons + "gem.png";
    }
}
