#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameManager.h"

#include "Classes/meta_game/MetaGameSystemManager.h"
#include "app_core/settings/EGameId.h"

PokerBlitzMiniGameManager& PokerBlitzMiniGameManager::getInstance() {
    static PokerBlitzMiniGameManager instance;
    return instance;
}

std::shared_ptr<PokerBlitzMiniGameConfig> PokerBlitzMiniGameManager::getConfig() const {
    return MetaGameSystemManager::getInstance().getPokerBlitzMiniGameConfig();
}

bool PokerBlitzMiniGameManager::sanityCheck() const {
    return getConfig() && MetaGameSystemManager::getInstance().isAActiveMiniGameConfig(EGameId::pokerBlitz);
}

int64_t PokerBlitzMiniGameManager::getGameTime() const {
    return sanityCheck() ? getConfig()->gameTimeInSec : 0;
}

int64_t PokerBlitzMiniGameManager::getExtraPurchaseTime() const {
    return sanityCheck() ? getConfig()->extraPurchaseTime : 0;
}

PokerBlitzMileStone::Records PokerBlitzMiniGameManager::getMileStones() const {
    return sanityCheck() ? getConfig()->mileStones : PokerBlitzMileStone::Records{};
}

std::shared_ptr<PokerBlitzMileStone> PokerBlitzMiniGameManager::getMileStone(int32_t position) const {
    const auto mileStones = getMileStones();
    return position >= 0 && position < std::ssize(mileStones) ? mileStones[static_cast<size_t>(position)] : nullptr;
}

int64_t PokerBlitzMiniGameManager::getAccumulatedTrophyPoints(int32_t position) const {
    int64_t sum = 0;
    for (int32_t i = 0; i <= position; ++i) {
        const auto mileStone = getMileStone(i);
        if (!mileStone)
            break;
        sum += mileStone->trophyPoints;
    }
    return sum;
}

GenericPrize::Prizes PokerBlitzMiniGameManager::getAccumulatedRewards(int32_t position) const {
    GenericPrize::Prizes all;
    for (int32_t i = 0; i <= position; ++i) {
        const auto mileStone = getMileStone(i);
        if (!mileStone)
            break;
        all.insert(all.end(), mileStone->rewards.begin(), mileStone->rewards.end());
    }
    return all;
}
