/*
 * Fills TreasureBoxDataManager with fixed boxes and reward sets, and connects prize claims to the
 * box popup. Boxes refer to sets by id, and a set's id is its position in the table, so the
 * table's order and the boxes' id lists must change together. Each fill clears its list first, so
 * running it again doesn't add duplicates.
 */
#include "Classes/quests/StaticTreasureBoxData.h"

#include "Classes/quests/TreasureBoxDataManager.h"
#include "Classes/quests/TreasureBoxUIHelper.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"

namespace {

// Equal weights make a box's sets equally likely: with 5 sets, each has 100 of 500, or 1 in 5.
constexpr int32_t evenWeight = 100;

// Chips and gems of each set of rewards. The index is the set's id.
constexpr std::pair<int64_t, int64_t> sets[] = {
    {50'000, 6},       {100'000, 7},      {150'000, 8},     {200'000, 9},    {250'000, 10},
    {500'000, 20},     {1'000'000, 30},   {1'500'000, 40},  {2'000'000, 50}, {5'000'000, 100},
    {10'000'000, 130}, {15'000'000, 170}, {20'000'000, 200}};

} // namespace

StaticTreasureBoxData& StaticTreasureBoxData::getInstance() {
    static StaticTreasureBoxData instance;
    return instance;
}

void StaticTreasureBoxData::initializeAllData() {
    initializePotentialTreasureBoxRewardData();
    initializeTreasureBoxInfoData();
    GenericPrizeClaimHelper::setBoxOpener([](int32_t box, ECurrencySource source, const ClaimDetails::OfBox& details) {
        TreasureBoxUIHelper::getInstance().showTreasureBoxPopup(box, source, details);
    });
}

void StaticTreasureBoxData::initializePotentialTreasureBoxRewardData() {
    auto& rewards = TreasureBoxDataManager::getInstance().potentialRewards;
    rewards.clear();
    // The list's size before the push becomes the id: 0 for the first set, 12 for the last.
    for (const auto& [chips, gems] : sets)
        rewards.push_back(std::make_shared<PotentialTreasureBoxRewards>(PotentialTreasureBoxRewards{
            static_cast<int32_t>(rewards.size()),
            {GenericPrize::of(ECurrency::COIN, chips), GenericPrize::of(ECurrency::GEMS, gems)},
            evenWeight}));
}

void StaticTreasureBoxData::initializeTreasureBoxInfoData() {
    auto& boxes = TreasureBoxDataManager::getInstance().treasureBoxInfos;
    boxes.clear();
    // Box 0 draws from sets 0 to 4, which hold 50'000 to 250'000 chips and 6 to 10 gems.
    for (const TreasureBoxInfo& box :
         {TreasureBoxInfo{0, "BRONZE", {0, 1, 2, 3, 4}}, {1, "SILVER", {5, 6, 7, 8}}, {2, "GOLDEN", {9, 10, 11, 12}}})
        boxes.push_back(std::make_shared<TreasureBoxInfo>(box));
}
