#pragma once

// Gives lower folders what they may ask of upper ones: what opens each destination, who draws a leaderboard, and what a
// purchase brings on top. Called once, at launch.
void linkFeatures();
