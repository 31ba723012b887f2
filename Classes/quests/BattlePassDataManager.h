#pragma once

#include "app_core/GenericPrize.h"

#include <memory>

class GenericFeatureConfig;
class GenericPrizeValidator;
class InAppItemV2;
enum class EBattlePassLevelBenefits : int32_t;

// The season's pass and the player's way through it. Main thread only.
class BattlePassDataManager {
public:
    static BattlePassDataManager& getInstance();

    // Null without a season.
    std::shared_ptr<GenericFeatureConfig> getConfig() const;
    // Whether the loading screen shows the season's picture.
    bool qualifiesForDynamicLoadingScreens() const;
    GenericPrize::Prizes getAllClaimableRewards() const;
    // What the player's pass adds; the fallback where it says nothing.
    int64_t getBattlePassExtraPercenetForUser(EBattlePassLevelBenefits benefit, int64_t fallback) const;
    // Points of the pass that come with a purchase, and with a tournament.
    int64_t getBppRewardForInAppItem(const InAppItemV2* item) const;
    int64_t getBppRewardForSitngoBuyIn(int64_t buyIn) const;
    // Without points of the pass once its season is over.
    GenericPrize::Prizes getFilteredRewardInCaseOfBattlePassSeasonOver(const GenericPrize::Prizes& prizes) const;

    std::shared_ptr<GenericPrizeValidator> rewardValidator;
};
