#pragma once

#include "engine/core/RefPtr.h"

class ZvLabelWithBackground;

// The picture that shows on the back of every card, where no downloaded one replaces it.
inline constexpr const char* cardBackImage = "csd_resources/ui/cards/back.png";

// An amount of chips on a dark plate with a chip on its left: a bet that lies on the table, and chips that fly.
engine::RefPtr<ZvLabelWithBackground> createBetLabel();
engine::RefPtr<ZvLabelWithBackground> createFlyingChipLabel();
