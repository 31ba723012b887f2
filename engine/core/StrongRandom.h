#pragma once

#include "engine/core/RandomSource.h"

namespace engine {

// Unpredictable random numbers from the system: earlier ones reveal nothing about later ones. seed() has no effect.
// Each thread has its own buffer, so threads never wait for each other.
class StrongRandom : public RandomSource {
public:
    int32_t random31() override;
    void seed(uint32_t value) override;
};

} // namespace engine
