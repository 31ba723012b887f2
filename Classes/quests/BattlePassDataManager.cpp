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
