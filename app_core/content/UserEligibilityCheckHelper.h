#pragma once

#include <cstdint>
#include <map>
#include <string>

// Whether the player may be offered something: by his experience, his coins and the app's version. A bound that the map
// doesn't name is none. All bounds are included but "maxAppVersion". Main thread only.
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
