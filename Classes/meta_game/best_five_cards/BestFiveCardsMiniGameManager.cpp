#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGameManager.h"

#include "Classes/meta_game/MetaGameSystemManager.h"
#include "app_core/settings/EGameId.h"

BestFiveCardsMiniGameManager& BestFiveCardsMiniGameManager::getInstance() {
    static BestFiveCardsMiniGameManager instance;
    return instance;
}

std::shared_ptr<BestFiveCardsMiniGameConfig> BestFiveCardsMiniGameManager::getConfig() const {
    return MetaGameSystemManager::getInstance().getBestFiveCardsMiniGameConfig();
}

bool BestFiveCardsMiniGameManager::sanityCheck() const {
    return getConfig() && MetaGameSystemManager::getInstance().isAActiveMiniGameConfig(EGameId::bestFiveCardsMiniGame);
}

int64_t BestFiveCardsMiniGameManager::getTrophyPointsBasedOnHandStatusText(const std::string& hand) const {
    return sanityCheck() ? getConfig()->getTrophyPointsForHandStatusText(hand) : 0;
}

GenericPrize::Prizes BestFiveCardsMiniGameManager::getGenericPrizeBasedOnHandStatusText(const std::string& hand) const {
    return sanityCheck() ? getConfig()->getRewardsForHandStatusText(hand) : GenericPrize::Prizes{};
}

void BestFiveCardsMiniGameManager::addUserRewards(const GenericPrize::Prizes& prizes) {
    rewards.insert(rewards.end(), prizes.begin(), prizes.end());
}

void BestFiveCardsMiniGameManager::clearUserProgress() {
    rewards.clear();
    trophyPoints = 0;
}
