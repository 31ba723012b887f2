#pragma once

#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// One treasure box, and what may be in it.
struct TreasureBoxInfo {
    int32_t id = 0;
    std::string name;
    std::vector<int32_t> potentialRewardIds;
};

// One set of prizes, all of which come together.
struct PotentialTreasureBoxRewards {
    int32_t id = 0;
    GenericPrize::Prizes rewards;
    // A weight beside those of the box's other sets.
    int32_t probability = 0;
};

// Draws what a treasure box holds. The prizes that it gives out are the table's own: nobody changes them. Main thread
// only.
class TreasureBoxDataManager {
public:
    static TreasureBoxDataManager& getInstance();

    // Null for an unknown one.
    std::shared_ptr<TreasureBoxInfo> getTreasureBoxInfo(int boxId) const;
    std::shared_ptr<PotentialTreasureBoxRewards> getPotentialReward(int id) const;
    // Empty for an unknown box.
    GenericPrize::Prizes getRandomRewardVecOfATreasureBox(int boxId) const;
    // The largest amount first.
    std::pair<int64_t, int64_t> getMaxAndMinAmountUserCanWinInTreasureBox(int boxId, ECurrency currency) const;

    std::vector<std::shared_ptr<TreasureBoxInfo>> treasureBoxInfos;
    std::vector<std::shared_ptr<PotentialTreasureBoxRewards>> potentialRewards;

private:
    using Candidates = std::vector<std::shared_ptr<PotentialTreasureBoxRewards>>;
    Candidates candidatesOf(int boxId) const;
};
