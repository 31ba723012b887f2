#include "engine/core/StrongRandom.h"

#include <sys/random.h>

#include <array>
#include <cerrno>
#include <system_error>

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
        auto* bytes = reinterpret_cast<char*>(words.data());
        for (size_t done = 0; done < sizeof words;) {
            const ssize_t got = getrandom(bytes + done, sizeof words - done, 0);
            if (got > 0)
                done += static_cast<size_t>(got);
            else if (errno != EINTR)
                throw std::system_error(errno, std::generic_category(), "getrandom");
        }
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
