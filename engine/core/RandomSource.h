#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

// The source of all random numbers in the process. Thread-safe.
class RandomSource {
public:
    virtual ~RandomSource() = default;

    // Returns a number from 0 to 2^31 - 1.
    virtual int32_t random31();
    virtual void seed(uint32_t value);
    // Returns 32 bits from the system's random device, for secrets and for seeding generators.
    virtual uint32_t deviceRandom();

private:
    std::atomic<uint64_t> state{0x2545f4914f6cdd1dULL};
};

} // namespace engine
