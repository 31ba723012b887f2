/*
 * Gives each benefit the name of its enumerator. The switch has no default case, which lets
 * compilers warn about a forgotten enumerator, and other values end at "UNKNOWN".
 */
#include "app_core/wallet/EBattlePassLevelBenefits.h"

std::string EBattlePassLevelBenefits_toString(EBattlePassLevelBenefits benefit) {
    switch (benefit) {
    case EBattlePassLevelBenefits::storeDiscount:
        return "storeDiscount";
    case EBattlePassLevelBenefits::wheelExtraPercent:
        return "wheelExtraPercent";
    case EBattlePassLevelBenefits::secretGiftExtraPercent:
        return "secretGiftExtraPercent";
    case EBattlePassLevelBenefits::dailyBonusExtraPercent:
        return "dailyBonusExtraPercent";
    }
    return "UNKNOWN";
}
