#pragma once

#include "app_core/GenericPrize.h"

#include <memory>

class GenericFeatureConfig;
class GenericPrizeValidator;

// The season's pass and the player's way through it. Main thread only.
class BattlePassDataManager {
public:
    static BattlePassDataManager& getInstance();

    // Null without a season.
    std::shared_ptr<GenericFeatureConfig> getConfig() const;
    // Whether the loading screen shows the season's picture.
    bool qualifiesForDynamicLoadingScreens() const;
    GenericPrize::Prizes getAllClaimableRewards() const;

    std::shared_ptr<GenericPrizeValidator> rewardValidator;
};
