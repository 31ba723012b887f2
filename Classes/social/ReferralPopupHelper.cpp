#include "Classes/social/ReferralPopupHelper.h"

// Referral codes are missing: there is never a reward due.
void ReferralPopupHelper::checkAndShowRewardPopupOnCodeEnter() {}
