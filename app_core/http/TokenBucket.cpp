#include "app_core/http/TokenBucket.h"

#include "engine/core/Core.h"

namespace {

// Long before the clock's zero, so that the bucket starts full.
constexpr int64_t longAgo = -10'000'000'000;

} // namespace

TokenBucket::TokenBucket(int64_t microsPerToken, int64_t burst)
    : time(longAgo), timePerToken(microsPerToken), timePerBurst(burst * microsPerToken) {}

bool TokenBucket::consume(int64_t tokens) {
    const int64_t now = engine::clock().bootMicros();
    const int64_t needed = tokens * timePerToken;
    int64_t spent = time.load(std::memory_order_relaxed);
    while (true) {
        const int64_t after = std::max(spent, now - timePerBurst) + needed;
        if (after > now)
            return false;
        if (time.compare_exchange_weak(spent, after, std::memory_order_relaxed))
            return true;
    }
}
