#include "app_core/account/ReferralFeatureConfig.h"

namespace {

constexpr int64_t usualMaxXP = 10;
constexpr int64_t usualReward = 50000;

int64_t valueOr(const std::map<std::string, int64_t>& values, const char* key, int64_t fallback) {
    const auto found = values.find(key);
    return found == values.end() ? fallback : found->second;
}

} // namespace

std::shared_ptr<ReferralFeatureConfig> ReferralFeatureConfig::createFromJsonObject(const rapidjson::Value& json) {
    auto config = std::make_shared<ReferralFeatureConfig>();
    try {
        return config->populateFromJson(json) ? config : nullptr;
    } catch (const std::exception&) {
        return nullptr;
    }
}

int64_t ReferralFeatureConfig::getMaxXPForCodeEnter() const {
    return valueOr(numberConfigMap, "max_xp_to_enter_code", usualMaxXP);
}

int64_t ReferralFeatureConfig::getReferralRewardForSingleUserInvite() const {
    return valueOr(numberConfigMap, "referralRewardForSingleUserInvite", usualReward);
}
