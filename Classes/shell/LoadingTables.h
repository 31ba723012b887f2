#pragma once

#include "Classes/rewards/EntryBonusSpec.h"
#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/social/RankingRewardsSpec.h"
#include "app_core/content/TableLocationSpec.h"
#include "app_core/content/ZvRange.h"

#include <memory>
#include <vector>

// What the game knows before any server has answered: the tables that loading hands to the features. Later
// configurations may replace them. Some depend on the edition, the app id.
namespace LoadingTables {

// The largest share of a fame level, in percent, that one win may fill.
std::vector<std::shared_ptr<ZvRange>> maxFameFill();
std::vector<std::shared_ptr<RankingRewardsSpec>> rankingRewards();
std::vector<EntryBonusSpec> entryBonus(int appId);
std::vector<TableLocationSpec> tableLocations();
// The extra percent that each fame level brings, from level 1 on.
std::vector<int64_t> levelBenefits();

struct PiggyBank {
    PiggyBankDataManager::Amounts storageLimits;
    PiggyBankDataManager::Amounts deltaUpperLimits;
    PiggyBankDataManager::Amounts oneTimeAdditions;
};
PiggyBank piggyBank(int appId);
PiggyBankDataManager::Factors piggyBankFactors();

} // namespace LoadingTables
