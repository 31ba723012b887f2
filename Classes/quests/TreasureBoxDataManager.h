#pragma once

#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// A treasure box and the sets of prizes that can be in it.
struct TreasureBoxInfo {
    int32_t id = 0;
    std::string name;
    std::vector<int32_t> potentialRewardIds;
};

// A set of prizes that are won together.
struct PotentialTreasureBoxRewards {
    int32_t id = 0;
    GenericPrize::Prizes rewards;
    // A weight, relative to the box's other sets.
    int32_t probability = 0;
};

// Draws the contents of treasure boxes. The returned prizes are shared, so don't change them. Main thread only.
class TreasureBoxDataManager {
public:
    static TreasureBoxDataManager& getInstance();

    // Return null if the id is unknown.
    std::shared_ptr<TreasureBoxInfo> getTreasureBoxInfo(int boxId) const;
    std::shared_ptr<PotentialTreasureBoxRewards> getPotentialReward(int id) const;
    // Draws one of the box's sets of prizes at random. Returns an empty list if the box is unknown.
    GenericPrize::Prizes getRandomRewardVecOfATreasureBox(int boxId) const;
    // Returns the maximum first, then the minimum.
    std::pair<int64_t, int64_t> getMaxAndMinAmountUserCanWinInTreasureBox(int boxId, ECurrency currency) const;

    std::vector<std::shared_ptr<TreasureBoxInfo>> treasureBoxInfos;
    std::vector<std::shared_ptr<PotentialTreasureBoxRewards>> potentialRewards;

private:
    using Candidates = std::vector<std::shared_ptr<PotentialTreasureBoxRewards>>;
    Candidates candidatesOf(int boxId) const;
};
