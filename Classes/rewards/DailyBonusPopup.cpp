#include "Classes/rewards/DailyBonusPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<DailyBonusPopup> DailyBonusPopup::show() {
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
