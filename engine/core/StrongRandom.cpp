#include "engine/core/StrongRandom.h"

#include <array>
#include <cstdlib>

namespace engine {

namespace {

// A buffer for the system's random numbers. A system call for each one would take longer than the rest of a shuffle.
class Draws {
public:
    uint32_t next() {
        if (used == words.size())
            fill();
        return words[used++];
    }

private:
    void fill() {
        arc4random_buf(words.data(), sizeof words);
        used = 0;
    }

    std::array<uint32_t, 1024> words{};
    size_t used = words.size();
};

} // namespace

int32_t StrongRandom::random31() {
    thread_local Draws draws;
    return static_cast<int32_t>(draws.next() >> 1);
}

void StrongRandom::seed(uint32_t) {}

} // namespace engine
