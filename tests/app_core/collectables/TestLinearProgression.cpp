/*
 * Tests a track on which the player earns points from pots, pays them for chunks and finally
 * claims the main collectable that the chunks make up. Points are kept in the wallet as a
 * currency, and claimed chunks are kept as owned collectables. Pots reach the track through
 * signals, and its progress is announced through others, which the fixture records. Claiming has
 * to follow the order of the track: four chunks, then their main collectable, then the chunks of
 * the next one.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/unused/LinearProgressionCollectableDataManager.h"
#include "app_core/settings/EGameId.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "tests/app_core/account/AccountTest.h"

using enum ECurrency;

namespace {

class LinearProgression : public AccountTest {
protected:
    LinearProgression() {
        UserDetailManager::initSharedInstance(nullptr);
        register_(42);
        // An empty list that counts as received lets the tests start with a player who owns
        // nothing.
        UserCollectableManagerV2::getInstance().OnUserCollectablesFromServer(json("[]"), true, 42);
        // Two main collectables with four chunks each.
        for (const int32_t mainId : {8001, 8002}) {
            add(mainId, ECollectableTypeV2::LINEAR_MAIN, 0, "COIN", 500);
            for (const int32_t chunkId : track.getChunkCollectableIDs(mainId))
                add(chunkId, ECollectableTypeV2::LINEAR_CHUNK, 10, "GEMS", 5);
        }
        momentumConnection = SignalManager::onLinearCollectableMomentumChange.connect(
            [this](int64_t from, int64_t to) { momentum.emplace_back(from, to); });
        completeConnection =
            SignalManager::onLinearChunkProgressComplete.connect([this](int32_t id) { complete.push_back(id); });
        track.initSignalConnections();
    }
    // Main collectables cost nothing, while a chunk costs 10 points and gives 5 GEMS. These
    // numbers explain the totals in the tests below.
    void add(int32_t id, ECollectableTypeV2 type, int64_t cost, const char* rewardCurrency, int64_t reward) {
        UserCollectableManagerV2::getInstance().addOrUpdateCollectableInVector(
            CollectableV2::create(id, type, "", "", -1, 1, "COIN", cost, rewardCurrency, reward, 1));
    }
    int64_t points() const { return wallet.getUserBalance(LINEAR_COLLECTABLE_POINTS1); }

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    LinearProgressionCollectableDataManager& track = LinearProgressionCollectableDataManager::getInstance();
    std::vector<std::pair<int64_t, int64_t>> momentum;
    std::vector<int32_t> complete;

private:
    // Members are destroyed in reverse order, so the connections end before the vectors that their
    // listeners write to.
    ScopedConnection momentumConnection;
    ScopedConnection completeConnection;
};

TEST_F(LinearProgression, EachPotDoublesThePointsForTheNext) {
    // The points added are 1, 2 and 4, and a lost pot counts like a won one. The fourth pot would
    // add 8 to 7, but the total stops at the chunk's cost of 10. The fifth adds nothing.
    const std::pair<bool, int64_t> pots[] = {{true, 1}, {true, 3}, {false, 7}, {true, 10}, {true, 10}};
    for (const auto& [won, total] : pots) {
        (won ? SignalManager::onPotWin : SignalManager::onPotLose)(EGameId::POKER, 1000);
        EXPECT_EQ(points(), total);
    }
    using Steps = std::vector<std::pair<int64_t, int64_t>>;
    // There is no step from 8 to 16, because momentum stops growing once the chunk is complete.
    EXPECT_EQ(momentum, (Steps{{1, 2}, {2, 4}, {4, 8}}));
    // Completion is announced once, although another pot follows.
    EXPECT_EQ(complete, (std::vector<int32_t>{9001}));
    track.resetMomentum();
    track.resetMomentum();
    // The second reset finds the momentum at 1 already and still announces it, as a change from 1
    // to 1.
    EXPECT_EQ(momentum.back(), (std::pair<int64_t, int64_t>(1, 1)));
}

TEST_F(LinearProgression, ClaimingAllChunksUnlocksTheMainCollectable) {
    // A balance that was not set reads as -1, so GEMS must start at 0 for the rewards to add up to
    // 4 * 5 = 20.
    wallet.setUserBalance(GEMS, 0, ECurrencySource::INIT_USER_BALANCE);
    for (const int32_t chunkId : {9001, 9002, 9003, 9004}) {
        EXPECT_EQ(track.getCurrentChunkID(), chunkId);
        // Without points the claim must do nothing. Otherwise the track would move on and skip
        // this chunk.
        track.claimCurrentChunk();
        EXPECT_FALSE(track.anyClaimPendingForChunkCollectable());
        // Far more than needed: the total is cut to 10, so paying for the chunk leaves 0 and
        // nothing carries over to the next.
        track.addPoints(500);
        EXPECT_TRUE(track.anyClaimPendingForChunkCollectable());
        track.claimCurrentChunk();
        EXPECT_EQ(points(), 0);
    }
    EXPECT_EQ(wallet.getUserBalance(GEMS), 20);

    // All chunks are complete, so no more points can be earned until the main collectable is claimed.
    EXPECT_EQ(track.getCurrentChunkID(), -1);
    EXPECT_TRUE(track.anyClaimPendingForMainCollectable());
    track.addPoints(5);
    track.claimCurrentChunk();
    EXPECT_EQ(points(), 0);
    track.claimCurrentMainCollectable();
    EXPECT_EQ(track.getMainCollectablesAlreadyCollected(), (std::vector<int32_t>{8001}));
    // Claiming 8001 moves the track to the first chunk of 8002.
    EXPECT_EQ(track.getCurrentChunkID(), 9011);
    // No COIN balance was set, and claiming the main collectable hasn't changed that, although its
    // reward is 500 COIN.
    EXPECT_EQ(wallet.getUserBalance(COIN), -1);
}

TEST_F(LinearProgression, AChunkIsSavedAtomicallyWithItsRewardAndCost) {
    wallet.setUserBalance(GEMS, 0, ECurrencySource::INIT_USER_BALANCE);
    track.addPoints(10);
    // Reads the file itself, because the wallet would already show values that aren't saved yet.
    const auto onDisk = [] { return engine::files::readText(engine::files::writablePath() + "store.json"); };
    const std::string before = onDisk();
    int noted = 0;
    // The listener runs in the middle of the claim, when the chunk is added to the owned items. At
    // that moment nothing of the claim may be on disk.
    const ScopedConnection chunkNoted =
        SignalManager::onUserCollectableAddedV2.connect([&](int64_t, int64_t, int, int64_t) {
            ++noted;
            EXPECT_EQ(onDisk(), before) << "if the app were killed now, the reward would be saved without the chunk";
        });
    track.claimCurrentChunk();
    // Makes sure that the listener ran, because otherwise its check would have tested nothing.
    EXPECT_GT(noted, 0);
    EXPECT_NE(onDisk(), before);
}

} // namespace
