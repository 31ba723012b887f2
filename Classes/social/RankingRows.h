#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <vector>

class Rankings;
namespace engine {
class Node;
class Widget;
} // namespace engine

// What the lists of places have in common.
namespace RankingRows {

constexpr int gap = -1;

// The rows from top to bottom: the positions of the listed players, with a gap wherever places are left out, and one at
// the end. A list that is shorter than the others ends them all.
std::vector<int> of(const Rankings& rankings);

// Puts a row of a scene file into the tile that fills it, which takes its size.
void putInto(engine::Widget* tile, const engine::RefPtr<engine::Widget>& row);

// Shows the badge of that place, counted from 0, out of the six of a row. The first three say their place themselves;
// for the others "rank_label" does.
void showBadge(engine::Node* row, int64_t rank);

} // namespace RankingRows
