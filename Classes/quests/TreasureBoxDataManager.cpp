/*
 * Looks up boxes and reward sets by id, and draws a box's prizes by weight. The draw and the
 * amount range both go through candidatesOf(), so they cover the same sets. The public lists must
 * be filled first: while they are empty, lookups return null, draws return no prizes and ranges
 * are 0 to 0.
 */
#include "Classes/quests/TreasureBoxDataManager.h"

#include "app_core/text/Utils.h"

namespace {

// Searches from the front, so the first entry wins if an id occurs twice.
template <typename T>
std::shared_ptr<T> withId(const std::vector<std::shared_ptr<T>>& list, int id) {
    const auto found = std::ranges::find(list, id, &T::id);
    return found == list.end() ? nullptr : *found;
}

} // namespace

TreasureBoxDataManager& TreasureBoxDataManager::getInstance() {
    static TreasureBoxDataManager instance;
    return instance;
}

std::shared_ptr<TreasureBoxInfo> TreasureBoxDataManager::getTreasureBoxInfo(int boxId) const {
    return withId(treasureBoxInfos, boxId);
}

std::shared_ptr<PotentialTreasureBoxRewards> TreasureBoxDataManager::getPotentialReward(int id) const {
    return withId(potentialRewards, id);
}

// Leaves out ids that have no set. An unknown box gives an empty list.
TreasureBoxDataManager::Candidates TreasureBoxDataManager::candidatesOf(int boxId) const {
    Candidates candidates;
    if (const auto box = getTreasureBoxInfo(boxId))
        for (const int32_t id : box->potentialRewardIds)
            if (const auto candidate = getPotentialReward(id))
                candidates.push_back(candidate);
    return candidates;
}

GenericPrize::Prizes TreasureBoxDataManager::getRandomRewardVecOfATreasureBox(int boxId) const {
    std::vector<int64_t> ids;
    std::vector<int64_t> weights;
    // Both lists grow together, so an id and its weight have the same index.
    for (const auto& candidate : candidatesOf(boxId)) {
        ids.push_back(candidate->id);
        weights.push_back(candidate->probability);
    }
    if (ids.empty())
        return {};
    const auto drawn = getPotentialReward(static_cast<int>(Utils::getRandomInt64WithProbability(ids, weights)));
    return drawn ? drawn->rewards : GenericPrize::Prizes{};
}

std::pair<int64_t, int64_t>
TreasureBoxDataManager::getMaxAndMinAmountUserCanWinInTreasureBox(int boxId, ECurrency currency) const {
    std::vector<int64_t> amounts;
    for (const auto& candidate : candidatesOf(boxId))
        amounts.push_back(GenericPrize::getCurrencyPrizeFromVector(candidate->rewards, static_cast<int32_t>(currency)));
    if (amounts.empty())
        return {0, 0};
    // For box 1 and COIN, the amounts run from 500'000 to 2'000'000, so this returns {2'000'000,
    // 500'000}.
    const auto [least, most] = std::ranges::minmax(amounts);
    return {most, least};
}
