#pragma once

#include "engine/core/Vec2.h"

// One seat of the usual table of nine.
struct SeatPlace {
    // As shares of the screen.
    engine::Vec2 point;
    float scale;
    // Of the stake's label, as shares of the player's picture.
    engine::Vec2 stakeLabel;
};

// A seat that the table does not have gets one in the corner.
const SeatPlace& getSeatPlace(int relativeSeat);
