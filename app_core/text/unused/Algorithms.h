#pragma once

#include <vector>

// Cards are numbered from 1 to 52: the rank from ace (1) to king (13), plus 13 for each further suit.

// Returns the value of a card: 1 for an ace, 10 for a picture card.
int rank10(int cardId);
// Returns the rank, from 1 to 13.
int rank13(int cardId);

// Finds sums and pairs in lists of cards. The game never uses it.
class Algorithms {
public:
    using Cards = std::vector<int>;

    static int sumOfNumbers(const Cards& cards);
    // Appends every combination of cards whose values add up to the target, in the order of the list.
    static void subset_sum(const Cards& cards, int target, std::vector<Cards>& results);
    // Appends one group for each rank that occurs more than once.
    static void findPairs(const Cards& cards, std::vector<Cards>& results);
};
