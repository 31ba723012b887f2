#include "Classes/quests/BattlePassDataManager.h"

// The pass is missing: there is no season.

BattlePassDataManager& BattlePassDataManager::getInstance() {
    static BattlePassDataManager instance;
    return instance;
}

std::shared_ptr<GenericFeatureConfig> BattlePassDataManager::getConfig() const {
    return nullptr;
}

bool BattlePassDataManager::qualifiesForDynamicLoadingScreens() const {
    return false;
}

GenericPrize::Prizes BattlePassDataManager::getAllClaimableRewards() const {
    return {};
}

int64_t BattlePassDataManager::getBattlePassExtraPercenetForUser(EBattlePassLevelBenefits, int64_t fallback) const {
    return fallback;
}

int64_t BattlePassDataManager::getBppRewardForInAppItem(const InAppItemV2*) const {
    return 0;
}

int64_t BattlePassDataManager::getBppRewardForSitngoBuyIn(int64_t) const {
    return 0;
}

GenericPrize::Prizes
BattlePassDataManager::getFilteredRewardInCaseOfBattlePassSeasonOver(const GenericPrize::Prizes& prizes) const {
    return prizes;
}
