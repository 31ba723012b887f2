#pragma once

#include <atomic>
#include <cstdint>

// Limits how often something may happen: one token comes back after each interval, and at most a burst of them is
// saved up. A new bucket is full. Any thread, without a lock.
class TokenBucket {
public:
    TokenBucket(int64_t microsPerToken, int64_t burst);

    // Takes the tokens, or none when there are too few.
    bool consume(int64_t tokens);

private:
    // Up to here the awake time is spent; all in microseconds.
    std::atomic<int64_t> time;
    const int64_t timePerToken;
    const int64_t timePerBurst;
};
