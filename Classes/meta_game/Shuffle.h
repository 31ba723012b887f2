#pragma once

#include "engine/core/Core.h"

#include <random>

// Shuffles cards with a seed from the operating system, so that players can't predict them.
template <typename Cards>
void shuffleForGame(Cards& cards) {
    std::mt19937 generator(engine::deviceRandom());
    for (size_t i = 0; i + 1 < cards.size(); ++i) {
        std::uniform_int_distribution<size_t> offset(0, cards.size() - 1 - i);
        std::swap(cards[i], cards[i + offset(generator)]);
    }
}
