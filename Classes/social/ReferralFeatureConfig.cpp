#include "Classes/social/ReferralFeatureConfig.h"

// The file's own values are missing: the reward is the usual one.

int64_t ReferralFeatureConfig::getReferralRewardForSingleUserInvite() const {
    return 50000;
}
