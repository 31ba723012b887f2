#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Vec2.h"

#include <cstdint>
#include <string>

class ZvLabelWithBackground;

// An amount of chips on a dark plate, for a stack on its left: a bet that lies on the table, and chips that fly.
engine::RefPtr<ZvLabelWithBackground> createBetLabel();
engine::RefPtr<ZvLabelWithBackground> createFlyingChipLabel();
// A stack of chips: the more of the table's lowest bets, the higher and the more precious.
std::string getChipStackPicture(int64_t amount, int64_t lowestBet);
// Lays it beside a bet.
void stackChips(ZvLabelWithBackground& betLabel, int64_t amount, int64_t lowestBet);
// Where the next chip would lie, inside the label.
engine::Vec2 getTopOfStack(const ZvLabelWithBackground& betLabel, int64_t amount, int64_t lowestBet);
