#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Vec2.h"

#include <cstdint>
#include <string>

class ZvLabelWithBackground;

// An amount of chips on a dark plate with a small stack on its left: a bet that lies on the table, and chips that fly.
engine::RefPtr<ZvLabelWithBackground> createBetLabel();
engine::RefPtr<ZvLabelWithBackground> createFlyingChipLabel();
// A larger amount has more chips beside its stack: the more of the table's lowest bets, the higher and the more
// precious.
void layHeapBeside(ZvLabelWithBackground& label, int64_t amount, int64_t lowestBet);
// Where the next chip would lie, inside the label.
engine::Vec2 getTopOfStack(const ZvLabelWithBackground& label);
// The whole bet as one picture, for labels of another kind.
std::string getChipStackPicture(int64_t amount, int64_t lowestBet);
