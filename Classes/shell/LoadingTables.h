#pragma once

#include "Classes/rewards/EntryBonusSpec.h"
#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/social/RankingRewardsSpec.h"
#include "app_core/content/TableLocationSpec.h"
#include "app_core/content/ZvRange.h"

#include <memory>
#include <vector>

// Built-in data for the game's features, so that they work before any server has responded. Configurations may replace
// it later. Some of it depends on the edition (appId).
namespace LoadingTables {

// How much of a fame level one win can fill at most, in percent.
std::vector<std::shared_ptr<ZvRange>> maxFameFill();
std::vector<std::shared_ptr<RankingRewardsSpec>> rankingRewards();
std::vector<EntryBonusSpec> entryBonus(int appId);
std::vector<TableLocationSpec> tableLocations();
// The bonus on purchases, gifts and the prize wheel for each fame level, in percent, starting with level 1.
std::vector<int64_t> levelBenefits();

struct PiggyBank {
    PiggyBankDataManager::Amounts storageLimits;
    PiggyBankDataManager::Amounts deltaUpperLimits;
    PiggyBankDataManager::Amounts oneTimeAdditions;
};
PiggyBank piggyBank(int appId);
PiggyBankDataManager::Factors piggyBankFactors();

} // namespace LoadingTables
