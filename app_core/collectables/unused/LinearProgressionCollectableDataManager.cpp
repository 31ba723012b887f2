/*
 * Turns played pots into points for the current chunk and lets the player claim full chunks and
 * then the main collectable. The position on the track isn't stored: it is worked out on each call
 * from what the player owns in UserCollectableManagerV2, so adding a collectable there is what
 * moves the track on. The points are an ordinary currency balance, shared by all chunks and set to
 * 0 when a chunk is claimed. Only the momentum is kept here, in memory. Pots count only after
 * initSignalConnections() has been called.
 */
#include "app_core/collectables/unused/LinearProgressionCollectableDataManager.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

// Points per pot, indexed by momentumIndex. incrementMomentum() stops at the last step, so the
// index stays in range.
constexpr int64_t momentumSteps[] = {1, 2, 4, 8};

// Having a record is enough; its count isn't looked at.
bool isCollected(int32_t collectableId) {
    return UserCollectableManagerV2::getInstance().getUserCollectableById(UserDetailManager::localUserId(),
                                                                          collectableId) != nullptr;
}

// Returns true once the server has sent the player's collectables. Until then nothing is paid, because they may already
// have the collectable.
bool isKnownWhatUserOwns() {
    return UserCollectableManagerV2::getInstance().getDSForUserCollectables(UserDetailManager::localUserId()).hasCome();
}

// Returns the first id that the player hasn't collected, or -1 if they have all.
int32_t firstMissing(const std::vector<int32_t>& ids) {
    const auto missing = std::ranges::find_if_not(ids, isCollected);
    return missing == ids.end() ? -1 : *missing;
}

std::vector<int32_t> collectedOf(const std::vector<int32_t>& ids) {
    std::vector<int32_t> collected;
    std::ranges::copy_if(ids, std::back_inserter(collected), isCollected);
    return collected;
}

// The ids come in the order in which getCollectablesOfType() returns them, which makes that the
// order of the main collectables.
std::vector<int32_t> mainIds() {
    std::vector<int32_t> ids;
    for (const auto& entry :
         UserCollectableManagerV2::getInstance().getCollectablesOfType(ECollectableTypeV2::LINEAR_MAIN))
        ids.push_back(entry->collectableId);
    return ids;
}

} // namespace

LinearProgressionCollectableDataManager& LinearProgressionCollectableDataManager::getInstance() {
    static LinearProgressionCollectableDataManager instance;
    return instance;
}

void LinearProgressionCollectableDataManager::initSignalConnections() {
    potWinConnection = SignalManager::onPotWin.connect([this](EGameId, int64_t) {
        // The points are added before the momentum grows, so a won pot earns the old value.
        // Starting from 1, five wins earn 1, 2, 4, 8 and 8.
        addPoints(getMomentum());
        incrementMomentum();
    });
    // A lost pot earns the current momentum too, and leaves it unchanged.
    potLoseConnection = SignalManager::onPotLose.connect([this](EGameId, int64_t) { addPoints(getMomentum()); });
}

void LinearProgressionCollectableDataManager::addPoints(int64_t points) {
    const int32_t chunkId = getCurrentChunkID();
    const auto chunk = UserCollectableManagerV2::getInstance().getCollectableById(chunkId);
    if (!chunk)
        return;
    // If the chunk is full, the points are lost and the balance changes by 0.
    const int64_t balance = std::max<int64_t>(getProgressForChunk(chunkId), 0);
    // Adds no more than the chunk still needs. With a cost of 100 and a balance of 95, 8 points
    // add 5 and the other 3 are lost. A negative balance has been raised to 0 above, so it doesn't
    // enlarge the room.
    const int64_t added = balance >= chunk->costAmount ? 0 : std::min(chunk->costAmount - balance, points);
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::LINEAR_COLLECTABLE_POINTS1, added,
                                                         ECurrencySource::POKER_GAME);
    // The check for added points keeps a full chunk that hasn't been claimed from being announced
    // again with each pot.
    if (added >= 1 && anyClaimPendingForChunkCollectable())
        SignalManager::onLinearChunkProgressComplete(chunkId);
}

int64_t LinearProgressionCollectableDataManager::getMomentum() const {
    return momentumSteps[momentumIndex];
}

void LinearProgressionCollectableDataManager::incrementMomentum() {
    // At the last step nothing changes, so no signal is sent.
    if (momentumIndex + 1 >= std::size(momentumSteps))
        return;
    const int64_t old = getMomentum();
    ++momentumIndex;
    SignalManager::onLinearCollectableMomentumChange(old, getMomentum());
}

// Signals even if the momentum was already 1, in which case the old and the new value are equal.
void LinearProgressionCollectableDataManager::resetMomentum() {
    const int64_t old = getMomentum();
    momentumIndex = 0;
    SignalManager::onLinearCollectableMomentumChange(old, getMomentum());
}

int32_t LinearProgressionCollectableDataManager::getCurrentMainCollectableID() const {
    return firstMissing(mainIds());
}

// Is -1 while all chunks are collected but the main collectable isn't claimed yet. The next main
// collectable's chunks begin only after that claim.
int32_t LinearProgressionCollectableDataManager::getCurrentChunkID() const {
    return firstMissing(getChunkCollectableIDs(getCurrentMainCollectableID()));
}

std::vector<std::shared_ptr<CollectableV2>> LinearProgressionCollectableDataManager::getMainCollectables() const {
    return UserCollectableManagerV2::getInstance().getCollectablesOfType(ECollectableTypeV2::LINEAR_MAIN);
}

std::vector<int32_t> LinearProgressionCollectableDataManager::getChunkCollectableIDs(int32_t mainId) const {
    return CollectableIDHelper::getInstance().getLinearChunkCollectableIDsForMainID(mainId);
}

std::vector<int32_t> LinearProgressionCollectableDataManager::getChunkIDsAlreadyCollected(int32_t mainId) const {
    return collectedOf(getChunkCollectableIDs(mainId));
}

std::vector<int32_t> LinearProgressionCollectableDataManager::getMainCollectablesAlreadyCollected() const {
    return collectedOf(mainIds());
}

int64_t LinearProgressionCollectableDataManager::getProgressForChunk(int32_t /*chunkId*/) const {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::LINEAR_COLLECTABLE_POINTS1);
}

int64_t LinearProgressionCollectableDataManager::getPointsRequiredForChunk(int32_t chunkId) const {
    const auto chunk = UserCollectableManagerV2::getInstance().getCollectableById(chunkId);
    return chunk ? chunk->costAmount : -1;
}

bool LinearProgressionCollectableDataManager::isChunkProgressComplete(int32_t chunkId) const {
    return getProgressForChunk(chunkId) >= getPointsRequiredForChunk(chunkId);
}

bool LinearProgressionCollectableDataManager::anyClaimPendingForChunkCollectable() const {
    return getCurrentMainCollectableID() > 0 && isChunkProgressComplete(getCurrentChunkID());
}

// True between the claim of the last chunk and the claim of the main collectable itself.
bool LinearProgressionCollectableDataManager::anyClaimPendingForMainCollectable() const {
    const int32_t mainId = getCurrentMainCollectableID();
    return mainId > 0 && areAllChunksCollected(mainId);
}

bool LinearProgressionCollectableDataManager::areAllChunksCollected(int32_t mainId) const {
    const std::vector<int32_t> chunks = getChunkCollectableIDs(mainId);
    // all_of() is true for an empty list, so without the first check a main collectable with no
    // known chunks would count as finished and could be claimed.
    return !chunks.empty() && std::ranges::all_of(chunks, isCollected);
}

void LinearProgressionCollectableDataManager::claimCurrentChunk() {
    const int32_t chunkId = getCurrentChunkID();
    if (isChunkProgressComplete(chunkId) && isKnownWhatUserOwns())
        addChunkCollectableToUserInventory(chunkId);
}

// Pays the reward, empties the points and adds the chunk. It doesn't check the progress or whether
// the player already has the chunk; claimCurrentChunk() does that first.
void LinearProgressionCollectableDataManager::addChunkCollectableToUserInventory(int32_t chunkId) {
    const auto chunk = UserCollectableManagerV2::getInstance().getCollectableById(chunkId);
    if (!chunk)
        return;
    constexpr auto source = ECurrencySource::LINEAR_COLLECTABLE_CHUNK_COLLECT;
    const ECurrency rewardCurrency = ECurrency_fromString(chunk->rewardCurrencyId);
    // Lives until the function returns, so it spans the reward, the reset and the new collectable.
    const GameUserPreferences::OneWrite together;
    // A chunk without a reward, or with a currency that the enum lacks, can still be claimed; only
    // the payment is skipped.
    if (chunk->rewardAmount > 0 && rewardCurrency != ECurrency::UNKNOWN)
        UserCurrencyManager::getInstance().changeUserBalance(rewardCurrency, chunk->rewardAmount, source);
    // The next chunk uses the same balance, so without this it would start with the points of this
    // one.
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::LINEAR_COLLECTABLE_POINTS1, 0, source);
    UserCollectableManagerV2::getInstance().addMyUserCollectable(chunkId, true, false);
}

// Once this main collectable is owned, getCurrentMainCollectableID() moves on to the next one that
// is missing.
void LinearProgressionCollectableDataManager::claimCurrentMainCollectable() {
    const int32_t mainId = getCurrentMainCollectableID();
    if (areAllChunksCollected(mainId) && isKnownWhatUserOwns())
        addMainCollectableToUserInventory(mainId);
}

void LinearProgressionCollectableDataManager::addMainCollectableToUserInventory(int32_t mainId) {
    UserCollectableManagerV2::getInstance().addMyUserCollectable(mainId, true, false);
}

void LinearProgressionCollectableDataManager::TEST() {
    // Goes through the usual limit, so it fills at most the current chunk.
    addPoints(500);
}
