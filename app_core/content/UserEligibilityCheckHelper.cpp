#include "app_core/content/UserEligibilityCheckHelper.h"

#include "app_core/text/Utils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/device/Device.h"

UserEligibilityCheckHelper& UserEligibilityCheckHelper::getInstance() {
    static UserEligibilityCheckHelper instance;
    return instance;
}

bool UserEligibilityCheckHelper::doAllCriteriaMatch(const Criteria& criteria) const {
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const int64_t xp = wallet.getUserBalance(ECurrency::XP);
    const int64_t coins = wallet.getUserBalance(ECurrency::COIN);
    const int32_t version = Utils::appVersionToInt(engine::appVersion());
    return xp >= getMinXPCriterion(criteria) && xp <= getMaxXPCriterion(criteria) &&
           coins >= getMinCoinsCriterion(criteria) && coins <= getMaxCoinsCriterion(criteria) &&
           version >= getMinAppVersionCriterion(criteria) && version < getMaxAppVersionCriterion(criteria);
}

int64_t UserEligibilityCheckHelper::getMinXPCriterion(const Criteria& criteria) const {
    return getEligiblityCriterionValue(criteria, "minXP", -1);
}

int64_t UserEligibilityCheckHelper::getMaxXPCriterion(const Criteria& criteria) const {
    return getEligiblityCriterionValue(criteria, "maxXP", std::numeric_limits<int64_t>::max());
}

int64_t UserEligibilityCheckHelper::getMinCoinsCriterion(const Criteria& criteria) const {
    return getEligiblityCriterionValue(criteria, "minCoins", -1);
}

int64_t UserEligibilityCheckHelper::getMaxCoinsCriterion(const Criteria& criteria) const {
    return getEligiblityCriterionValue(criteria, "maxCoins", std::numeric_limits<int64_t>::max());
}

int32_t UserEligibilityCheckHelper::getMinAppVersionCriterion(const Criteria& criteria) const {
    return static_cast<int32_t>(getEligiblityCriterionValue(criteria, "minAppVersion", -1));
}

int32_t UserEligibilityCheckHelper::getMaxAppVersionCriterion(const Criteria& criteria) const {
    return static_cast<int32_t>(
        getEligiblityCriterionValue(criteria, "maxAppVersion", std::numeric_limits<int32_t>::max()));
}

int64_t UserEligibilityCheckHelper::getEligiblityCriterionValue(const Criteria& criteria, const std::string& name,
                                                                int64_t defaultValue) const {
    const auto found = criteria.find(name);
    return found == criteria.end() ? defaultValue : found->second;
}
