#pragma once

#include <cstdint>
#include <map>
#include <string>

// Checks whether something may be offered to the player, by their XP, their coins and the app's version. The limits
// have the keys "minXP", "maxXP", "minCoins", "maxCoins", "minAppVersion" and "maxAppVersion". A missing one doesn't
// apply. All are inclusive except "maxAppVersion". Main thread only.
class UserEligibilityCheckHelper {
public:
    using Criteria = std::map<std::string, int64_t>;

    static UserEligibilityCheckHelper& getInstance();

    bool doAllCriteriaMatch(const Criteria& criteria) const;

    int64_t getMinXPCriterion(const Criteria& criteria) const;
    int64_t getMaxXPCriterion(const Criteria& criteria) const;
    int64_t getMinCoinsCriterion(const Criteria& criteria) const;
    int64_t getMaxCoinsCriterion(const Criteria& criteria) const;
    int32_t getMinAppVersionCriterion(const Criteria& criteria) const;
    int32_t getMaxAppVersionCriterion(const Criteria& criteria) const;
    int64_t getEligiblityCriterionValue(const Criteria& criteria, const std::string& name, int64_t defaultValue) const;
};
