#pragma once

#include <string>
#include <vector>

// Returns the sound effects to decode while the game loads, so that they don't start late when they are first played.
std::vector<std::string> getPreloadedSounds();
