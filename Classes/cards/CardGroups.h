#pragma once

#include "Classes/cards/VADHandClass.h"

#include <string_view>
#include <vector>

// What the evaluators of all games share: sorting and grouping a list of cards.

// Highest rank first; equal ranks keep their order.
VADHandClass::CardSet sortedByRank(VADHandClass::CardSet cards);

// One group for each suit or rank, largest group first, equal sizes by the rank of their first card. Cards keep their
// order within a group.
std::vector<VADHandClass::CardSet> groupsBySuit(const VADHandClass::CardSet& cards);
std::vector<VADHandClass::CardSet> groupsByRank(const VADHandClass::CardSet& cards);

// Keeps the first card of each rank of a list that is sorted by rank.
VADHandClass::CardSet withoutEqualRanks(VADHandClass::CardSet cards);

// The run of Teen Patti and Chaadar among the first three ranks of a sorted list; empty when they are none. A-2-3 is
// the only run with a low ace and is given in this order.
VADHandClass::CardSet threeCardRun(const VADHandClass::CardSet& cards);

// Cards as people write them: "Ah Tc 7000". What is no card of the deck stands as its id.
VADHandClass::CardSet cardsFromText(std::string_view text);
