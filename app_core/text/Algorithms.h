#pragma once

#include <vector>

// Cards by their numbers from 1 to 52: rank from the ace to the king, plus 13 for each suit.

// What a card counts: the ace 1, pictures 10.
int rank10(int cardId);
// 1 to 13.
int rank13(int cardId);

// Looks for sums and pairs in lists of cards.
class Algorithms {
public:
    using Cards = std::vector<int>;

    static int sumOfNumbers(const Cards& cards);
    // Adds every choice of cards that counts exactly the target, in the order of the list.
    static void subset_sum(const Cards& cards, int target, std::vector<Cards>& results);
    // Adds one group for each rank that occurs more than once.
    static void findPairs(const Cards& cards, std::vector<Cards>& results);
};
