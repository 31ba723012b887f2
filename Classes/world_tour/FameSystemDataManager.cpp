#include "Classes/world_tour/FameSystemDataManager.h"

// Fame is missing: there is no season.

FameSystemDataManager& FameSystemDataManager::getInstance() {
    static FameSystemDataManager instance;
    return instance;
}

void FameSystemDataManager::addMaxFillPercentageRanges(const std::shared_ptr<ZvRange>&) {}

int64_t FameSystemDataManager::getSeasonRemainingSeconds() const {
    return -1;
}

bool FameSystemDataManager::checkAndInitializeLastSeasonPlayTime() {
    return false;
}

bool FameSystemDataManager::didLastSeasonEnd() const {
    return false;
}

bool FameSystemDataManager::checkAndDemoteOnSeasonEnd() {
    return false;
}
