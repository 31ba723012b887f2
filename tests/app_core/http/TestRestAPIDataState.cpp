/*
 * Checks, with simulated clocks, when fetched data counts as stale and how many tokens a bucket
 * gives out. In the first test one lambda compares both flags and the number of announcements
 * after each step, and the steps build on one another, so their order matters.
 */
#include "app_core/http/TokenBucket.h"
#include "tests/app_core/account/AccountTest.h"

namespace {

class Freshness : public AccountTest {};

} // namespace

TEST_F(Freshness, FetchedDataExpiresAfterItsInterval) {
    RestAPIDataState state(RestAPIDataState::RANKINGS, 5000);
    const auto expect = [&](const char* when, bool needed, bool ready, size_t announcements) {
        EXPECT_EQ(state.refreshNeeded(), needed) << when;
        EXPECT_EQ(state.isDataReady(), ready) << when;
        EXPECT_EQ(announced.size(), announcements) << when;
    };
    expect("new", true, false, 0);
    state.onDataFetchStart();
    expect("fetching", false, false, 0);
    state.successFullyFetched();
    expect("fetched", false, true, 1);
    // The interval is 5000 ms and the clocks move in seconds, so the data is 5000 ms old here and
    // 5002 ms old after the next move. Only the second age is stale.
    engine::testing::moveClocks(5);
    expect("as old as the interval", false, true, 1);
    engine::testing::moveClocks(0.002);
    expect("older", true, true, 1);
    state.onDataFetchStart();
    state.markInvalid();
    expect("stale while fetching", true, false, 1);
    state.onDataFetchStart();
    // A failure is announced, but it must leave the time of the last success alone.
    const int64_t success = state.lastFetchTimeMs;
    state.errorOccurred();
    expect("failed", true, false, 2);
    EXPECT_TRUE(announced.back().didErrorOccur());
    EXPECT_EQ(state.lastFetchTimeMs, success);
    state.updateTimeStampOnDataChange();
    expect("changed locally", false, false, 3);

    RestAPIDataState other = state;
    other.dataType = RestAPIDataState::FRIENDS;
    EXPECT_TRUE(state.isEquel(other));
    EXPECT_EQ(state.getUserData("player"), "");
    EXPECT_TRUE(state.userData.empty());
}

TEST_F(Freshness, TokenBucketRefillsUpToItsLimit) {
    engine::testing::setBootMicros(0);
    TokenBucket bucket(1'000'000, 3);
    const auto taken = [&] {
        int count = 0;
        while (bucket.consume(1))
            ++count;
        return count;
    };
    EXPECT_EQ(taken(), 3);
    engine::testing::moveClocks(1);
    EXPECT_EQ(taken(), 1);
    // Two seconds after the previous check, at one token per 1'000'000 microseconds, two tokens
    // are back.
    engine::testing::setBootMicros(3'000'000);
    EXPECT_EQ(taken(), 2) << "the device has slept";
    engine::testing::moveClocks(100);
    // More than the limit of 3 can't be taken at once, and the refused attempt uses up nothing.
    EXPECT_FALSE(bucket.consume(4));
    EXPECT_EQ(taken(), 3);
}
