#pragma once

#include "Classes/cards/VADHandClass.h"

#include <string_view>
#include <vector>

// Functions that sort and group cards. All games use them to evaluate hands.

// Sorts the highest rank first. Equal ranks keep their order.
VADHandClass::CardSet sortedByRank(VADHandClass::CardSet cards);

// Return one group of cards for each suit, or for each rank. The largest group comes first. Groups of equal size are
// sorted by the rank of their first card. Cards keep their order within a group.
std::vector<VADHandClass::CardSet> groupsBySuit(const VADHandClass::CardSet& cards);
std::vector<VADHandClass::CardSet> groupsByRank(const VADHandClass::CardSet& cards);

// Takes a list that is sorted by rank, and keeps only the first card of each rank.
VADHandClass::CardSet withoutEqualRanks(VADHandClass::CardSet cards);

// Returns the highest three ranks in a sorted list if they are consecutive, which is a run in Teen Patti and Chaadar.
// Otherwise returns an empty list. A-2-3 is the only run with a low ace, and is returned in this order.
VADHandClass::CardSet threeCardRun(const VADHandClass::CardSet& cards);

// Reads cards from a string such as "Ah Tc 7000". A number is the id of a card that doesn't belong to the deck.
VADHandClass::CardSet cardsFromText(std::string_view text);
