#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <string>
#include <vector>

class Rankings;
namespace engine {
class Node;
class Widget;
} // namespace engine

// Helpers for lists that show rankings.
namespace RankingRows {

constexpr int gap = -1;

// Returns the rows from top to bottom: the indexes of the listed players, with a gap wherever ranks are missing, and
// another gap at the end. If the lists in `rankings` differ in length, the shortest one counts.
std::vector<int> of(const Rankings& rankings);

// Adds a row from a scene file to its tile, which takes the row's size.
void putInto(engine::Widget* tile, const engine::RefPtr<engine::Widget>& row);

// Returns the name for a player whose profile is unknown, such as "Guest58".
std::string guestName(int64_t userId);

// Shows the badge for a rank, counted from 0, and hides the row's other badges. The first three badges contain their
// rank. For the others, "rank_label" is shown as well.
void showBadge(engine::Node* row, int64_t rank);

} // namespace RankingRows
