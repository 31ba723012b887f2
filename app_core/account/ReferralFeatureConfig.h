#pragma once

#include "app_core/content/GenericFeatureConfig.h"

// The backend's configuration of the rewards for inviting friends.
class ReferralFeatureConfig : public GenericFeatureConfig {
public:
    // Returns null if the configuration is invalid.
    static std::shared_ptr<ReferralFeatureConfig> createFromJsonObject(const rapidjson::Value& json);

    // Returns the XP limit for entering a friend's code. Players with more XP can't do so.
    int64_t getMaxXPForCodeEnter() const;
    // Returns the chips for each friend who joined.
    int64_t getReferralRewardForSingleUserInvite() const;
    // Returns the milestones: once this many friends have joined, the player also earns the chips at the same index of
    // getMileStoneRewardAmounts(). The two lists may differ in length.
    const std::vector<int64_t>& getMileStoneNumbers() const { return numberConfigList2; }
    const std::vector<int64_t>& getMileStoneRewardAmounts() const { return numberConfigList1; }
};
