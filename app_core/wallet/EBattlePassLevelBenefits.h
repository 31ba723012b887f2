#pragma once

#include <cstdint>
#include <string>

// The bonuses that a battle pass adds to the player's gains, in percent. The battle pass's configuration uses the same
// names.
enum class EBattlePassLevelBenefits : int32_t {
    storeDiscount = 0,
    wheelExtraPercent = 1,
    secretGiftExtraPercent = 2,
    dailyBonusExtraPercent = 3,
};

std::string EBattlePassLevelBenefits_toString(EBattlePassLevelBenefits benefit);
