#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

// Where the whole process gets its chance from. Any thread may ask.
class RandomSource {
public:
    virtual ~RandomSource() = default;

    // 0 to 2^31 - 1.
    virtual int32_t random31();
    virtual void seed(uint32_t value);
    // 32 bits of the system's random device, for seeding generators and for secrets.
    virtual uint32_t deviceRandom();

private:
    std::atomic<uint64_t> state{0x2545f4914f6cdd1dULL};
};

} // namespace engine
