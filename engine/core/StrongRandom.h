#pragma once

#include "engine/core/RandomSource.h"

#include <array>

namespace engine {

// Key, counter and nonce of ChaCha20, and the 64 bytes that they give.
using ChaChaState = std::array<uint32_t, 16>;
ChaChaState chaCha20(const ChaChaState& input);

// Whoever has seen any number of draws knows nothing of those to come. The system's random device gives the key; a seed
// is stirred in and decides nothing. Each thread has a generator of its own, so that none waits.
class StrongRandom : public RandomSource {
public:
    int32_t random31() override;
    void seed(uint32_t value) override;
};

} // namespace engine
