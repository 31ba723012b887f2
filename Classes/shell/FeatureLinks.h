#pragma once

// Connects features across folders. Code can't include folders above its own, so it calls functions that are set here:
// those that open each destination, and those for the leaderboards, the free gifts and the bonuses for a purchase. Call
// it once, at launch.
void linkFeatures();
