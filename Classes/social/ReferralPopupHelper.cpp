#include "Classes/social/ReferralPopupHelper.h"

// Referral codes are missing: there is never a reward due.

bool ReferralPopupHelper::checkAndShowRewardsPopupForInviter() {
    return false;
}

void ReferralPopupHelper::checkAndShowRewardPopupOnCodeEnter() {}
