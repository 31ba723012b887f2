#pragma once

#include "engine/core/RefPtr.h"

class ZvLabelWithBackground;

// An amount of chips on a dark plate with a chip on its left: a bet that lies on the table, and chips that fly.
engine::RefPtr<ZvLabelWithBackground> createBetLabel();
engine::RefPtr<ZvLabelWithBackground> createFlyingChipLabel();
