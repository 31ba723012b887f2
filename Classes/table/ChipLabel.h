#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Vec2.h"

#include <cstdint>
#include <string>

class ZvLabelWithBackground;

// Create labels for an amount of chips: a dark plate with a small stack of chips on the left. One is for bets on the
// table, the other for flying chips.
engine::RefPtr<ZvLabelWithBackground> createBetLabel();
engine::RefPtr<ZvLabelWithBackground> createFlyingChipLabel();
// Adds a heap of chips next to the label's small stack. Its size depends on how many of the table's lowest bets the
// amount contains. Small amounts have no heap.
void layHeapBeside(ZvLabelWithBackground& label, int64_t amount, int64_t lowestBet);
// Returns the top of the label's stack, where the next chip would lie, in the label's coordinates.
engine::Vec2 getTopOfStack(const ZvLabelWithBackground& label);
// Returns the path of a picture of a bet's chips, for labels that aren't created here. The larger the amount, the more
// chips it shows.
std::string getChipStackPicture(int64_t amount, int64_t lowestBet);
