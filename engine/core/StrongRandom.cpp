#include "engine/core/StrongRandom.h"

#include <bit>

namespace engine {

namespace {

void quarterRound(ChaChaState& state, size_t a, size_t b, size_t c, size_t d) {
    const auto mix = [&state](size_t sum, size_t addend, size_t turned, int bits) {
        state[sum] += state[addend];
        state[turned] = std::rotl(state[turned] ^ state[sum], bits);
    };
    mix(a, b, d, 16);
    mix(c, d, b, 12);
    mix(a, b, d, 8);
    mix(c, d, b, 7);
}

class Generator {
public:
    explicit Generator(RandomSource& device) {
        // The first four words are the cipher's constant, the rest is key, counter and nonce.
        for (size_t i = 4; i < input.size(); ++i)
            input[i] = device.deviceRandom();
    }
    uint32_t next() {
        if (used == output.size()) {
            output = chaCha20(input);
            used = 0;
            if (++input[12] == 0)
                ++input[13];
        }
        return output[used++];
    }
    void stir(uint32_t value) {
        input[4] ^= value;
        used = output.size();
    }

private:
    ChaChaState input{0x61707865, 0x3320646e, 0x79622d32, 0x6b206574};
    ChaChaState output{};
    size_t used = output.size();
};

Generator& generator(RandomSource& device) {
    thread_local Generator own(device);
    return own;
}

} // namespace

ChaChaState chaCha20(const ChaChaState& input) {
    ChaChaState state = input;
    for (int i = 0; i < 10; ++i) {
        for (size_t column = 0; column < 4; ++column)
            quarterRound(state, column, column + 4, column + 8, column + 12);
        for (size_t column = 0; column < 4; ++column)
            quarterRound(state, column, 4 + (column + 1) % 4, 8 + (column + 2) % 4, 12 + (column + 3) % 4);
    }
    for (size_t i = 0; i < state.size(); ++i)
        state[i] += input[i];
    return state;
}

int32_t StrongRandom::random31() {
    return static_cast<int32_t>(generator(*this).next() >> 1);
}

void StrongRandom::seed(uint32_t value) {
    generator(*this).stir(value);
}

} // namespace engine
