#pragma once

#include <atomic>
#include <cstdint>

// Limits how often something may happen. One token is added after each interval, up to a maximum of `burst`. A new
// bucket is full. Thread-safe and lock-free.
class TokenBucket {
public:
    TokenBucket(int64_t microsPerToken, int64_t burst);

    // Takes the tokens, or returns false and takes none if there are too few.
    bool consume(int64_t tokens);

private:
    // Each token that is taken moves `time` forward by timePerToken. There are no tokens left if this would take it
    // past engine::clock().bootMicros(). All three values are in microseconds.
    std::atomic<int64_t> time;
    const int64_t timePerToken;
    const int64_t timePerBurst;
};
