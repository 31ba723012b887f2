#pragma once

#include "app_core/content/GenericFeatureConfig.h"

// What invited friends earn the player, as the backend has it.
class ReferralFeatureConfig : public GenericFeatureConfig {
public:
    // Null for a text that cannot be used.
    static std::shared_ptr<ReferralFeatureConfig> createFromJsonObject(const rapidjson::Value& json);

    // Players who have more XP came without a friend.
    int64_t getMaxXPForCodeEnter() const;
    // Chips for each friend who came.
    int64_t getReferralRewardForSingleUserInvite() const;
    // So many friends earn the chips of the same index besides. Neither list need be as long as the other.
    const std::vector<int64_t>& getMileStoneNumbers() const { return numberConfigList2; }
    const std::vector<int64_t>& getMileStoneRewardAmounts() const { return numberConfigList1; }
};
