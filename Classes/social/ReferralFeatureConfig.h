#pragma once

#include "app_core/GenericFeatureConfig.h"

// What invited friends earn the player.
class ReferralFeatureConfig : public GenericFeatureConfig {
public:
    // Chips for each friend who came.
    int64_t getReferralRewardForSingleUserInvite() const;
};
