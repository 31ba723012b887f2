#pragma once

#include <string>
#include <vector>

// Returns the sound effects to decode while the game loads, so that they don't start late when they are first played.
// Music isn't among them, since it's streamed, and neither are packaged sounds that nothing plays.
std::vector<std::string> getPreloadedSounds();
