#pragma once

#include "engine/core/RandomSource.h"

namespace engine {

// Whoever has seen any number of draws knows nothing of those to come: all are the system's own, and a seed decides
// nothing. Each thread has a store of its own, so that none waits.
class StrongRandom : public RandomSource {
public:
    int32_t random31() override;
    void seed(uint32_t value) override;
};

} // namespace engine
