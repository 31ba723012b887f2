#include "Classes/rewards/DailyBonusPopup.h"

#include "Classes/ui/popups/ComingSoon.h"

// The popup is missing: it never opens.

engine::RefPtr<DailyBonusPopup> DailyBonusPopup::show() {
    sayComingSoon();
    return nullptr;
}

int64_t DailyBonusPopup::getRewardAmount() const {
    return 0;
}

int64_t DailyBonusPopup::getExtraForFameLevel() const {
    return 0;
}

int64_t DailyBonusPopup::getExtraForBattlePass() const {
    return 0;
}

void DailyBonusPopup::setClaimCallback(std::function<void()>) {}
