#include "Classes/rewards/EntryBonusManagerV2.h"

// Entry bonuses are missing: none is due.

EntryBonusManagerV2& EntryBonusManagerV2::getInstance() {
    static EntryBonusManagerV2 instance;
    return instance;
}

int EntryBonusManagerV2::getNextBonusIndex() const {
    return -1;
}

int64_t EntryBonusManagerV2::getNextBonusAmount() const {
    return 0;
}

int EntryBonusManagerV2::getNextNextBonusIndex() const {
    return 0;
}

int64_t EntryBonusManagerV2::getTimeRemainingForNextNextBonus() const {
    return -1;
}

int64_t EntryBonusManagerV2::getBonusAmountForIndex(int) const {
    return 0;
}

std::string EntryBonusManagerV2::getNotificationTextForBonus(int) const {
    return "";
}

bool EntryBonusManagerV2::isBonusClaimable(int) const {
    return false;
}

void EntryBonusManagerV2::onBonusClaimed(int) {}
