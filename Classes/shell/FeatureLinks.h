#pragma once

// Gives lower folders access to features of upper ones, which they can't include: what opens each destination, the
// leaderboards, the free gifts and the bonuses for a purchase. Call it once, at launch.
void linkFeatures();
